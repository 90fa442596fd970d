#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/Object.h"

namespace brinvale {

class IView;
class UIDataProvider;
class UIFactory;

/// Fills a view as the game would, for those who look at it by itself. What it shows stands in a file beside the view;
/// docs/views.md tells how that is written.
class ViewSample : public Object {
public:
    ViewSample(std::string_view text, Ref<UIFactory> factory, std::shared_ptr<const UIDataProvider> texts);

    /// Throws an Error for a line that doesn't fit the view.
    void fill(IView& view) const;

private:
    struct Line {
        std::string id;
        std::string property;
        std::string value;
        Ref<ViewSample> inner;  ///< for a nested view, or one more item of a list
    };

    void fill(IView& view, const Line& line) const;

    Ref<UIFactory> _factory;
    std::shared_ptr<const UIDataProvider> _texts;
    std::vector<Line> _lines;
};

}  // namespace brinvale
