#pragma once

#include "engine/display/BitmapSprite.h"
#include "engine/display/Sprite.h"
#include "ui/display/DisplayTextures.h"

namespace brinvale {

/// Draws one kind of texture into a sprite. It places and stretches the texture's pieces and never changes pixels.
class FImage {
public:
    virtual ~FImage() = default;

    /// A texture of the kind that the picture is for, or none.
    void setTexture(const Ref<DisplayUITexture>& texture);
    void setSize(double width, double height);
    void setTint(int color, double alpha);

    /// The picture for a texture, in place of everything that the sprite holds.
    static std::unique_ptr<FImage> make(Sprite& sprite, const DisplayUITexture& texture, double deviceScale);
    /// Whether this kind of picture can show the texture.
    virtual bool fits(const DisplayUITexture& texture) const = 0;
    /// Whether the picture turns around its centre, and not around its corner.
    virtual bool turnsAroundCentre() const { return false; }

protected:
    FImage(Sprite& sprite, std::size_t pieces);

    virtual void show(const DisplayUITexture& texture) = 0;
    virtual void arrange(const DisplayUITexture& texture, double width, double height) = 0;
    void setPiece(std::size_t index, const Ref<Bitmap>& bitmap) { _pieces[index]->setBitmap(bitmap); }
    /// Stretches a piece over an area. An empty one hides it.
    void place(std::size_t index, const UIRectangle& area);

private:
    void update();

    std::vector<Ref<BitmapSprite>> _pieces;
    Ref<DisplayUITexture> _texture;
    double _width = 0, _height = 0;
};

/// One bitmap.
class SimpleImage : public FImage {
public:
    explicit SimpleImage(Sprite& sprite) : FImage(sprite, 1) {}
    bool fits(const DisplayUITexture& texture) const override;
    bool turnsAroundCentre() const override { return true; }

protected:
    void show(const DisplayUITexture& texture) override;
    void arrange(const DisplayUITexture& texture, double width, double height) override;
};

/// Two ends that keep their length, and a middle that stretches.
class Scale3Image : public FImage {
public:
    Scale3Image(Sprite& sprite, double deviceScale) : FImage(sprite, 3), _deviceScale(deviceScale) {}
    bool fits(const DisplayUITexture& texture) const override;

protected:
    void show(const DisplayUITexture& texture) override;
    void arrange(const DisplayUITexture& texture, double width, double height) override;

private:
    double _deviceScale;
};

/// Corners that keep their size, and edges and a centre that stretch.
class Scale9Image : public FImage {
public:
    explicit Scale9Image(Sprite& sprite) : FImage(sprite, 9) {}
    bool fits(const DisplayUITexture& texture) const override;

protected:
    void show(const DisplayUITexture& texture) override;
    void arrange(const DisplayUITexture& texture, double width, double height) override;
};

}  // namespace brinvale
