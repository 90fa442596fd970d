#pragma once

#include <string>

#include "ui/base/IBaseControl.h"

namespace brinvale {

/// Ties a control of a view to a bone, and to the colour of the slot of the same name.
class SpineBoneBinding : public Object {
public:
    const std::string& bone() const { return _bone; }
    void setBone(const std::string& bone) { _bone = bone; }
    const Ref<IBaseControl>& binding() const { return _binding; }
    void setBinding(const Ref<IBaseControl>& control) { _binding = control; }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

private:
    std::string _bone;
    Ref<IBaseControl> _binding;
};

}  // namespace brinvale
