#include "client/game/protocol/Secrets.h"

#include <algorithm>
#include <vector>

#include "base/ProcessState.h"
#include "platform/Codecs.h"

namespace brinvale {

namespace {

// Anything shorter says little, and would tear holes into ordinary texts.
constexpr std::size_t SHORTEST = 6;

struct KnownSecrets {
    // As they are and as addresses write them; the longest first, so that none is left standing in part.
    std::vector<std::string> texts;
};

std::vector<std::string>& known() { return ProcessState::of<KnownSecrets>().texts; }

}  // namespace

void Secrets::add(std::string_view secret) {
    if (secret.size() < SHORTEST) return;
    for (const std::string& text : {std::string(secret), urlEncode(secret)}) {
        if (std::ranges::find(known(), text) != known().end()) continue;
        const auto place = std::ranges::find_if(known(), [&](auto& other) { return other.size() < text.size(); });
        known().insert(place, text);
    }
}

std::string Secrets::mask(std::string text) {
    for (const std::string& secret : known())
        for (auto at = text.find(secret); at != std::string::npos; at = text.find(secret, at + 3))
            text.replace(at, secret.size(), "***");
    return text;
}

}  // namespace brinvale
