#pragma once

#include <string_view>

namespace brinvale {

/// Names a window, and says where it sits on the rectangle that it is shown for. The ids below are never shown
/// themselves: every open window has a copy of its own, and is known by being that very object.
class UIView {
public:
    constexpr explicit UIView(std::string_view modelName) : _modelName(modelName) {}

    /// The one shared id of a model name.
    static const UIView& withId(std::string_view modelName);

    /// The name of the view in the UI package.
    constexpr std::string_view modelName() const { return _modelName; }
    /// Whether both name the same kind of window.
    constexpr bool is(const UIView& other) const { return _modelName == other._modelName; }

    /// For other anchors at one opening: `UIView::TEXT_HINT.clone().viewRelative(0, 1)`.
    constexpr UIView clone() const {
        UIView copy = *this;
        copy.onStage = false;
        return copy;
    }

    constexpr UIView& targetRelative(double x, double y, bool percent = true) {
        targetRelativeX = x, targetRelativeY = y, _targetRelativePercent = percent;
        return *this;
    }
    constexpr UIView& viewRelative(double x, double y) {
        viewRelativeX = x, viewRelativeY = y;
        return *this;
    }
    constexpr UIView& setFailHitTest() {
        _failHitTest = true;
        return *this;
    }

    /// Whether the target anchor is in fractions of the bounds, or in their units from the top left corner.
    constexpr bool targetRelativePercent() const { return _targetRelativePercent; }
    /// Whether taps pass through the window to the world.
    constexpr bool failHitTest() const { return _failHitTest; }

    double targetRelativeX = 0.5, targetRelativeY = 0.5;  ///< the anchor in the bounds
    double viewRelativeX = 0.5, viewRelativeY = 0.5;      ///< the point of the window that lies on it, in fractions
    bool autoResize = false;
    bool autoPosition = true;  ///< off, the window stays where its view puts it
    bool onStage = false;      ///< of an open window: placed on the stage, not over the world

    static const UIView MAIN_HUD, GEM_PAYMENT_CONFIRMATION, GAME_SETTINGS, RATE, SUPPORT_DIALOG, RESOURCE_AND_XP_CHANGE,
        TOOLTIP_BUILDING, BUILDING_MENU, NEWS_WINDOW, PERSONAL_GUIDE, BUILDING_UPGRADE_NOTIFICATION, BUILDING_OVERLAY,
        BUILDING_HAND, BUILDING_BUILDER, BUILDING_UPGRADE_PROGRESS, BUILDING_UPGRADE_SPEED_UP,
        BUILDING_UPGRADE_FINISHED, BUILDING_PRODUCTION_PROGRESS, BUILDING_PRODUCTION_SPEED_UP,
        BUILDING_PRODUCTION_FINISHED, BUILDING_INFO, BIG_WORKSHOP_INFO, BUILDING_IDLE_INFO, BIG_WORKSHOP_BUY,
        TRADE_REPORT, LIGHTHOUSE_INFO, STORAGE, REMOVE_FROM_STORAGE, GIFT, PAYMENT_CONFIRMATION, PAYMENT_DISABLED,
        PUSH_ITEM, FRIENDS_LIST, FLEET_OVERVIEW, FLEET_OVERVIEW2, ERROR_SCREEN, BUILDING_UPGRADE, REFINERY,
        BOAT_IDLE_INFO, BOAT_DOCK_INFO, TOOLTIP_BOAT_CARGO, SEND_SHIP_INFO, SHIP_CONTEXT_MENU, SHIP_UPGRADE_MENU,
        MUSEUM, MUSEUM_PRODUCTION, MUSEUM_CONFIRMATION, TAVERN, SELL_CAPTAIN, UPGRADEABLE_SEND_SHIP,
        DESTINATION_UNABLE_TO_VISIT, DESTINATION_REFRESHING, HOMETOWN_MAP_INFO, CONTRACTOR_SEND_SHIP,
        CONTRACTOR_MAP_INFO, MARKETPLACE_SEND_SHIP, MARKETPLACE_MAP_INFO, MARKETPLACE_MATERIAL_INFO, OUTPOST_SEND_SHIP,
        OUTPOST_MAP_INFO, SHIPTREASURE_SEND_SHIP, SHIPTREASURE_MAP_INFO, SHIPTREASURE_CARGO, SOCIAL_CONTRACTOR_MAP_INFO,
        SOCIAL_CONTRACTOR_SEND_SHIP, CM_SOCIAL_CONTRACTOR_SEND_SHIP, UPGRADEABLE_MAP_INFO, SHIPWRECK_SEND_SHIP,
        SHIPWRECK_MAP_INFO, SHIPWRECK_CARGO, SELECT_DESTINATION_HINT, BUY_SAILORS, DEALER_SEND_SHIP, DEALER_MAP_INFO,
        GLOBAL_CONTRACTOR_MILESTONE_REWARD, GLOBAL_CONTRACTOR_SEND_SHIP, GLOBAL_CONTRACTOR_MAP_INFO, SHIPS_OFFER,
        ITEMS_OFFER, ITEMS_OFFER_MOBILE, ITEMS_OFFER_MOBILE_RENDERER, ITEMS_OFFER_OPENED, ITEMS_OFFER_SPOILER,
        ITEMS_OFFER_SPOILER_REWARD, OFFER_COUNTDOWN, LOST_TREASURE, LOST_TREASURE_OPENED, DAILY_QUESTS,
        DAILY_QUEST_REWARD, SHOP_BUILDINGS, SHOP_SHIPS, SHOP_SHIP_RENDERER, SHOP_SHIP_DETAIL,
        SHOP_SHIP_BUY_CONFIRMATION, SHOP_MY_SHIP_RENDERER, SHOP_MY_SHIP_DETAIL, SHOP_BOAT_DETAILS, LEVEL_UP,
        BUILD_AREA_INFO, BUILD_AREA_BUY, ACHIEVEMENTS_MENU, VIDEO_REWARD, PRODUCT_PURCHASE, SPECIAL_PACK,
        SPECIAL_PACK_PAYMENT_CONFIRMATION, PAYMENT_PROCESS, CONNECTION_INFO, TESTER_SETTINGS, FOG_INFO, MAP_EDITOR,
        MAP_EDITOR_LOCATION_MAP_INFO, TEXT_HINT, CONNECT_ACCOUNT, BUY_MORE_SAILORS, CAPTAIN_MIGRATION, OUT_OF_GEMS,
        CROSSROAD, CROSSROAD_CONFIRMATION, CROSSROAD_MAP_INFO, SHIP_TOKEN_UPGRADE_MENU, PURCHASE_LOADING;
    /// The id of a controller that has no window.
    static const UIView NULL_VIEW;

private:
    std::string_view _modelName;
    bool _targetRelativePercent = true;
    bool _failHitTest = false;
};

}  // namespace brinvale
