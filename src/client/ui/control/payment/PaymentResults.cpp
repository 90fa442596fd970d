/*
 * Shows the outcome of a purchase and hands over the bought materials when the window closes. The
 * base class drives it: setData picks the success or failure state and asks the subclass's
 * showPurchase to look the definition up, display it and note materials through creditOnClose;
 * close then pays the noted amounts out. The notices at the end share none of that and merely open
 * and close.
 */
#include "client/ui/control/payment/PaymentResults.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/command/Grants.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/game/definition/live/SpecialPackDefinition.h"
#include "client/game/enum/Material.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/payment/StorePieces.h"
#include "client/ui/control/pieces/Pictures.h"

namespace brinvale {

namespace {

/// A product's other goods come with the next login.
bool isBasicMaterial(std::string_view id) { return id.size() == 1 && id >= Material::COIN && id <= Material::IRON; }

}  // namespace

void PaymentResult::init() { addTrait(KeyboardTrait::closing({"btnOk"})); }

void PaymentResult::start() {
    ViewController::start();
    playFx(FxKey::UI_OPEN);
}

void PaymentResult::setData(const PaymentConfirmationData& data) {
    // The window may be given new data, so the notes and the picture of earlier data are removed
    // before showPurchase collects its own.
    _credits.clear();
    _picture = nullptr;
    setState(data.success ? "default" : "FAILED");
    // The order matters: after a failed payment showPurchase is not asked at all, so nothing is
    // noted for crediting. It returns false before noting anything, so the closing below pays out
    // nothing either.
    if (!data.success || showPurchase(data.defId)) return;
    log.warn("Something unknown was bought: {0}. It comes with the next login", {data.defId});
    close();
}

void PaymentResult::close() {
    // The list is emptied before the first amount is given, so a second or nested call of close
    // finds nothing left and cannot pay twice.
    for (const auto& [materialId, amount] : std::exchange(_credits, {}))
        if (amount > 0) Grants{}.give(ObjectType::MATERIAL, materialId, amount);
    ViewController::close();
}

// A product

void PaymentConfirmation::init() {
    PaymentResult::init();
    bind("imgShow", _imgShow);
}

// Builds the list of goods for display and, in the same pass, notes what is to be credited.
bool PaymentConfirmation::showPurchase(const std::string& defId) {
    const auto product = context().definitions().getDefinition<ProductDefinition>(ObjectType::PRODUCT, defId);
    if (!product) return false;

    std::vector<PriceData> goods;
    for (const ProductRewardDefinition& reward : product->rewards()) {
        const double amount = product->creditOf(reward, isOnPortal());
        // The display gets a 32-bit whole number, whereas the credit below keeps the amount as
        // computed.
        goods.emplace_back(reward.defId, toInt32(amount));
        // Goods that fail this test still appear in the window, but closing it does not credit
        // them.
        if (isBasicMaterial(reward.defId)) creditOnClose(reward.defId, amount);
    }
    // A single good keeps the "default" state set by setData. Four goods or more share "FOUR".
    if (goods.size() > 1) setState(goods.size() == 2 ? "TWO" : goods.size() == 3 ? "THREE" : "FOUR");
    showGoods(*view(), goods, [](double amount) { return toText(amount); });
    _picture = make<ProductPicture>(_imgShow, product->picture());
    return true;
}

// A pack

void SpecialPackPaymentConfirmation::init() {
    PaymentResult::init();
    bind("lblTitle", _lblTitle);
    bind("lblAmount", _lblAmount);
    bind("lblName", _lblName);
    bind("lblTaxNumber", _lblTaxNumber);
    bind("lblCapacityNumber", _lblCapacityNumber);
    bind("lblSlotUsageNumber", _lblSlotUsageNumber);
    bind("imgPackage", _imgPackage);
    bind("imgShip", _imgShip);
}

bool SpecialPackPaymentConfirmation::showPurchase(const std::string& defId) {
    const DefinitionsDatabase& definitions = context().definitions();
    const auto pack = definitions.getDefinition<SpecialPackDefinition>(ObjectType::SPECIAL_PACK, defId);
    if (!pack) return false;

    double gems = 0;
    // Materials are noted for crediting, and a reward that resolves to a ship definition is only
    // shown; a reward of any other kind leaves no trace in the window. If a pack held two ships,
    // the later one would take the place of the first.
    for (const RewardDefinition& reward : pack->rewards()) {
        if (reward.objectType == ObjectType::MATERIAL) {
            // On the portal the bonus is added on top: 500 with a portal bonus of 50 are credited
            // as 550, elsewhere as 500.
            const double amount = static_cast<double>(reward.amount) + (isOnPortal() ? reward.portalBonus : 0);
            // The amount label tells the sum of the gems alone; other materials are credited
            // without being mentioned there.
            if (reward.defId == Material::GEM) gems += amount;
            creditOnClose(reward.defId, amount);
        } else if (const auto ship = definitions.getDefinition<ShipDefinition>(reward.objectType, reward.defId)) {
            playFx(FxKey::SHIP_BOUGHT);
            showShip(*ship);
        }
    }
    _lblTitle->setText(localized(pack->nameLoc()));
    fillText(_lblAmount, {gems});
    _picture = make<ProductPicture>(_imgPackage, pack->picture());
    return true;
}

void SpecialPackPaymentConfirmation::showShip(const ShipDefinition& ship) {
    _shipPicture = Thumbnail::into(_imgShip, Thumbnail::SHIP, ship.textureShop());
    _lblName->setText(localized(ship.nameLoc()));
    // These are the figures of the fully upgraded ship, not those it starts with.
    fillText(_lblTaxNumber, {ship.getSailors(ship.totalLevels())});
    fillText(_lblCapacityNumber, {ship.getCapacity(ship.totalLevels())});
    fillText(_lblSlotUsageNumber, {ship.slotUsage()});
}

// Notices

void PaymentProcess::init() {
    bind("btnOk", _btnOk);
    addTrait(KeyboardTrait::closing());
}

void PaymentProcess::start() {
    BaseViewController::start();
    mapButton(_btnOk, on<&PaymentProcess::close>(this));
    // Confirmation and cancellation both end the wait, so the notice listens for the two alike.
    for (const std::string_view end :
         {PaymentServiceEvent::PAYMENT_CONFIRMATION, PaymentServiceEvent::PAYMENT_CANCELLED})
        mapListener(context().paymentService(), end, on<&PaymentProcess::onEnded>(this));
}

void PaymentProcess::onEnded(const PaymentServiceEvent& event) {
    // The service reports payments of other types through the same events; those must not close
    // the notice of a pack.
    if (event.paymentType == PaymentType::PACK) close();
}

void PaymentDisabled::init() { addTrait(KeyboardTrait::closing({"btnOk"})); }

}  // namespace brinvale
