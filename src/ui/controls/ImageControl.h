#pragma once

#include "ui/base/GroupUIControl.h"

namespace brinvale {

/// The base of pictures that are more than the back-end's plain image, and use one to show themselves. Their skin is
/// the picture, and their looks are the picture's.
class ImageControl : public GroupUIControl, public virtual Image {
public:
    explicit ImageControl(IUIFactory& factory);

    UIFramework& framework() const override { return GroupUIControl::framework(); }
    const Ref<Position>& cutOut() const override { return _image->cutOut(); }
    void setCutOut(const Ref<Position>& cutOut) override { _image->setCutOut(cutOut); }

    int color() const override { return _image->color(); }
    void setColor(int color) override { _image->setColor(color); }
    const Value::List& filters() const override { return _image->filters(); }
    void setFilters(const Value::List& filters) override { _image->setFilters(filters); }
    void setNativeColor(int color) override { _image->setColor(color); }
    void setNativeRotation(double degrees) override { _image->setRotation(degrees); }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    const Ref<Image>& image() const { return _image; }

private:
    Ref<Image> _image;
};

}  // namespace brinvale
