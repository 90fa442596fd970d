#pragma once

#include <span>
#include <string>
#include <vector>

#include "base/Object.h"
#include "client/game/enum/ObjectType.h"

// Rows of pictures with amounts, for windows and for the rows of their lists.

namespace brinvale {

class IView;
class Thumbnail;
class UITexture;
struct PriceData;

/// A picture of the game's UI package; none, and a warning, when it isn't there.
Ref<UITexture> uiPicture(std::string_view name);
Ref<UITexture> materialIcon(std::string_view materialId);
/// Of a material, of experience or of sailors; none for what has a picture of its own.
Ref<UITexture> rewardIcon(ObjectType type, std::string_view defId);
std::string materialName(std::string_view materialId);

/// How much of a material the player has.
double stockOf(std::string_view materialId);
/// Rounded; a full bar when there is no whole.
double percentOf(double part, double whole);

/// Shows an amount of a material in "img" and "lbl" followed by the name, and hides them without one. A missing one is
/// red; where the slot has a chip, "grp" and the name, that is disabled, too.
void showAmount(const IView& view, const std::string& name, const PriceData* amount, bool isMissing = false);

/// Shows a price in the slots "imgMat1" to "imgMat3" with "lblMat1" to "lblMat3", as far as the view has them, and
/// hides the rest. What the player lacks is missing. Tells whether the player has it all.
bool showPrice(const IView& view, std::span<const PriceData> price);

/// Shows rewards in the slots "imgReward1" with "lblReward1" and so on, each within "grpReward1" where there is one,
/// and hides the rest. Ships and captains have their names in place of an amount, and their pictures while the row is
/// held.
class RewardRow {
public:
    struct Reward {
        ObjectType type;
        std::string defId;
        double amount = 0;
    };

    void show(const IView& view, std::span<const Reward> rewards);

private:
    std::vector<Ref<Thumbnail>> _thumbnails;
};

}  // namespace brinvale
