/*
 * Wraps one image of the framework in a control; it is made and hung up in the constructor, so the
 * methods that pass things on to it can work before init().
 */
#include "ui/controls/ImageControl.h"

#include "ui/base/Position.h"

namespace brinvale {

ImageControl::ImageControl(IUIFactory& factory) : GroupUIControl(factory), _image(factory.framework().createImage()) {
    container()->addChild(_image);
}

const ClassTable& ImageControl::classTable() {
    static const ClassTable table =
        ClassTable::of<ImageControl>("ImageControl", GroupUIControl::classTable())
            .property("cutOut", "Position", &ImageControl::cutOut, &ImageControl::setCutOut);
    return table;
}

}  // namespace brinvale
