#pragma once

#include <string>
#include <string_view>

#include "base/Error.h"
#include "base/OrderedMap.h"

namespace brinvale {

/// The fields of a form or a query; of two with one name the first counts.
class Form {
public:
    explicit Form(std::string_view text);

    /// Empty when there is no such field.
    std::string_view operator[](std::string_view name) const;
    bool has(std::string_view name) const { return _fields.contains(name); }

private:
    OrderedMap<std::string, std::string> _fields;
};

/// The server's no, thrown from wherever it is found: a code and a sentence that says what is refused and why. Nothing
/// of a refused request is kept.
class Refusal : public Error {
public:
    Refusal(int code, std::string why) : Error(std::move(why), code) {}
    Refusal(std::string_view code, std::string why);

    /// The elements that tell the client.
    std::string elements() const;
};

/// "<name>value</name>"
std::string element(std::string_view name, std::string_view value);

/// A text from outside as a log or a refusal may quote it: short, on one line, and nothing that a terminal would obey.
std::string printable(std::string_view text, std::size_t longest = 300);

}  // namespace brinvale
