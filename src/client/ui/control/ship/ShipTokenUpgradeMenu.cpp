/*
 * Shows a ship whose crew and capacity each have a track with a bar, a token count, a price and a
 * button. setData hands the ship to both tracks and calls render, which draws what they share,
 * such as title, xp and stars, and then has each track draw itself. A press sends the command for
 * that track's next level and calls onUpgraded, which is the window's render, so the other track
 * is redrawn too. A change of the player's materials takes the same way.
 */
#include "client/ui/control/ship/ShipTokenUpgradeMenu.h"

#include <cmath>

#include "base/Numbers.h"
#include "client/command/fleet/FleetCommands.h"
#include "client/config/GameContext.h"
#include "client/game/utils/Utils.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/model/vessels/ShipModel.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/CountingLabel.h"
#include "client/ui/control/ship/TokenProgressBarFill.h"
#include "tween/Tweens.h"

namespace brinvale {

namespace {

// Goes by the joint level, so both tracks end together: at 10 of 10 the crew is closed even if it
// stands below its own last level.
bool hasTokenLevelsLeft(const ShipModel& ship) { return ship.upgradeLevel() < ship.totalLevels(); }

/// The same for a step on either track.
std::int32_t tokenUpgradeXp(const ShipModel& ship) {
    const PriceDefinition* price = ship.getPrice(ship.level() + 1, ShipLevelDefinition::CAPACITY);
    return price ? price->xp : 0;
}

}  // namespace

class ShipTokenUpgradeMenu::Track : public BaseViewController {
public:
    // Most ids are built from _name: the crew binds "imgTaxToken" and "lblTaxUpgrade". The buttons
    // do not follow that pattern and are named in full.
    explicit Track(ShipLevelDefinition::Type type) : _type(type), _name(isCrew() ? "Tax" : "Capacity") {
        bind("img" + _name + "Token", _imgToken);
        bind("lbl" + _name + "Token", _lblToken);
        bind("grp" + _name, _grpBar);
        bind("lbl" + _name, _lblNow);
        bind("lbl" + _name + "Upgrade", _lblAfter);
        bind("lbl" + _name + "Max", _lblMax);
        bind(isCrew() ? "btnUpgradeCrew" : "btnUpgradeCapacity", _btnUpgrade);
    }

    void start() override {
        BaseViewController::start();
        mapButton(_btnUpgrade, on<&Track::upgrade>(this));
        // showTokens() counts through this label, so start() has to run before the first render().
        _tokens = make<CountingLabel>(_lblToken);
    }

    void setShip(const Ref<ShipModel>& ship) {
        _ship = ship;
        // A new bar for each ship, as the number of levels may differ. render() uses ship and bar
        // unchecked, so it may run only after a ship was given; the window's render() returns
        // early without one.
        if (ship) _bar.emplace(*_grpBar, ship->totalLevels());
    }

    void render() {
        const bool isOpen = hasTokenLevelsLeft(*_ship);
        const std::int32_t lastLevel = isCrew() ? _ship->sailorsMaxLevel() : _ship->capacityMaxLevel();
        _lblNow->setText(toText(valueAt(level())));
        _bar->update(level(), lastLevel, isOpen);
        showTokens();
        if (!isOpen) return;

        const std::int32_t after = valueAt(level() + 1), most = valueAt(lastLevel);
        _lblMax->setText("(" + toText(most) + ")");
        // With 45 next and 60 at most, the labels read 45 and (60). When the next step already
        // gives 60, only the one in brackets stays.
        _lblAfter->setText(after == most ? "" : toText(after));
        setState(std::string(isCrew() ? "SAILORS" : "CAPACITY") + (canUpgrade() ? "_OK" : "_MATERIAL"));
        for (std::size_t i = 0; i < 2; ++i) {
            const PriceData* part = i < price().size() ? &price()[i] : nullptr;
            // Each part is checked alone, so a shortage of one does not mark the other. A price
            // with a single part passes null for the second place.
            showAmount(*view(), _name + (i == 0 ? "Price" : "Price2"), part,
                       part && DTOUtil::missingMaterials({part, 1}));
        }
    }

    Callback<> onUpgraded;

private:
    bool isCrew() const { return _type == ShipLevelDefinition::SAILORS; }
    std::int32_t level() const { return isCrew() ? _ship->sailorsUpgradeLevel() : _ship->capacityUpgradeLevel(); }
    std::int32_t valueAt(std::int32_t level) const {
        return isCrew() ? _ship->getSailors(level) : _ship->getCapacity(level);
    }

    /// Of the next step, its token first; when there is none, of the last level.
    std::span<const PriceData> price() const {
        // After the last step the price of the last level stands in, so that the token's icon and
        // stock can still be shown.
        const auto* price = _ship->getPrice(hasTokenLevelsLeft(*_ship) ? level() + 1 : _ship->totalLevels(), _type);
        return price ? price->materialPrice : std::span<const PriceData>();
    }

    bool canUpgrade() const {
        // _ship comes first, as the rest dereferences it; in a window without a ship a press thus
        // does nothing. The entry is asked for apart from the materials because price() turns a
        // missing one into an empty span.
        return _ship && hasTokenLevelsLeft(*_ship) && _ship->getPrice(level() + 1, _type) &&
               !DTOUtil::missingMaterials(price());
    }

    void showTokens() {
        if (price().empty()) return;
        _imgToken->setSkin(materialIcon(price().front().defId));
        _tokens->countTo(stockOf(price().front().defId));
    }

    void upgrade() {
        if (!canUpgrade()) return;
        playFx(FxKey::BOAT_UPGRADE);
        // The level sent is the track's own, not the ship's. The 0 stands where the gem price
        // goes: these steps cost materials only.
        UpgradeShipCommand(_ship->objectId(), level() + 1, tokenUpgradeXp(*_ship), price(), 0, _type);
        onUpgraded();
    }

    // Must stay declared before _name, whose initialiser calls isCrew() and so reads it.
    const ShipLevelDefinition::Type _type;
    const std::string _name;  // in the ids of its components
    Component<IHaveText> _lblToken, _lblNow, _lblAfter, _lblMax;
    Component<Image> _imgToken;
    Component<Group> _grpBar;
    Component<IHaveInteraction> _btnUpgrade;
    Ref<ShipModel> _ship;
    std::optional<TokenProgressBarFill> _bar;
    Ref<CountingLabel> _tokens;
};

void ShipTokenUpgradeMenu::init() {
    bind("lblTitle", _lblTitle);
    bind("lblXp", _lblXp);
    bind("lblSlotUsage", _lblSlotUsage);
    bind("imgShip", _imgShip);
    bind("grpStars", _grpStars);
    bind("btnOk", _btnOk);
    _tracks = {addTrait(make<Track>(ShipLevelDefinition::SAILORS)),
               addTrait(make<Track>(ShipLevelDefinition::CAPACITY))};
    for (const auto& track : _tracks) track->onUpgraded = on<&ShipTokenUpgradeMenu::render>(this);
    addTrait(KeyboardTrait::closing()->prevNextButtons());
}

void ShipTokenUpgradeMenu::start() {
    ViewController::start();
    mapButton(_btnOk, on<&ShipTokenUpgradeMenu::close>(this));
    mapListener(context().materialModel(), MaterialModelEvent::UPDATED, on<&ShipTokenUpgradeMenu::render>(this));
}

void ShipTokenUpgradeMenu::setData(const ShipWindowData& data) {
    _picture = Thumbnail::into(_imgShip, data.ship ? Thumbnail::SHIP : Thumbnail::UI,
                               data.ship ? data.ship->textureShop() : "dummyShip");
    // A null ship is handed on as well, so that no track keeps the one before.
    for (const auto& track : _tracks) track->setShip(data.ship);
    if (data.ship) return render();
    setState("MISSING_SHIP");
    _stars.show(*_grpStars, 1, 10, false);
}

void ShipTokenUpgradeMenu::render() {
    // The listener for materials can call this before data has come, or while the window has no
    // ship.
    if (!hasData() || !data().ship) return;
    const ShipModel& ship = *data().ship;
    const bool isOpen = hasTokenLevelsLeft(ship);
    setState(isOpen ? "default" : "MAXIMUM_UPGRADE");
    // The title names the level to be gained: a ship at 4 of 10 is offered level 5.
    _lblTitle->setText(isOpen ? localized("KTUS001", {ship.upgradeLevel() + 1})
                              : localized("KTUS011", {localized(ship.nameLoc()), ship.totalLevels()}));
    if (isOpen) fillText(_lblXp, {Utils::formatNumber(tokenUpgradeXp(ship))});
    _lblSlotUsage->setText(toText(ship.slotUsage()));
    _stars.show(*_grpStars, ship.upgradeLevel(), ship.totalLevels(), isOpen);
    for (const auto& track : _tracks) track->render();
}

}  // namespace brinvale
