#include "client/service/screens/UIView.h"

#include <map>
#include <string>

#include "base/ProcessState.h"

namespace brinvale {

namespace {

/// Floats above a place of the map.
constexpr UIView overPlace(std::string_view modelName) {
    return UIView(modelName).targetRelative(0, 0).viewRelative(0.5, 1.5);
}

struct FurtherViewIds {
    std::map<std::string, UIView, std::less<>> byName;
};

}  // namespace

constexpr UIView UIView::MAIN_HUD{"mainHUD"};
constexpr UIView UIView::GEM_PAYMENT_CONFIRMATION{"gemPaymentConfirmation"};
constexpr UIView UIView::GAME_SETTINGS{"gameSettings"};
constexpr UIView UIView::RATE{"rate"};
constexpr UIView UIView::SUPPORT_DIALOG{"supportDialog"};
constexpr UIView UIView::RESOURCE_AND_XP_CHANGE =
    UIView("resourceAndXpChange").targetRelative(0.5, 0).viewRelative(0, 1).setFailHitTest();
constexpr UIView UIView::TOOLTIP_BUILDING =
    UIView("tooltipLevel").targetRelative(0.5, 0).viewRelative(0.5, 1).setFailHitTest();
constexpr UIView UIView::BUILDING_MENU{"buildingMenu"};
constexpr UIView UIView::NEWS_WINDOW{"newsWindow"};
constexpr UIView UIView::PERSONAL_GUIDE{"tutorial/personalGuide"};
constexpr UIView UIView::BUILDING_UPGRADE_NOTIFICATION =
    UIView("buildingUpgradeNotification").targetRelative(0.5, 1).viewRelative(0.5, 1);
constexpr UIView UIView::BUILDING_OVERLAY = UIView("buildingOverlay").setFailHitTest();
constexpr UIView UIView::BUILDING_HAND = UIView("buildingHand").setFailHitTest();
constexpr UIView UIView::BUILDING_BUILDER = UIView("buildingBuilder").setFailHitTest();
constexpr UIView UIView::BUILDING_UPGRADE_PROGRESS =
    UIView("buildingUpgradeProgress").targetRelative(0.5, 0.4).viewRelative(0.5, 0.95).setFailHitTest();
constexpr UIView UIView::BUILDING_UPGRADE_SPEED_UP =
    UIView("buildingUpgradeSpeedUp").targetRelative(0.5, 1).viewRelative(0.5, 0);
constexpr UIView UIView::BUILDING_UPGRADE_FINISHED{"buildingUpgradeFinished"};
constexpr UIView UIView::BUILDING_PRODUCTION_PROGRESS =
    UIView("buildingProductionProgress").targetRelative(0.5, 0.4).viewRelative(0.5, 0.95).setFailHitTest();
constexpr UIView UIView::BUILDING_PRODUCTION_SPEED_UP =
    UIView("buildingProductionSpeedUp").targetRelative(0.5, 1).viewRelative(0.5, 0);
constexpr UIView UIView::BUILDING_PRODUCTION_FINISHED =
    UIView("buildingProductionFinished").targetRelative(0.5, 0.2).viewRelative(0.5, 1);
constexpr UIView UIView::BUILDING_INFO{"infoBuilding"};
constexpr UIView UIView::BIG_WORKSHOP_INFO = UIView("bigWorkshopInfo").targetRelative(1, 0.5).viewRelative(0.5, 0);
constexpr UIView UIView::BUILDING_IDLE_INFO =
    UIView("buildingIdleInfo").targetRelative(0.75, 0.45).viewRelative(0.2, 1).setFailHitTest();
constexpr UIView UIView::BIG_WORKSHOP_BUY{"bigWorkshopBuy"};
constexpr UIView UIView::TRADE_REPORT{"tradeReport"};
constexpr UIView UIView::LIGHTHOUSE_INFO = UIView("lighthouseInfo").targetRelative(0.5, 0).viewRelative(0.5, 1.2);
constexpr UIView UIView::STORAGE{"storage"};
constexpr UIView UIView::REMOVE_FROM_STORAGE{"removeFromStorage"};
constexpr UIView UIView::GIFT{"gift"};
constexpr UIView UIView::PAYMENT_CONFIRMATION{"paymentConfirmation"};
constexpr UIView UIView::PAYMENT_DISABLED{"paymentDisabled"};
constexpr UIView UIView::PUSH_ITEM{"pushItem"};
constexpr UIView UIView::FRIENDS_LIST{"friends"};
constexpr UIView UIView::FLEET_OVERVIEW = UIView("fleetOverview").targetRelative(0, 0).viewRelative(1, 0);
constexpr UIView UIView::FLEET_OVERVIEW2 = UIView("fleetOverview2").targetRelative(0, 1).viewRelative(0, 0);
constexpr UIView UIView::ERROR_SCREEN{"errorScreen"};
constexpr UIView UIView::BUILDING_UPGRADE{"upgradeBuilding"};
constexpr UIView UIView::REFINERY{"refinery"};
constexpr UIView UIView::BOAT_IDLE_INFO =
    UIView("boatIdleInfo").targetRelative(0.75, 0.45).viewRelative(0.2, 1).setFailHitTest();
constexpr UIView UIView::BOAT_DOCK_INFO = UIView("boatDockInfo").targetRelative(-0.5, -0.5).viewRelative(0, 0);
constexpr UIView UIView::TOOLTIP_BOAT_CARGO =
    UIView("tooltipBoatCargo").targetRelative(0.5, 0).viewRelative(0.5, 1).setFailHitTest();
constexpr UIView UIView::SEND_SHIP_INFO{"sendShipInfo"};
constexpr UIView UIView::SHIP_CONTEXT_MENU = UIView("shipContextMenu").viewRelative(0.5, 0.2);
constexpr UIView UIView::SHIP_UPGRADE_MENU{"shipUpgradeMenu"};
constexpr UIView UIView::MUSEUM{"museum"};
constexpr UIView UIView::MUSEUM_PRODUCTION = UIView("museumProduction").targetRelative(0.5, 0.2).viewRelative(0.5, 1);
constexpr UIView UIView::MUSEUM_CONFIRMATION{"museumConfirmation"};
constexpr UIView UIView::TAVERN{"tavern"};
constexpr UIView UIView::SELL_CAPTAIN{"sellCaptain"};
constexpr UIView UIView::UPGRADEABLE_SEND_SHIP{"upgradeableSendShip"};
constexpr UIView UIView::DESTINATION_UNABLE_TO_VISIT{"destinationUnableToVisit"};
constexpr UIView UIView::DESTINATION_REFRESHING{"destinationRefreshing"};
constexpr UIView UIView::HOMETOWN_MAP_INFO = overPlace("hometownMapInfo");
constexpr UIView UIView::CONTRACTOR_SEND_SHIP{"contractorSendShip"};
constexpr UIView UIView::CONTRACTOR_MAP_INFO = overPlace("contractorMapInfo");
constexpr UIView UIView::MARKETPLACE_SEND_SHIP{"marketplace"};
constexpr UIView UIView::MARKETPLACE_MAP_INFO = overPlace("marketplaceMapInfo");
constexpr UIView UIView::MARKETPLACE_MATERIAL_INFO{"marketplaceMaterialInfo"};
constexpr UIView UIView::OUTPOST_SEND_SHIP{"outpostSendShip"};
constexpr UIView UIView::OUTPOST_MAP_INFO = overPlace("outpostMapInfo");
constexpr UIView UIView::SHIPTREASURE_SEND_SHIP{"shipTreasureSendShip"};
constexpr UIView UIView::SHIPTREASURE_MAP_INFO = overPlace("shipTreasureMapInfo");
constexpr UIView UIView::SHIPTREASURE_CARGO{"shipTreasureCargo"};
constexpr UIView UIView::SOCIAL_CONTRACTOR_MAP_INFO = overPlace("socialContractorMapInfo");
constexpr UIView UIView::SOCIAL_CONTRACTOR_SEND_SHIP{"socialContractorSendShip"};
constexpr UIView UIView::CM_SOCIAL_CONTRACTOR_SEND_SHIP{"cmSocialContractorSendShip"};
constexpr UIView UIView::UPGRADEABLE_MAP_INFO = overPlace("upgradeableMapInfo");
constexpr UIView UIView::SHIPWRECK_SEND_SHIP{"shipwreckSendShip"};
constexpr UIView UIView::SHIPWRECK_MAP_INFO = overPlace("shipwreckMapInfo");
constexpr UIView UIView::SHIPWRECK_CARGO{"shipwreckCargo"};
constexpr UIView UIView::SELECT_DESTINATION_HINT = UIView("selectDestinationHint").targetRelative(0.5, 0.17);
constexpr UIView UIView::BUY_SAILORS{"buySailors"};
constexpr UIView UIView::DEALER_SEND_SHIP{"dealerSendShip"};
constexpr UIView UIView::DEALER_MAP_INFO = overPlace("dealerMapInfo");
constexpr UIView UIView::GLOBAL_CONTRACTOR_MILESTONE_REWARD{"globalContractorMilestoneReward"};
constexpr UIView UIView::GLOBAL_CONTRACTOR_SEND_SHIP{"globalContractorSendShip"};
constexpr UIView UIView::GLOBAL_CONTRACTOR_MAP_INFO = overPlace("globalContractorMapInfo");
constexpr UIView UIView::SHIPS_OFFER{"shipsOffer"};
constexpr UIView UIView::ITEMS_OFFER{"itemsOffer"};
constexpr UIView UIView::ITEMS_OFFER_MOBILE{"itemsOfferMobile"};
constexpr UIView UIView::ITEMS_OFFER_MOBILE_RENDERER{"itemsOfferMobileRenderer"};
constexpr UIView UIView::ITEMS_OFFER_OPENED{"itemsOfferOpened"};
constexpr UIView UIView::ITEMS_OFFER_SPOILER{"itemsOfferSpoiler"};
constexpr UIView UIView::ITEMS_OFFER_SPOILER_REWARD{"itemsOfferSpoilerReward"};
constexpr UIView UIView::OFFER_COUNTDOWN =
    UIView("offerCountdown").targetRelative(0.5, 1).viewRelative(0.5, 0).setFailHitTest();
constexpr UIView UIView::LOST_TREASURE{"lostTreasure"};
constexpr UIView UIView::LOST_TREASURE_OPENED{"lostTreasureOpened"};
constexpr UIView UIView::DAILY_QUESTS{"dailyQuests"};
constexpr UIView UIView::DAILY_QUEST_REWARD{"dailyQuestReward"};
constexpr UIView UIView::SHOP_BUILDINGS{"shopBuildings"};
constexpr UIView UIView::SHOP_SHIPS{"shopShips"};
constexpr UIView UIView::SHOP_SHIP_RENDERER{"shopShipRenderer"};
constexpr UIView UIView::SHOP_SHIP_DETAIL{"shopShipDetail"};
constexpr UIView UIView::SHOP_SHIP_BUY_CONFIRMATION{"shopShipBuyConfirmation"};
constexpr UIView UIView::SHOP_MY_SHIP_RENDERER{"shopMyShipRenderer"};
constexpr UIView UIView::SHOP_MY_SHIP_DETAIL{"shopMyShipDetail"};
constexpr UIView UIView::SHOP_BOAT_DETAILS{"shopBoatDetails"};
constexpr UIView UIView::LEVEL_UP{"levelUp"};
constexpr UIView UIView::BUILD_AREA_INFO{"buildAreaInfo"};
constexpr UIView UIView::BUILD_AREA_BUY{"buildAreaBuy"};
constexpr UIView UIView::ACHIEVEMENTS_MENU{"achievementsMenu"};
constexpr UIView UIView::VIDEO_REWARD{"videoReward"};
constexpr UIView UIView::PRODUCT_PURCHASE{"productPurchase"};
constexpr UIView UIView::SPECIAL_PACK{"specialPack"};
constexpr UIView UIView::SPECIAL_PACK_PAYMENT_CONFIRMATION{"specialPaymentConfirmation"};
constexpr UIView UIView::PAYMENT_PROCESS{"paymentProcess"};
constexpr UIView UIView::CONNECTION_INFO{"connectionInfo"};
constexpr UIView UIView::TESTER_SETTINGS{"testerSettings"};
constexpr UIView UIView::FOG_INFO = UIView("fogInfo").targetRelative(0, 0).viewRelative(0, 0).setFailHitTest();
constexpr UIView UIView::MAP_EDITOR = UIView("mapEditor").targetRelative(0.5, 1).viewRelative(0.5, 1);
constexpr UIView UIView::MAP_EDITOR_LOCATION_MAP_INFO = overPlace("mapEditorLocationMapInfo");
constexpr UIView UIView::TEXT_HINT = UIView("textHint").setFailHitTest();
constexpr UIView UIView::CONNECT_ACCOUNT{"connectAccount"};
constexpr UIView UIView::BUY_MORE_SAILORS{"buyMoreSailors"};
constexpr UIView UIView::CAPTAIN_MIGRATION{"captainMigration"};
constexpr UIView UIView::OUT_OF_GEMS{"outOfGems"};
constexpr UIView UIView::CROSSROAD{"crossroad"};
constexpr UIView UIView::CROSSROAD_CONFIRMATION{"crossroadConfirmation"};
constexpr UIView UIView::CROSSROAD_MAP_INFO = overPlace("crossroadMapInfo");
constexpr UIView UIView::SHIP_TOKEN_UPGRADE_MENU{"shipTokenUpgradeMenu"};
constexpr UIView UIView::PURCHASE_LOADING{"purchaseLoading"};
constexpr UIView UIView::NULL_VIEW{""};

const UIView& UIView::withId(std::string_view modelName) {
    static constexpr const UIView* TABLE[] = {&MAIN_HUD,
                                              &GEM_PAYMENT_CONFIRMATION,
                                              &GAME_SETTINGS,
                                              &RATE,
                                              &SUPPORT_DIALOG,
                                              &RESOURCE_AND_XP_CHANGE,
                                              &TOOLTIP_BUILDING,
                                              &BUILDING_MENU,
                                              &NEWS_WINDOW,
                                              &PERSONAL_GUIDE,
                                              &BUILDING_UPGRADE_NOTIFICATION,
                                              &BUILDING_OVERLAY,
                                              &BUILDING_HAND,
                                              &BUILDING_BUILDER,
                                              &BUILDING_UPGRADE_PROGRESS,
                                              &BUILDING_UPGRADE_SPEED_UP,
                                              &BUILDING_UPGRADE_FINISHED,
                                              &BUILDING_PRODUCTION_PROGRESS,
                                              &BUILDING_PRODUCTION_SPEED_UP,
                                              &BUILDING_PRODUCTION_FINISHED,
                                              &BUILDING_INFO,
                                              &BIG_WORKSHOP_INFO,
                                              &BUILDING_IDLE_INFO,
                                              &BIG_WORKSHOP_BUY,
                                              &TRADE_REPORT,
                                              &LIGHTHOUSE_INFO,
                                              &STORAGE,
                                              &REMOVE_FROM_STORAGE,
                                              &GIFT,
                                              &PAYMENT_CONFIRMATION,
                                              &PAYMENT_DISABLED,
                                              &PUSH_ITEM,
                                              &FRIENDS_LIST,
                                              &FLEET_OVERVIEW,
                                              &FLEET_OVERVIEW2,
                                              &ERROR_SCREEN,
                                              &BUILDING_UPGRADE,
                                              &REFINERY,
                                              &BOAT_IDLE_INFO,
                                              &BOAT_DOCK_INFO,
                                              &TOOLTIP_BOAT_CARGO,
                                              &SEND_SHIP_INFO,
                                              &SHIP_CONTEXT_MENU,
                                              &SHIP_UPGRADE_MENU,
                                              &MUSEUM,
                                              &MUSEUM_PRODUCTION,
                                              &MUSEUM_CONFIRMATION,
                                              &TAVERN,
                                              &SELL_CAPTAIN,
                                              &UPGRADEABLE_SEND_SHIP,
                                              &DESTINATION_UNABLE_TO_VISIT,
                                              &DESTINATION_REFRESHING,
                                              &HOMETOWN_MAP_INFO,
                                              &CONTRACTOR_SEND_SHIP,
                                              &CONTRACTOR_MAP_INFO,
                                              &MARKETPLACE_SEND_SHIP,
                                              &MARKETPLACE_MAP_INFO,
                                              &MARKETPLACE_MATERIAL_INFO,
                                              &OUTPOST_SEND_SHIP,
                                              &OUTPOST_MAP_INFO,
                                              &SHIPTREASURE_SEND_SHIP,
                                              &SHIPTREASURE_MAP_INFO,
                                              &SHIPTREASURE_CARGO,
                                              &SOCIAL_CONTRACTOR_MAP_INFO,
                                              &SOCIAL_CONTRACTOR_SEND_SHIP,
                                              &CM_SOCIAL_CONTRACTOR_SEND_SHIP,
                                              &UPGRADEABLE_MAP_INFO,
                                              &SHIPWRECK_SEND_SHIP,
                                              &SHIPWRECK_MAP_INFO,
                                              &SHIPWRECK_CARGO,
                                              &SELECT_DESTINATION_HINT,
                                              &BUY_SAILORS,
                                              &DEALER_SEND_SHIP,
                                              &DEALER_MAP_INFO,
                                              &GLOBAL_CONTRACTOR_MILESTONE_REWARD,
                                              &GLOBAL_CONTRACTOR_SEND_SHIP,
                                              &GLOBAL_CONTRACTOR_MAP_INFO,
                                              &SHIPS_OFFER,
                                              &ITEMS_OFFER,
                                              &ITEMS_OFFER_MOBILE,
                                              &ITEMS_OFFER_MOBILE_RENDERER,
                                              &ITEMS_OFFER_OPENED,
                                              &ITEMS_OFFER_SPOILER,
                                              &ITEMS_OFFER_SPOILER_REWARD,
                                              &OFFER_COUNTDOWN,
                                              &LOST_TREASURE,
                                              &LOST_TREASURE_OPENED,
                                              &DAILY_QUESTS,
                                              &DAILY_QUEST_REWARD,
                                              &SHOP_BUILDINGS,
                                              &SHOP_SHIPS,
                                              &SHOP_SHIP_RENDERER,
                                              &SHOP_SHIP_DETAIL,
                                              &SHOP_SHIP_BUY_CONFIRMATION,
                                              &SHOP_MY_SHIP_RENDERER,
                                              &SHOP_MY_SHIP_DETAIL,
                                              &SHOP_BOAT_DETAILS,
                                              &LEVEL_UP,
                                              &BUILD_AREA_INFO,
                                              &BUILD_AREA_BUY,
                                              &ACHIEVEMENTS_MENU,
                                              &VIDEO_REWARD,
                                              &PRODUCT_PURCHASE,
                                              &SPECIAL_PACK,
                                              &SPECIAL_PACK_PAYMENT_CONFIRMATION,
                                              &PAYMENT_PROCESS,
                                              &CONNECTION_INFO,
                                              &TESTER_SETTINGS,
                                              &FOG_INFO,
                                              &MAP_EDITOR,
                                              &MAP_EDITOR_LOCATION_MAP_INFO,
                                              &TEXT_HINT,
                                              &CONNECT_ACCOUNT,
                                              &BUY_MORE_SAILORS,
                                              &CAPTAIN_MIGRATION,
                                              &OUT_OF_GEMS,
                                              &CROSSROAD,
                                              &CROSSROAD_CONFIRMATION,
                                              &CROSSROAD_MAP_INFO,
                                              &SHIP_TOKEN_UPGRADE_MENU,
                                              &PURCHASE_LOADING,
                                              &NULL_VIEW};
    for (const UIView* id : TABLE)
        if (id->_modelName == modelName) return *id;
    auto& [name, id] = *ProcessState::of<FurtherViewIds>().byName.emplace(modelName, NULL_VIEW).first;
    id._modelName = name;
    return id;
}

}  // namespace brinvale
