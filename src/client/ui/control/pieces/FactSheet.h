#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/Value.h"
#include "ui/base/IView.h"

namespace brinvale {

/// Writes into a view that has no controller of its own, such as a nested one, by the ids of its components. What the
/// view lacks is passed over. A label "lblX" may lie on a chip "grpX", which comes and goes with it.
class FactSheet {
public:
    explicit FactSheet(IView& view) : _view(view) {}

    template <class T>
    Ref<T> find(const std::string& id) const {
        return item(id).asObject<T>();
    }

    void show(const std::string& id, bool visible) const;
    void text(const std::string& id, const std::string& text) const;
    /// Puts the values in place of each "%s" of the view's own text.
    void fill(const std::string& id, const std::vector<Value>& values) const;
    void icon(const std::string& id, std::string_view materialId) const;
    /// Of a bar that runs to 100.
    void bar(const std::string& id, double percent) const;

    /// "1 200"
    void number(const std::string& id, double number) const;
    /// "1m 30s"
    void time(const std::string& id, std::int64_t seconds) const;
    /// "+ 1 200"; a loss has its own sign.
    void gain(const std::string& id, double gain, bool visible = true) const;
    /// The view's text takes a sign and a time. Hidden when nothing changes.
    void timeChange(const std::string& id, std::int64_t seconds) const;

private:
    Value item(const std::string& id) const;

    IView& _view;
};

}  // namespace brinvale
