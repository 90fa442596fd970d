#pragma once

#include "engine/Skin.h"
#include "engine/Texture.h"
#include "ui/base/UITexture.h"

namespace brinvale {

/// A texture of the engine as the UI shows it. Controls wear copies of its skin, so what one of them changes there
/// leaves the others alone.
class GpuUITexture : public Object, public virtual UITexture {
public:
    explicit GpuUITexture(const Ref<Texture>& texture);

    double width() const override;
    double height() const override;
    Ref<Object> source() const override { return texture(); }
    const Ref<Texture>& texture() const { return _skin->texture(); }
    const Ref<TextureSkin>& skin() const { return _skin; }
    void setFilter(const Ref<Filter>& filter) { _skin->setFilter(filter); }

    /// Ends the engine's texture, which others may share; the last holder's going alone doesn't.
    void dispose() override;
    Ref<UITexture> setDebugId(const std::string& name) override;
    const std::string& debugId() const { return _debugId; }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

private:
    Ref<TextureSkin> _skin;
    std::string _debugId;
};

/// Shows a picture that belongs to somebody else: it stays when this texture goes.
class GpuSharedTexture : public GpuUITexture {
public:
    using GpuUITexture::GpuUITexture;
    void dispose() override { Object::dispose(); }
};

class GpuQuadTexture : public GpuSharedTexture, public virtual QuadTexture {
public:
    using GpuSharedTexture::GpuSharedTexture;
};

class GpuScale3Texture : public GpuSharedTexture, public virtual Scale3Texture {
public:
    GpuScale3Texture(const GpuUITexture& texture, double firstRegion, double secondRegion, bool horizontal);

    double firstRegion() const override { return _firstRegion; }
    double secondRegion() const override { return _secondRegion; }
    bool horizontal() const override { return _horizontal; }

private:
    double _firstRegion, _secondRegion;
    bool _horizontal;
};

class GpuScale9Texture : public GpuSharedTexture, public virtual Scale9Texture {
public:
    GpuScale9Texture(const GpuUITexture& texture, const UIRectangle& slice);

    UIRectangle slice() const override { return _slice; }

private:
    UIRectangle _slice;
};

/// The skin that a control wears for a texture; none for none.
Ref<TextureSkin> skinOf(const Ref<UITexture>& texture);

}  // namespace brinvale
