#pragma once

#include "ui/controls/ImageControl.h"

namespace brinvale {

/// Shows one of several pictures, such as a star that is reached or not.
class MultiTextureImage : public ImageControl {
public:
    using ImageControl::ImageControl;
    void init() override;
    Ref<Image> clone() override;

    const std::vector<Ref<UITexture>>& textures() const { return _textures; }
    void setTextures(const std::vector<Ref<UITexture>>& textures);
    /// An index without a texture shows nothing.
    int textureIndex() const { return _textureIndex; }
    void setTextureIndex(int index);
    /// What is shown. One that is set goes over the list until the index changes, or until it is none.
    const Ref<UITexture>& skin() const override;
    void setSkin(const Ref<UITexture>& skin) override;

    /// Stretches the picture over the control, which has the picture's size if it is given none. Otherwise the picture
    /// keeps its proportions and never grows.
    bool scaleUp() const { return _scaleUp; }
    void setScaleUp(bool scale);

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

private:
    void showTexture();
    void placeImage();

    std::vector<Ref<UITexture>> _textures;
    int _textureIndex = 0;
    Ref<UITexture> _texture;  // goes over the list
    bool _scaleUp = true;
};

}  // namespace brinvale
