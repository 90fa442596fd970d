/*
 * Builds styled text from plain strings and from forgivingly read HTML, and keeps it as one UTF-8
 * string covered by runs of formats. HtmlReader walks the mark-up once with a stack of open
 * elements, whose top holds the format for the next text, and hands what it reads to
 * FormattedText::append(). Places count bytes of the text after valid() has changed it, so the
 * ends of runs are taken from the stored text and not from the given one. The fields of a format
 * are optional, and an unset one changes nothing when formats are combined.
 */
#include "engine/display/FormattedText.h"

#include <glib.h>

#include <algorithm>
#include <cctype>
#include <cmath>

#include "base/ClassTable.h"
#include "base/Numbers.h"
#include "base/Text.h"

namespace brinvale {

namespace {

constexpr int LARGEST_SIZE = 500;
// Limits how far endOfTag() looks for ">". Without it a text full of unclosed tags would be
// searched to its end again and again.
constexpr std::size_t LONGEST_TAG = 10'000;

// Bytes that aren't UTF-8 become U+FFFD, and "\r\n" becomes "\n". The result can thus be longer or
// shorter than what came in.
std::string valid(std::string_view text) {
    char* made = g_utf8_make_valid(text.data(), static_cast<gssize>(text.size()));
    std::string result(made);
    g_free(made);
    std::erase(result, '\r');
    return result;
}

/// Reads the mark-up of texts written by hand or by the server: nothing in it is an error.
class HtmlReader {
public:
    // The nameless element at the bottom carries the caller's format. close() never removes it, so
    // _open.back() is there at all times.
    HtmlReader(std::string_view html, const TextFormat& format, FormattedText& out)
        : _rest(html), _out(out), _open{{"", format}} {}

    // Ends because every round shortens _rest: when readTag() refuses, it has taken nothing, and
    // readText() then takes at least one byte.
    void read() {
        while (!_rest.empty()) {
            if (!readTag()) readText();
        }
    }

private:
    struct Element {
        std::string name;
        TextFormat format;
    };

    // The line break between paragraphs waits here until more text comes, so that a last paragraph
    // leaves no empty line behind: "<p>a</p><p>b</p>" gives "a\nb".
    void write(std::string_view text) {
        if (text.empty()) return;
        if (_endsParagraph && !_out.text().empty()) _out.append("\n", _open.back().format);
        _endsParagraph = false;
        _out.append(text, _open.back().format);
    }

    void readText() {
        // The search starts at 1 because the first character may be a "<" that readTag() has
        // refused. Starting at 0 would find it again and read nothing.
        const std::size_t end = _rest.find('<', 1);
        std::string text;
        for (std::string_view left = _rest.substr(0, end); !left.empty();) {
            if (left[0] == '&')
                text += readEntity(left);
            else {
                const std::size_t plain = left.find('&');
                text += left.substr(0, plain);
                left.remove_prefix(std::min(plain, left.size()));
            }
        }
        write(text);
        _rest.remove_prefix(std::min(end, _rest.size()));
    }

    // Takes an entity off the front of the text, which must start with "&". If it isn't
    // understood, just the "&" is taken and the rest is read as ordinary text.
    static std::string readEntity(std::string_view& text) {
        static constexpr std::pair<std::string_view, std::string_view> NAMED[] = {
            {"amp", "&"}, {"lt", "<"}, {"gt", ">"}, {"quot", "\""}, {"apos", "'"}, {"nbsp", "\u00A0"}};
        // The ";" must be among the first 12 bytes, so a lone "&" isn't paired with one far away.
        const std::size_t end = text.substr(0, 12).find(';');
        if (end != std::string_view::npos) {
            const std::string_view name = text.substr(1, end - 1);
            std::string read;
            for (auto& [known, meaning] : NAMED)
                if (name == known) read = meaning;
            if (name.starts_with("#")) {
                const bool hex = name.size() > 1 && std::tolower(name[1]) == 'x';
                // For "&#x41;" the name is "#x41". The digits "41" are read with base 16, which
                // gives 65, an "A".
                const auto code = std::strtoul(std::string(name.substr(hex ? 2 : 1)).c_str(), nullptr, hex ? 16 : 10);
                char bytes[6];
                if (code > 0 && code <= 0x10FFFF && g_unichar_validate(static_cast<gunichar>(code)))
                    read.assign(bytes, static_cast<std::size_t>(g_unichar_to_utf8(static_cast<gunichar>(code), bytes)));
            }
            if (!read.empty()) {
                text.remove_prefix(end + 1);
                return read;
            }
        }
        text.remove_prefix(1);
        return "&";
    }

    /// A "<" that begins no tag is text.
    bool readTag() {
        if (_rest.size() < 2 || _rest[0] != '<') return false;
        if (_rest.starts_with("<!--")) {
            // A comment without an end swallows the rest of the text.
            const std::size_t end = _rest.find("-->");
            _rest.remove_prefix(end == std::string_view::npos ? _rest.size() : end + 3);
            return true;
        }
        const bool closes = _rest[1] == '/';
        if (!closes && !std::isalpha(static_cast<unsigned char>(_rest[1]))) return false;
        const std::size_t end = endOfTag();
        // A tag that is never closed falls back to text, so nothing may be removed from _rest
        // before this test.
        if (end == std::string_view::npos) return false;
        std::string_view tag = _rest.substr(closes ? 2 : 1, end - (closes ? 2 : 1));
        _rest.remove_prefix(end + 1);

        const std::size_t nameEnd = std::min(tag.find_first_of(" \t\n/"), tag.size());
        // The slash ends the name too, so "<br/>" is read as "br".
        const std::string name = lowerCase(tag.substr(0, nameEnd));
        if (name == "br") {
            // Directly after a paragraph it still makes an empty line.
            write("\n");
        } else if (closes) {
            close(name);
        } else {
            if (name == "p" && !_out.text().empty()) _endsParagraph = true;
            // An element like "<b/>" has no closing tag to follow, so pushing it would leave its
            // format on the text after it.
            const bool isEmpty = tag.ends_with('/');
            if (!isEmpty) _open.push_back({name, formatOf(name, tag.substr(nameEnd))});
        }
        return true;
    }

    // A ">" inside quotes doesn't end the tag: in <a href="x>y"> the last one counts.
    std::size_t endOfTag() const {
        char quote = 0;
        for (std::size_t i = 1; i < std::min(_rest.size(), LONGEST_TAG); ++i) {
            const char c = _rest[i];
            if (quote) {
                if (c == quote) quote = 0;
            } else if (c == '"' || c == '\'') {
                quote = c;
            } else if (c == '>') {
                return i;
            }
        }
        return std::string_view::npos;
    }

    // Looks for the innermost open element of that name and closes what was opened inside it as
    // well: in "<b><i>x</b>y" the "y" is neither bold nor italic. A closing tag without a partner
    // leaves the stack as it is.
    void close(const std::string& name) {
        if (name == "p") _endsParagraph = true;
        for (std::size_t i = _open.size(); i-- > 1;) {
            if (_open[i].name != name) continue;
            _open.resize(i);
            return;
        }
    }

    // Starts from the format around the element, so nested tags add up.
    TextFormat formatOf(const std::string& name, std::string_view attributes) const {
        TextFormat format = _open.back().format;
        if (name == "b") format.bold = true;
        if (name == "i") format.italic = true;
        if (name == "u") format.underline = true;
        while (true) {
            const std::size_t equals = attributes.find('=');
            if (equals == std::string_view::npos) return format;
            std::string_view key = attributes.substr(0, equals);
            while (!key.empty() && std::isspace(static_cast<unsigned char>(key.back()))) key.remove_suffix(1);
            // The key is the last word before the "=". Words without a value in front of it are
            // skipped, and when there is just one word, npos + 1 wraps to 0.
            key.remove_prefix(std::min(key.find_last_of(" \t\n/") + 1, key.size()));
            attributes.remove_prefix(equals + 1);
            apply(format, name, lowerCase(key), readValue(attributes));
        }
    }

    // Takes the value off the front of the text, so that formatOf() goes on behind it. A quoted
    // value without its closing quote reaches to the end of the tag.
    static std::string readValue(std::string_view& text) {
        while (!text.empty() && std::isspace(static_cast<unsigned char>(text[0]))) text.remove_prefix(1);
        if (text.empty()) return {};
        const bool quoted = text[0] == '"' || text[0] == '\'';
        const std::string_view rest = text.substr(quoted);
        const std::size_t end = std::min(quoted ? rest.find(text[0]) : rest.find_first_of(" \t\n"), rest.size());
        std::string value;
        for (std::string_view raw = rest.substr(0, end); !raw.empty();) {
            if (raw[0] == '&') {
                value += readEntity(raw);
            } else {
                value += raw[0];
                raw.remove_prefix(1);
            }
        }
        // Steps over the closing quote as well, which is the one byte that "quoted" adds.
        text = rest.substr(std::min(end + quoted, rest.size()));
        return value;
    }

    static void apply(TextFormat& format, const std::string& tag, const std::string& key, const std::string& value) {
        if (tag == "a" && key == "href") format.link = value;
        if (tag == "p" && key == "align")
            format.align = value == "right"    ? TextAlign::RIGHT
                           : value == "center" ? TextAlign::CENTER
                                               : TextAlign::LEFT;
        if (tag != "font") return;
        if (key == "face") format.font = value;
        // A size of 900 becomes 500, and one of 0 becomes 1.
        if (key == "size") format.size = std::clamp(parseLeadingInt(value), 1, LARGEST_SIZE);
        // Without a "#" the colour stays as it was. Of longer numbers the low 24 bits count:
        // "#80FF0000" gives 0xFF0000.
        if (key == "color" && value.size() > 1 && value[0] == '#')
            format.color = static_cast<int>(std::strtoul(value.c_str() + 1, nullptr, 16) & 0xFFFFFF);
    }

    std::string_view _rest;
    FormattedText& _out;
    std::vector<Element> _open;
    bool _endsParagraph = false;
};

// An unset field reads as an empty Value.
template <auto Field>
Value read(const Boxed<TextFormat>& format) {
    const auto& field = format.value.*Field;
    return field ? Value(*field) : Value();
}

template <auto Field>
void write(Boxed<TextFormat>& format, const Value& value) {
    using T = typename std::remove_reference_t<decltype(format.value.*Field)>::value_type;
    format.value.*Field = property::FromValue<T>::get(value);
}

}  // namespace

// The table offers neither align nor link, which can still be set from mark-up or in code.
const ClassTable& TextFormat::classTable() {
    using Format = Boxed<TextFormat>;
    static const ClassTable table =
        ClassTable::of<Format>("TextFormat", Object::classTable())
            .property("font", "String", read<&TextFormat::font>, write<&TextFormat::font>)
            .property("size", "Float", read<&TextFormat::size>, write<&TextFormat::size>)
            .property("color", "Int", read<&TextFormat::color>, write<&TextFormat::color>)
            .property("bold", "Bool", read<&TextFormat::bold>, write<&TextFormat::bold>)
            .property("italic", "Bool", read<&TextFormat::italic>, write<&TextFormat::italic>)
            .property("underline", "Bool", read<&TextFormat::underline>, write<&TextFormat::underline>)
            .creatable([](Object*) { return make<Format>(TextFormat()); });
    return table;
}

// Tests whether a field is set and not what it holds, so an explicit bold = false of the other
// format wins over true.
TextFormat TextFormat::with(const TextFormat& other) const {
    TextFormat both = *this;
    const auto take = [](auto& field, const auto& value) {
        if (value) field = value;
    };
    take(both.font, other.font);
    take(both.size, other.size);
    take(both.color, other.color);
    take(both.bold, other.bold);
    take(both.italic, other.italic);
    take(both.underline, other.underline);
    take(both.align, other.align);
    take(both.link, other.link);
    return both;
}

void FormattedText::clear() {
    _text.clear();
    _runs.clear();
}

void FormattedText::append(std::string_view text, const TextFormat& format) {
    if (text.empty()) return;
    const std::size_t begin = _text.size();
    _text += valid(text);
    // Equal neighbours share a run, which keeps the list short.
    if (!_runs.empty() && _runs.back().format == format)
        _runs.back().end = _text.size();
    else
        _runs.push_back({begin, _text.size(), format});
}

void FormattedText::appendHtml(std::string_view html, const TextFormat& format) {
    HtmlReader(html, format, *this).read();
}

// Changes the text that is there now; what is appended later keeps its own format. Neighbouring
// runs that become equal aren't joined.
void FormattedText::apply(const TextFormat& format) {
    for (Run& run : _runs) run.format = run.format.with(format);
}

// Needs begin <= end <= text().size(), both on the borders of characters. Text put in at 0 takes
// the format of the first run.
void FormattedText::replace(std::size_t begin, std::size_t end, std::string_view text, const TextFormat& whenEmpty) {
    if (_text.empty()) return append(text, whenEmpty);
    const std::string put = valid(text);
    _text.replace(begin, end - begin, put);
    // The run that ends where the change begins grows, and those that lie inside it vanish.
    std::size_t next = 0;
    for (Run& run : _runs) {
        run.begin = next;
        // Example: runs 0-2 and 2-4 on "abcd", and replace(2, 3, "xyz"). The first run ends at
        // max(2, 3) - 1 + 3 = 5, the second at max(4, 3) - 1 + 3 = 6, which matches "abxyzd".
        if (run.end >= begin) run.end = std::max(run.end, end) - (end - begin) + put.size();
        next = run.end;
    }
    std::erase_if(_runs, [](const Run& run) { return run.begin == run.end; });
}

}  // namespace brinvale
