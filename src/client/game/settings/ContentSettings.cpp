/*
 * Copies the version and shop flag out of the first content definition named "Current", once, at
 * construction.
 */
#include "client/game/settings/ContentSettings.h"

#include "base/Log.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/SettingsDefinition.h"

namespace brinvale {

ContentSettings::ContentSettings(const DefinitionsDatabase& definitions) {
    for (const auto& content : definitions.listOf<ContentSettingsDefinition>(ObjectType::CONTENT_SETTINGS)) {
        if (content->name() != "Current") continue;
        _newContentVersion = content->contentVersion();
        _newInShop = content->newInShop();
        return;
    }
    // Not fatal: the version stays 0 and the shop flag false.
    log.error("No Current content defined.");
}

}  // namespace brinvale
