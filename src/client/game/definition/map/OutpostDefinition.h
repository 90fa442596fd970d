#pragma once

#include "client/game/definition/map/MapLocationDefinition.h"

namespace brinvale {

/// A place in the fog that wants a crew. Once it has one, the fog lifts and other places appear.
class OutpostDefinition : public MapLocationDefinition {
public:
    static constexpr std::string_view STATIC = "static";
    static constexpr std::string_view GENERATED = "generated";

    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    /// Its goal follows the player's level; any other type than "generated" has the fixed crew().
    bool isGenerated() const { return _isGenerated; }
    std::int32_t crew() const { return _crew; }
    /// A generated goal in per cent of the median crew, and its step.
    std::int32_t difficulty() const { return _difficulty; }
    std::int32_t round() const { return _round; }

    /// From this level on its route is drawn and its badge raised.
    std::int32_t playerLevel() const { return _playerLevel; }
    std::int32_t xp() const { return _xp; }
    /// Thousandths of the experience for the player's next level, when there is no xp().
    std::int32_t xpPct() const { return _xpPct; }

    const std::string& titleLoc() const { return _titleLoc; }
    const std::string& flavourLoc() const { return _flavourLoc; }
    const std::vector<std::string>& unlockedFogKeys() const { return _unlockedFogKeys; }

private:
    bool _isGenerated = false;
    std::int32_t _crew = 0;
    std::int32_t _difficulty = 0;
    std::int32_t _round = 0;
    std::int32_t _playerLevel = 0;
    std::int32_t _xp = 0;
    std::int32_t _xpPct = 0;
    std::string _titleLoc, _flavourLoc;
    std::vector<std::string> _unlockedFogKeys;
};

}  // namespace brinvale
