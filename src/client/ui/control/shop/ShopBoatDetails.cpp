/*
 * Shows one boat offer and buys it on the button. affordableBoat() is asked twice: in setData() to
 * choose the view's state, and in buy() because the stock may have changed since. The price drawn
 * comes from the offer, while the check reads it from the boat's definition.
 */
#include "client/ui/control/shop/ShopBoatDetails.h"

#include "client/command/fleet/FleetCommands.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/model/boats/BoatModel.h"
#include "client/model/shop/DTOUtil.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/pieces/Amounts.h"

namespace brinvale {

void ShopBoatDetails::init() {
    bind("imgBoat", _imgBoat);
    bind("btnBuy", _btnBuy);
    addTrait(KeyboardTrait::closing());
}

void ShopBoatDetails::start() {
    ViewController::start();
    mapButton(_btnBuy, on<&ShopBoatDetails::buy>(this));
}

void ShopBoatDetails::stop() {
    _thumbnail = nullptr;
    ViewController::stop();
}

void ShopBoatDetails::setData(const BoatDTO& offer) {
    playFx(FxKey::UI_OPEN);
    _thumbnail = Thumbnail::into(_imgBoat, Thumbnail::BOAT, offer.texture);
    setState(affordableBoat() ? "default" : "MISSING_MATERIALS");
    showPrice(*view(), offer.materialPrice);
}

Ref<BoatDefinition> ShopBoatDetails::affordableBoat() const {
    const auto boat = context().definitions().getDefinition<BoatDefinition>(ObjectType::BOAT, data().defId);
    // The number of boats owned selects the price: with three boats the lookup is
    // getMaterialPrice(3).
    const auto* price = boat ? boat->price().getMaterialPrice(context().vesselsModel().getBoatCount()) : nullptr;
    return price && !DTOUtil::missingMaterials(*price) ? boat : nullptr;
}

void ShopBoatDetails::buy() {
    playFx(FxKey::UI_CLICKED);
    const auto boat = affordableBoat();
    // A boat that can't be paid leaves the window open, since close() comes only after the
    // command.
    if (!boat) return;
    BuyBoatCommand(*boat, *data().dock);
    close();
}

}  // namespace brinvale
