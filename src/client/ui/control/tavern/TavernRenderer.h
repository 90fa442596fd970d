#pragma once

#include <string>
#include <vector>

#include "client/game/definition/PriceDefinition.h"
#include "ui/base/Controls.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class CaptainDefinition;
class CaptainModel;
class INotification;
class ShipModel;
class Thumbnail;

/// What all rows of the tavern share.
struct TavernContextData {
    std::string_view state;
    Ref<ShipModel> ship{};  ///< while a captain is chosen for it
    /// Those of an offer who are hired already. It is the fleet's own list, so a hire shows at once.
    const std::vector<std::string>* cptPreviousDefIds = nullptr;
};

/// A card of the tavern. Its item is a CaptainDefinition who is for hire, a CaptainModel of the player, or
/// MORE_CAPTAINS. A badge is spent when its card leaves the screen. The list's signal asks to close the tavern.
class TavernRenderer : public BaseListController {
public:
    static constexpr const char* MORE_CAPTAINS = "MORE_CAPTAINS";

    TavernRenderer();
    void create() override;
    void setData(const Value& item) override;
    void start() override { setNotification(); }
    void setViewVisible(bool visible) override;
    void destroy() override;

private:
    Ref<CaptainDefinition> offer() const;
    Ref<CaptainModel> captain() const;
    const TavernContextData& tavern() const;
    PriceData price() const;
    bool isSoldOut() const;

    void setNameAndAvatar(const CaptainDefinition& captain, int charges, int bonusAmount);
    void showMoreCaptains();
    void updateView();
    void setCaptain();
    void setMyCaptain();
    void setChooseCaptain();
    void setNotification();
    void clearNotification();

    void buyForGems();
    void buy(const Ref<CaptainDefinition>& offered, const PriceData& asked);
    void animateBoughtStamp();
    void remove();
    void viewShip();

    Ref<Thumbnail> _portrait;
    Ref<INotification> _badged;  // whose badge the player has seen here

    Component<Image> _imgCaptain, _imgBonus;
    Component<IBaseControl> _imgStamp;
    Component<IBaseControl> _imgBacklight, _imgNotification, _imgInfo;
    Component<IHaveText> _lblName, _lblInfo, _lblCharge, _lblBonusAmount, _lblMoreCaptains, _lblCaptainStatus;
    Component<IHaveInteraction> _btnBuy, _btnGemBuy, _btnUse, _btnSwitch, _btnRemove, _btnView;
};

}  // namespace brinvale
