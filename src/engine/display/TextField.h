#pragma once

#include <algorithm>
#include <memory>

#include "engine/display/DisplayObject.h"
#include "engine/display/FormattedText.h"
#include "engine/display/Painter.h"

namespace brinvale {

class TextLayout;

/// A text in a box, in any script and with formats and links inside it. The player may select and copy it, or write it.
/// The text keeps two units from the box's edges. Links open outside the game.
class TextField : public DisplayObject {
public:
    static constexpr double MARGIN = 2;

    TextField();
    ~TextField() override;

    const std::string& text() const { return _content.text(); }
    /// Plain text in the default format. Setting it by code doesn't tell onChange.
    void setText(std::string_view text);
    void appendText(std::string_view text);
    /// See FormattedText for what it knows.
    void setHtmlText(std::string_view html);
    void appendHtmlText(std::string_view html);

    /// For text that comes; the present text keeps its look.
    void setDefaultFormat(const TextFormat& format);
    /// For all the present text, over what its mark-up said.
    void setFormat(const TextFormat& format);
    /// Both of them.
    int textColor() const { return _default.color.value_or(0); }
    void setTextColor(int color);

    /// The box. Its size never stretches the text.
    double width() const override { return _width * scaleX(); }
    double height() const override { return _height * scaleY(); }
    void setWidth(double width) override;
    void setHeight(double height) override;

    /// Keeps the box as large as its text; with wrapping, only its height. The named side stays in place.
    void setAutoSize(std::optional<TextAlign> side);
    bool wordWrap() const { return _wordWrap; }
    void setWordWrap(bool wraps);
    /// Whether Enter begins another line.
    void setMultiline(bool multiline) { _multiline = multiline; }

    /// The size of the laid-out text, without the margins.
    double textWidth() const;
    double textHeight() const;

    int lineCount() const;
    /// The line at the top of the box, from 0 to maxScrollLine().
    int scrollLine() const;
    void setScrollLine(int line);
    int maxScrollLine() const;

    /// 0xRRGGBB; none shows what is behind.
    void setBackground(std::optional<int> color) { change(_background, color); }

    void setSelectable(bool selectable) { _selectable = selectable; }
    bool isEditable() const { return _editable; }
    void setEditable(bool editable) { _editable = editable; }
    /// Shows a dot for every letter, and copies none.
    bool isPassword() const { return _password; }
    void setPassword(bool password);

    /// A place in the text.
    std::size_t caret() const { return _caret; }
    /// From where the selection begins to the caret.
    void select(std::size_t anchor, std::size_t caret);
    std::string selectedText() const;

    bool hasFocus() const { return _focused; }

    /// The player has changed the text.
    UISignal0 onChange;
    /// The player has typed this; it isn't in the text yet.
    UISignal1<const std::string&> onTextInput;
    UISignal0 onFocusIn;
    UISignal0 onFocusOut;
    UISignal1<KeyEvent&> onKeyUp;  ///< while it has the focus
    /// A link whose address begins with "event:" was clicked; tells the rest of the address.
    UISignal1<const std::string&> onLink;

    Rect bounds() const override { return {0, 0, _width, _height}; }

protected:
    void draw(Painter& painter, const Transform& place, const Tint& tint) override;

private:
    friend class Stage;
    struct Drawn;

    // What the stage brings, in the field's own coordinates.
    bool takesFocus() const { return _editable || _selectable; }
    void changeFocus(bool focused);
    void press(const Point& point, bool extends);
    void drag(const Point& point);
    void click(const Point& point);
    void pressKey(const KeyEvent& event);
    void typeText(const std::string& text);
    void composeText(const std::string& text);
    const std::string* linkAt(const Point& point) const;

    void moveCaret(std::size_t place, bool extends);
    void moveCaretByKey(const KeyEvent& event);
    void insert(std::string_view text);
    void erase(int direction, bool word);
    void copy() const;
    void showCaret();
    void contentChanged();
    void fit();

    const TextLayout& layout() const;
    Point origin() const;
    std::size_t selectionBegin() const { return std::min(_anchor, _caret); }
    std::size_t selectionEnd() const { return std::max(_anchor, _caret); }

    FormattedText _content;
    TextFormat _default;
    mutable std::unique_ptr<TextLayout> _layout;
    std::unique_ptr<Drawn> _drawn;
    double _width = 100, _height = 100;
    double _scrollX = 0;
    int _scrollLine = 0;
    std::size_t _anchor = 0, _caret = 0;
    std::size_t _composed = 0;  // of the text before the caret, what an input method may still change
    std::int64_t _caretSince = 0, _lastPress = 0;
    std::optional<TextAlign> _autoSize;
    std::optional<int> _background;
    bool _wordWrap = false, _multiline = false, _selectable = true, _editable = false, _password = false,
         _focused = false;
};

}  // namespace brinvale
