/*
 * Keeps the current language in state of the process and maps device languages to those the game
 * supports.
 */
#include "client/service/app/Languages.h"

#include "base/ProcessState.h"
#include "base/Text.h"

namespace brinvale {

namespace {

struct CurrentLanguage {
    std::string code = "EN";
};

/// Where the game's code isn't that of the devices.
constexpr std::pair<std::string_view, std::string_view> DEVICE_LANGUAGES[] = {{"CS", "CZ"}, {"DA", "DK"}, {"JA", "JP"},
                                                                              {"PT", "BR"}, {"NB", "NO"}, {"EL", "GR"}};

}  // namespace

const std::string& Languages::current() { return ProcessState::of<CurrentLanguage>().code; }
void Languages::setCurrent(std::string code) { ProcessState::of<CurrentLanguage>().code = std::move(code); }

std::vector<std::string> Languages::supportedLanguages() {
    return {"EN KTL001", "DE KTL003", "ES KTL004", "FR KTL005", "IT KTL006", "NL KTL007"};
}

std::optional<std::string> Languages::code2Language(std::string_view code) {
    // The entry "DE KTL003" answers "DE" with "KTL003".
    for (const std::string& entry : supportedLanguages())
        if (entry.starts_with(code)) return entry.substr(entry.find(' ') + 1);
    return std::nullopt;
}

std::string Languages::ofDevice(std::string_view deviceLanguage) {
    std::string code = upperCase(deviceLanguage.substr(0, 2));
    // No code on the right also stands on the left, so a code is replaced at most once.
    for (const auto& [theirs, ours] : DEVICE_LANGUAGES)
        if (code == theirs) code = ours;
    // Lookup goes by prefix, so the length must be checked too: "E" alone would match English.
    // "de-AT" becomes "DE"; "ja" becomes "JP", which isn't supported, and ends as "EN".
    return code.size() == 2 && code2Language(code) ? code : "EN";
}

}  // namespace brinvale
