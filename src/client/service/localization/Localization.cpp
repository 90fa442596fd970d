/*
 * Reads files of texts into tables and looks texts up by key. Loaded and embedded files go through
 * the same line reader but into separate tables, and getValue() asks the loaded one first, then
 * the embedded one, then the built-in list. Loading adds to a table and replaces equal keys, so
 * several files can share it.
 */
#include "client/service/localization/Localization.h"

#include "base/Log.h"
#include "base/Text.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/logging/LogTag.h"
#include "ui/utils/LocalizationUtil.h"

namespace brinvale {

namespace {

// In English whatever the player's language, as they serve when neither table has the key.
constexpr std::pair<std::string_view, std::string_view> BUILT_IN_TEXTS[] = {
    {"KTCLMA001", "New version was implemented! Please reload the game."},
    {"KTCLMA002", "New version"},
    {"KTCLMA004", "Info"},
    {"KTCLMA010", "Server error! Please reload the game."},
    {"KTCLMA011", "We're really sorry but an ERROR has occurred. Please reload your game! Error info:"},
    {"KTCLMA013", "RELOAD"},
};

std::string withEvery(std::string text, std::string_view what, char replacedBy) {
    // The search goes on behind the character just put in, so that one isn't looked at again. The
    // replaced text may be longer than one byte: "a@@@b" becomes a, line end, b.
    for (auto at = text.find(what); at != text.npos; at = text.find(what, at + 1))
        text.replace(at, what.size(), 1, replacedBy);
    return text;
}

/// The fonts have no T with a comma below.
std::string withPlainT(std::string_view text) { return withEvery(withEvery(std::string(text), "ț", 't'), "Ț", 'T'); }

/// Later lines win. What follows the last line end isn't a line.
void readTextLines(std::string_view content, Localization::Table& table) {
    constexpr std::string_view SEPARATOR = "*#*";
    std::string_view key;
    std::size_t begin = 0;
    for (std::size_t at = 0; at < content.size(); ++at) {
        const char letter = content[at];
        // In "A*#*b" the separator is found at 1, the key is "A" and the text begins at 4. A
        // second separator in the same line makes the part between the two the key.
        if (letter == '*' && content.substr(at).starts_with(SEPARATOR)) {
            key = content.substr(begin, at - begin);
            at += SEPARATOR.size() - 1;
            begin = at + 1;
        } else if (letter == '\n' || letter == '\r') {
            // Lines without a separator have no key and are skipped; so is the empty line that
            // "\r\n" leaves between its two characters.
            if (!key.empty())
                table[withPlainT(key)] = withEvery(withPlainT(content.substr(begin, at - begin)), "@@@", '\n');
            key = {};
            begin = at + 1;
        }
    }
}

}  // namespace

constexpr LocalizationId LocalizationId::MAIN{"main", "localization2"};
constexpr LocalizationId LocalizationId::MUSEUM{"museum", "museum"};

std::string Localization::getValue(const std::string& key, const std::vector<Value>& values) const {
    // An empty text counts as missing, so an empty loaded entry lets the embedded one through.
    for (const Table* table : {&_loaded, &_embedded})
        if (const auto found = table->find(key); found != table->end() && !found->second.empty())
            return replaceSpecials(found->second, values);
    for (const auto& [builtIn, text] : BUILT_IN_TEXTS)
        if (builtIn == key) return std::string(text);
    // insert() tells whether the key is new, which keeps a text drawn over and over from filling
    // the log.
    if (_missing.insert(key).second) log.warnVerbose("Missing loca code {0} ", {key}, {LogTag::NEED_CHECK});
    return "!!" + key + "!!";
}

void Localization::loadLoca(std::string_view content, const LocalizationId& id) {
    readTextLines(content, _loaded);
    _loadedIds.emplace(id.id);
    // Sent last, so listeners that ask for texts already get the new ones.
    dispatchEvent(LocalizationEvent(id));
}

Localization::Table Localization::loadEmbeddedStr(std::string_view content) {
    Table texts;
    readTextLines(content, texts);
    loadEmbedded(texts);
    return texts;
}

void Localization::loadEmbedded(const Table& texts) {
    for (const auto& [key, text] : texts) _embedded[key] = text;
}

std::string localized(const std::string& key, const std::vector<Value>& values) {
    return context().localization().getValue(key, values);
}

std::string withinSentence(const std::string& name) {
    if (context().sessionData().localizationCode() == "DE") return name;
    // "IJzer" becomes "ijzer". The rest is cut off by the size of the first part in bytes, so an
    // opening letter of several bytes stays whole.
    const std::string_view first = firstCharacters(name, name.starts_with("IJ") ? 2 : 1);  // Dutch: one letter
    return lowerCase(first) + name.substr(first.size());
}

}  // namespace brinvale
