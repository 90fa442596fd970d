#include "server/Wire.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/game/utils/Texts.h"
#include "platform/Codecs.h"
#include "platform/Xml.h"

namespace brinvale {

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
    std::string line(text.substr(0, longest));
    std::ranges::replace_if(
        line, [](unsigned char c) { return c < ' ' || c > '~'; }, '?');
    return text.size() > longest ? line + "..." : line;
}

}  // namespace brinvale
