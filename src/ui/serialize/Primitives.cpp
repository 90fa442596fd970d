/*
 * Turns a text from a description into a Value, according to the name of the property's type. The
 * type name is first mapped to a Primitive; parsePrimitive then picks the reader and checks the
 * length of hexadecimal numbers. parseInteger makes no such check, so callers that want it go
 * through parsePrimitive.
 */
#include "ui/serialize/Primitives.h"

#include <charconv>

#include "base/Numbers.h"
#include "ui/base/UIError.h"

namespace brinvale {

namespace {

enum class Primitive { NONE, INT, UINT, REAL, BOOL, TEXT };

Primitive primitiveOf(std::string_view type) {
    if (type == "String") return Primitive::TEXT;
    if (type == "Float" || type == "Number") return Primitive::REAL;
    if (type == "Int" || type == "int") return Primitive::INT;
    if (type == "Bool" || type == "Boolean") return Primitive::BOOL;
    if (type == "UInt" || type == "uint") return Primitive::UINT;
    return Primitive::NONE;
}

bool isHexadecimal(std::string_view text) { return text.find('x') != std::string_view::npos; }

}  // namespace

bool isPrimitive(std::string_view type) { return primitiveOf(type) != Primitive::NONE; }

std::int32_t parseInteger(std::string_view text) {
    // min turns the npos of an all-blank text into its size, which leaves an empty text instead of
    // cutting past the end.
    text.remove_prefix(std::min(text.find_first_not_of(" \t\n\r\f\v"), text.size()));
    const bool negative = text.starts_with('-');
    const std::string_view digits = text.substr(negative || text.starts_with('+') ? 1 : 0);
    if (!digits.starts_with("0x") && !digits.starts_with("0X")) return parseLeadingInt(text);
    // from_chars takes no "0x", so it starts two characters later; without digits or on overflow
    // it leaves value at 0.
    std::uint64_t value = 0;
    std::from_chars(digits.data() + 2, digits.data() + digits.size(), value, 16);
    return toInt32(negative ? -static_cast<double>(value) : static_cast<double>(value));
}

Value parsePrimitive(std::string_view type, std::string_view text) {
    constexpr std::size_t COLOR = 8, COLOR_WITH_ALPHA = 10;  // 0xRRGGBB, 0xAARRGGBB
    switch (primitiveOf(type)) {
        case Primitive::INT:
            if (!isHexadecimal(text) || text.size() == COLOR) return parseInteger(text);
            // Cuts the opacity off: "0x80ff0000" becomes "0xff0000" and gives 16711680.
            if (text.size() == COLOR_WITH_ALPHA) return parseInteger("0x" + std::string(text.substr(4)));
            throw UIError("Unknown int format: " + std::string(text));
        case Primitive::UINT:
            if (isHexadecimal(text) && text.size() > COLOR) throw UIError("Unknown uint format: " + std::string(text));
            return parseInteger(text);
        case Primitive::REAL:
            return parseLeadingReal(text);
        case Primitive::BOOL:
            return text == "true";
        default:
            return text;
    }
}

}  // namespace brinvale
