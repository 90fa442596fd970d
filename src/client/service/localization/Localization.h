#pragma once

#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "base/Value.h"
#include "client/dispatcher/ContextEventDispatcher.h"
#include "ui/base/IView.h"

namespace brinvale {

/// A file of texts that is loaded from the content server.
struct LocalizationId {
    std::string_view id;
    std::string_view fileName;  ///< without folder and extension

    static const LocalizationId MAIN, MUSEUM;
};

struct LocalizationEvent : Event {
    static constexpr std::string_view UPDATED = "LocalizationEvent.UPDATED";

    explicit LocalizationEvent(const LocalizationId& locaId) : Event(UPDATED), locaId(locaId) {}
    LocalizationId locaId;
};

/// Every text that the player reads, by its key: those loaded from the content server, else those that came with the
/// application, else the few that an error screen needs. Files are lines of "KEY*#*text".
class Localization : public ContextEventDispatcher, public UIDataProvider {
public:
    using Table = std::unordered_map<std::string, std::string>;

    /// The text with the values in place of each "%s"; "!!KEY!!", and one warning, when there is none.
    std::string getValue(const std::string& key, const std::vector<Value>& values = {}) const override;

    void loadLoca(std::string_view content, const LocalizationId& id);
    bool isLocaLoaded(const LocalizationId& id) const { return _loadedIds.contains(id.id); }

    /// Gives the file's entries, for loadEmbedded() of a later run.
    Table loadEmbeddedStr(std::string_view content);
    void loadEmbedded(const Table& texts);

private:
    Table _loaded, _embedded;
    std::set<std::string, std::less<>> _loadedIds;
    mutable std::set<std::string> _missing;
};

/// The text of the key in the current run's language.
std::string localized(const std::string& key, const std::vector<Value>& values = {});

/// The name of a good or a building as it stands within a sentence. Its capital is that of a title, but in German.
std::string withinSentence(const std::string& name);

}  // namespace brinvale
