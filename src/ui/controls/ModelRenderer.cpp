#include "ui/controls/ModelRenderer.h"

#include "ui/base/layout/UILayoutData.h"

namespace brinvale {

void ModelRenderer::init() {
    GroupUIControl::init();
    setInteraction(framework().createInteraction(*container()));
}

void ModelRenderer::setData(const Value& value) {
    const auto texture = value.asObject<UITexture>();
    // The picture shown so far stays, as a value without a texture doesn't clear it.
    if (!texture) return;
    if (!_image) {
        _image = make<BoundsImage>(factory());
        // Sizes that came before there was an image are caught up with here; later ones arrive
        // through setNativeWidth() and setNativeHeight().
        _image->setWidth(width());
        _image->setHeight(height());
        const auto centred = make<UILayoutData>();  // a scaled renderer scales it around its centre
        centred->setHorizontal(0);
        centred->setVertical(0);
        _image->setLayoutData(centred);
        container()->addChild(_image);
    }
    _image->setSkin(texture);
}

void ModelRenderer::setNativeWidth(double width) {
    GroupUIControl::setNativeWidth(width);
    if (_image) _image->setWidth(width);
}

void ModelRenderer::setNativeHeight(double height) {
    GroupUIControl::setNativeHeight(height);
    if (_image) _image->setHeight(height);
}

const ClassTable& ModelRenderer::classTable() {
    static const ClassTable table = ClassTable::of<ModelRenderer>("ModelRenderer", GroupUIControl::classTable())
                                        .creatable(madeWithFactory<ModelRenderer>);
    return table;
}

void PlaceholderControl::init() {
    GroupUIControl::init();
    // The 2.0 matters: 2 / 3 in whole numbers would be 0.
    setSkin(framework().quadFrom(0xAA0000, 2.0 / 3));
    setMeasuredWidth(50);
    setMeasuredHeight(50);
}

const ClassTable& PlaceholderControl::classTable() {
    static const ClassTable table = ClassTable::of<PlaceholderControl>("Placeholder", GroupUIControl::classTable())
                                        .creatable(madeWithFactory<PlaceholderControl>);
    return table;
}

}  // namespace brinvale
