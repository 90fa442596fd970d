#pragma once

#include <cstdint>
#include <deque>
#include <string>
#include <string_view>

namespace brinvale {

/// What goes wrong with one task collection, for tests and for whoever wants to see how the game bears it.
struct Fault {
    // On the way
    std::int64_t requestDelay = 0;  ///< milliseconds until the collection reaches the server
    std::int64_t replyDelay = 0;    ///< milliseconds until the reply reaches the client
    bool breaks = false;            ///< the client hears at once that nobody is there
    bool losesRequest = false;      ///< … or hears nothing at all
    bool losesReply = false;
    bool repeats = false;  ///< the collection arrives twice

    // In the answer
    int status = 200;
    int refusal = 0;      ///< the code with which the whole collection is refused
    int taskRefusal = 0;  ///< the code with which its last task is refused
    bool garbles = false;
    bool forgetsTime = false;
    bool confusesId = false;

    /// "ok, drop, late:3000": one entry a collection; after the last one all goes well. The words are ok, cut, drop,
    /// mute, delay:MS, late:MS, repeat, status:CODE, refuse:CODE, refuse-task:CODE, garble, no-time and wrong-id.
    /// Throws for any other.
    static std::deque<Fault> parse(std::string_view script);
};

}  // namespace brinvale
