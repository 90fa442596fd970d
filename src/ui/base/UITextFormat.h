/*
 * Holds plain values that describe a text, with no link back to the controls that use them. The
 * setters only store: they check nothing and tell nobody, so a later change doesn't show until the
 * format is applied again.
 */
#pragma once

#include <string>

#include "base/Object.h"

namespace brinvale {

/// How a text looks. A control keeps the format that it is given and applies it at that moment.
class UITextFormat : public Object {
public:
    static constexpr const char* DEFAULT_FONT_FACE = "DejaVuSans Bold";
    static constexpr const char* LEFT = "left";
    static constexpr const char* RIGHT = "right";
    static constexpr const char* CENTER = "center";

    // Both arguments have defaults, so the class table can create a format from nothing and set
    // its properties afterwards.
    explicit UITextFormat(std::string font = DEFAULT_FONT_FACE, int size = 12) : _font(std::move(font)), _size(size) {}

    const std::string& font() const { return _font; }
    void setFont(const std::string& font) { _font = font; }
    int size() const { return _size; }
    void setSize(int size) { _size = size; }
    /// 0xRRGGBB
    int color() const { return _color; }
    void setColor(int color) { _color = color; }
    bool bold() const { return _bold; }
    void setBold(bool bold) { _bold = bold; }
    double alpha() const { return _alpha; }
    void setAlpha(double alpha) { _alpha = alpha; }
    const std::string& align() const { return _align; }
    void setAlign(const std::string& align) { _align = align; }

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

private:
    std::string _font;
    int _size;
    // Starts white, opaque and aligned to the left.
    int _color = 0xFFFFFF;
    bool _bold = false;
    double _alpha = 1;
    std::string _align = LEFT;
};

}  // namespace brinvale
