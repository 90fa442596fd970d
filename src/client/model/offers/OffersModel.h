#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/OrderedMap.h"
#include "client/dispatcher/ContextEventDispatcher.h"

namespace brinvale {

class CargoModel;
class ItemsOfferCargoModel;
class ItemsOfferData;
class MerchantOfferDefinition;
class ShipDock;
class ShipModel;
class SynchronizedTime;
class XmlNode;

struct OffersModelEvent : Event {
    static constexpr std::string_view SHIP_ADDED = "OffersModelEvent.SHIP_ADDED";      ///< a new offer has begun
    static constexpr std::string_view SHIP_REMOVED = "OffersModelEvent.SHIP_REMOVED";  ///< it is out at sea
    static constexpr std::string_view SHIP_STATE_CHANGED = "OffersModelEvent.SHIP_STATE_CHANGED";
    static constexpr std::string_view ITEMS_OFFER_CARGO_ADDED = "OffersModelEvent.ITEMS_OFFER_CARGO_ADDED";

    OffersModelEvent(std::string_view type, Ref<ShipModel> ship) : Event(type), ships{std::move(ship)} {}
    explicit OffersModelEvent(Ref<CargoModel> chest) : Event(ITEMS_OFFER_CARGO_ADDED), cargo{std::move(chest)} {}

    // What the event is about; the other list is empty.
    std::vector<Ref<ShipModel>> ships;
    std::vector<Ref<CargoModel>> cargo;
};

/// The offers that sail into the harbour, to berths of their own. Their ships aren't the player's, and are told apart
/// by their source type:
///
/// - a merchant's ship is for sale for a while, and the next one comes as soon as it is bought or gone;
/// - a vintage ship is for sale between two dates;
/// - the ship of an items offer brings a chest that can be opened several times.
///
/// Which offer comes is chosen here, the first of the game data that fits; the server is told.
class OffersModel : public ContextEventDispatcher {
public:
    /// Resumes the offers of the login and chooses those that are missing. Needs player, events, fleet and museum.
    void read(const XmlNode& reply);

    /// In the order in which they came. One that was bought stays, idle and unseen.
    const std::vector<Ref<ShipModel>>& getShips() const { return _ships; }
    /// The chest that a ship has brought, or nothing.
    Ref<ItemsOfferCargoModel> getCargoByObjectId(std::string_view objectId) const;
    /// The server second at which a ship's offer ends; 0 for a ship without one.
    std::int64_t getEndTime(const ShipModel& ship) const;

    // Moments at which an offer may begin.
    void updateMerchantOnLevelup();
    void onEventActivated() { startsItemOffer(); }

    /// The player has bought a merchant's or a vintage ship.
    void buyOffer(ShipModel& ship);
    /// The player has opened a chest once more.
    void buyItemsOffer(ItemsOfferCargoModel& chest);

protected:
    void onDispose() override;

private:
    void initShipDocks();
    Ref<ShipModel> addShip(std::string_view sourceType, const std::string& shipDefId, const std::string& offerId,
                           std::int64_t created);
    void announce(const Ref<ShipModel>& ship);
    /// Only for a new offer: who comes back from an earlier login is no news.
    void ringFor(const Event& event);
    void onShipStateChanged(const Event& event);
    void passOn(ShipDock* dock);
    void sendAway(std::string_view sourceType);
    void at(std::int64_t time, const Callback<>& callback);

    void initMerchantShips(const XmlNode& reply);
    void switchMerchantOffer();
    Ref<ShipModel> runMerchantOffer(const Ref<MerchantOfferDefinition>& offer, std::int64_t created);
    void endMerchantOffer();
    void onMerchantOfferEndTime();

    void switchVintageOffer(bool dispatchAdded);
    void onVintageOfferEndTime();

    void initItemOffer(const XmlNode& reply);
    void startsItemOffer();
    Ref<ShipModel> runItemOffer(const ItemsOfferData& offer);
    Callback<> endOf(const std::string& offerId);
    void endItemOffer(const std::string& offerId);
    void onSailingToDocksFinished(const Event& event);
    void sinkChest(const ShipModel& ship);

    Ref<SynchronizedTime> _clock;
    std::vector<Ref<ShipDock>> _shipDocks;
    std::vector<Ref<ShipModel>> _ships;
    Ref<MerchantOfferDefinition> _merchantOffer;
    std::vector<std::string> _previousMerchantOffers;
    OrderedMap<std::string, Ref<ItemsOfferData>> _itemOffers;  // all that have begun; none begins twice
    std::vector<Ref<ItemsOfferCargoModel>> _cargo;
};

}  // namespace brinvale
