#pragma once

#include <string>
#include <string_view>

namespace brinvale {

class CaptainDefinition;
class IHaveSkin;
class IHaveText;

/// In the colour of the captain's rarity.
void showCaptainName(IHaveText& label, const CaptainDefinition& captain);
/// The picture of the bonus, and its amount with sign and unit.
void showCaptainBonus(IHaveSkin& icon, IHaveText& label, const CaptainDefinition& captain, int amount);
/// What a captain's bonus is good for, in the words that follow its amount; empty for a kind that has none.
std::string captainBonusText(std::string_view bonusType, std::string_view bonusObjectId);

}  // namespace brinvale
