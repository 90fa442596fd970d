#include "server/Wire.h"

#include <algorithm>
#include <bit>

#include "base/Numbers.h"
#include "base/Text.h"
#include "client/game/utils/Texts.h"
#include "platform/Codecs.h"
#include "platform/Xml.h"

namespace brinvale {

namespace {

/// Control characters stand below the blank and right before the no-break space.
bool isPrintable(std::string_view character) {
    const auto first = static_cast<unsigned char>(character[0]);
    const auto length = static_cast<std::size_t>(std::max(std::countl_one(first), 1));
    return character.size() == length && (length == 1 ? first >= ' ' && first <= '~' : character >= "\u00A0");
}

}  // namespace

Form::Form(std::string_view text) {
    const auto decode = [](std::string_view encoded) {
        std::string plain(encoded);
        std::ranges::replace(plain, '+', ' ');
        return urlDecode(plain);
    };
    for (const std::string_view field : split(text, '&')) {
        const auto halves = split(field, '=', 2);
        const std::string name = decode(halves[0]);
        if (!has(name)) _fields.set(name, halves.size() == 2 ? decode(halves[1]) : "");
    }
}

std::string_view Form::operator[](std::string_view name) const {
    const std::string* value = _fields.find(name);
    return value ? std::string_view(*value) : std::string_view();
}

Refusal::Refusal(std::string_view code, std::string why) : Refusal(parseLeadingInt(code), std::move(why)) {}

std::string Refusal::elements() const {
    return element("result", "ERROR") + element("error_code", toText(id())) + element("desc", printable(message()));
}

std::string element(std::string_view name, std::string_view value) {
    const std::string tag(name);
    return "<" + tag + ">" + escapeXml(value) + "</" + tag + ">";
}

std::string printable(std::string_view text, std::size_t longest) {
    const std::string_view quoted = firstCharacters(text, longest);
    std::string line;
    for (std::string_view rest = quoted; !rest.empty();) {
        const std::string_view character = firstCharacters(rest, 1);
        line += isPrintable(character) ? character : "?";
        rest.remove_prefix(character.size());
    }
    return quoted.size() < text.size() ? line + "..." : line;
}

}  // namespace brinvale
