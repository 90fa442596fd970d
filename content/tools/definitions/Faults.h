#pragma once

#include <string>
#include <vector>

#include "base/OrderedMap.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "platform/Xml.h"

namespace brinvale::tools {

/// What the game can't do without, or can't make sense of, told as "building.xml: item 3 (Sawmill): …". Nothing when
/// the definitions are sound.
std::vector<std::string> faultsOf(const OrderedMap<std::string, XmlDocument>& files,
                                  const DefinitionsDatabase& definitions,
                                  const OrderedMap<std::string, std::string>& texts);

/// The same for what a new player begins with.
std::vector<std::string> faultsOfNewGame(const XmlNode& game, const DefinitionsDatabase& definitions);

}  // namespace brinvale::tools
