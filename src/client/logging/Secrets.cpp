#include "client/logging/Secrets.h"

#include <algorithm>
#include <vector>

#include "base/ProcessState.h"

namespace brinvale {

namespace {

// Anything shorter says little, and would tear holes into ordinary texts.
constexpr std::size_t SHORTEST = 6;

struct KnownSecrets {
    std::vector<std::string> texts;  // the longest first, so that none is left standing in part
};

std::vector<std::string>& known() { return ProcessState::of<KnownSecrets>().texts; }

}  // namespace

void Secrets::add(std::string_view secret) {
    if (secret.size() < SHORTEST || std::ranges::find(known(), secret) != known().end()) return;
    const auto place = std::ranges::find_if(known(), [&](const auto& text) { return text.size() < secret.size(); });
    known().insert(place, std::string(secret));
}

std::string Secrets::mask(std::string text) {
    for (const std::string& secret : known())
        for (auto at = text.find(secret); at != std::string::npos; at = text.find(secret, at + 3))
            text.replace(at, secret.size(), "***");
    return text;
}

}  // namespace brinvale
