#pragma once

#include "ui/controls/Button.h"

namespace brinvale {

/// A button with a lighthouse whose light turns while ships are coming home. Views know it as "Lighthouse".
class LighthouseButton : public Button {
public:
    using Button::Button;

    // Both show the button, with the same light.
    void setAsPending();
    void setAsArriving() { setAsPending(); }
    void hide();

    /// The tower, behind all else.
    Ref<UITexture> lighthouse() const { return _tower ? _tower->skin() : nullptr; }
    void setLighthouse(const Ref<UITexture>& texture);
    /// The light, in the middle and in front.
    Ref<UITexture> lightPending() const { return _light ? _light->skin() : nullptr; }
    void setLightPending(const Ref<UITexture>& texture);
    /// Views may name one; it isn't shown.
    void setLightArriving(const Ref<UITexture>&) {}

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

private:
    void turnLight();

    Ref<Image> _tower, _light;
};

}  // namespace brinvale
