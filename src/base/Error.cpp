/*
 * Turns a source position, or an exception of whatever type, into an Error whose trace tells one
 * cause from another.
 */
#include "base/Error.h"

namespace brinvale {

namespace {

std::string describe(const std::source_location& where) {
    std::string file = where.file_name();
    if (auto slash = file.rfind('/'); slash != std::string::npos) file.erase(0, slash + 1);
    return std::string("at ") + where.function_name() + " (" + file + ":" + std::to_string(where.line()) + ")";
}

}  // namespace

Error::Error(std::string message, int id, std::source_location where)
    : _message(std::move(message)), _id(id), _trace(describe(where)) {}

Error Error::of(std::exception_ptr error) {
    try {
        std::rethrow_exception(error);
    } catch (const Error& known) {
        return known;
    } catch (const std::exception& other) {
        // The constructor takes this very line as the place, which would give all foreign
        // exceptions the same trace, so the next line puts class name and message there instead.
        Error described(other.what());
        described._trace = std::string("thrown as ") + typeid(other).name() + ": " + other.what();
        return described;
    } catch (...) {
        return Error("Unknown error");
    }
}

}  // namespace brinvale
