#pragma once

#include "ui/controls/Button.h"

namespace brinvale {

/// A button whose icon grows while the pointer is over it.
class ScaleOverButton : public Button {
public:
    using Button::Button;
    void init() override;

    /// Of the icon's own size.
    double iconOverScaleX() const { return _iconOverScaleX; }
    void setIconOverScaleX(double scale);
    double iconOverScaleY() const { return _iconOverScaleY; }
    void setIconOverScaleY(double scale);

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

private:
    void grow() { resizeIcon(_iconOverScaleX, _iconOverScaleY); }
    void shrink() { resizeIcon(1, 1); }
    void resizeIcon(double scaleX, double scaleY);

    double _iconOverScaleX = 1.15, _iconOverScaleY = 1.15;
};

}  // namespace brinvale
