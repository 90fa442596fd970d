#pragma once

#include <array>

#include "client/ui/BaseViewController.h"
#include "client/ui/control/pieces/LevelStars.h"
#include "client/ui/control/ship/ShipData.h"

namespace brinvale {

class Thumbnail;

/// For a ship whose crew and capacity are raised one by one, each for its tokens. The steps of both count towards the
/// ship's last level, so the player chooses. Without a ship it shows a stand-in.
class ShipTokenUpgradeMenu : public ViewController<ShipWindowData> {
public:
    void init() override;
    void start() override;

private:
    /// Crew or capacity, with its tokens, its bar, its price and its button.
    class Track;

    void setData(const ShipWindowData& data) override;
    void render();

    Component<IHaveText> _lblTitle, _lblXp, _lblSlotUsage;
    Component<IHaveInteraction> _btnOk;
    Component<Image> _imgShip;
    Component<Group> _grpStars;
    std::array<Ref<Track>, 2> _tracks;
    LevelStars _stars;
    Ref<Thumbnail> _picture;
};

}  // namespace brinvale
