#pragma once

#include <exception>
#include <source_location>
#include <string>

namespace brinvale {

/// What went wrong, thrown or handed over: a message for people, an id for the code (0 when there is none), and where
/// it was made.
class Error : public std::exception {
public:
    explicit Error(std::string message, int id = 0, std::source_location where = std::source_location::current());

    const std::string& message() const { return _message; }
    void setMessage(std::string message) { _message = std::move(message); }
    int id() const { return _id; }

    /// The place that made the error, as text; error reports tell causes apart by it.
    const std::string& trace() const { return _trace; }
    const char* what() const noexcept override { return _message.c_str(); }

    /// Describes anything that was thrown.
    static Error of(std::exception_ptr error);

private:
    std::string _message;
    int _id;
    std::string _trace;
};

}  // namespace brinvale
