/*
 * Carries out what the server pushes along with a reply. Each pushed element is looked up by name
 * in a table of takers, which parse it and pass it to a model, or queue a window with the
 * announcer. Figures are checked before they are used, and a bad one raises an Error that is
 * caught around that single element, so its neighbours still count. The rise in level is handled
 * ahead of the table.
 */
#include "client/model/Pushes.h"

#include <algorithm>

#include "base/Log.h"
#include "client/command/HeartbeatCommand.h"
#include "client/config/GameContext.h"
#include "client/controller/Announcer.h"
#include "client/controller/ModelsController.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/enum/SourceType.h"
#include "client/game/rules/Arrivals.h"
#include "client/model/PushItemData.h"
#include "client/model/Reply.h"
#include "client/model/achievements/AchievementsModel.h"
#include "client/model/daily_quests/DailyQuestsModel.h"
#include "client/model/global_contractor/GlobalContractorsModel.h"
#include "client/model/map/MapModel.h"
#include "client/model/outposts/OutpostsModel.h"
#include "client/model/player/PlayerModel.h"
#include "client/model/social_contract/SocialContractsModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/app/IAppService.h"
#include "client/service/screens/IWindows.h"
#include "ext/ExtAppsFlyer.h"

namespace brinvale {

namespace {

// Turns a missing figure into an Error, which takePushed catches. The message quotes at most 40
// characters, so that a long text doesn't fill the log.
template <class Figure>
Figure sensible(const std::optional<Figure>& figure, std::string_view text) {
    if (!figure) throw Error("\"" + std::string(text.substr(0, 40)) + "\" is no figure that makes sense");
    return *figure;
}

// For example "12" gives 12, while "-1" is out of range and throws.
std::int32_t pushedFigure(std::string_view text) { return sensible(reply::amountIn(text), text); }
std::int64_t pushedTime(std::string_view text) { return sensible(reply::timeIn(text), text); }

/// Whatever is wrong with one element costs only that one.
void takePushed(const XmlNode& element, const std::function<void(const XmlNode&)>& take) {
    try {
        take(element);
    } catch (const Error& error) {
        // Only Error is caught here; an exception of another type passes through and ends the
        // whole push.
        log.warn("A pushed {0} is left out: {1}", {element.name(), error.message()});
    }
}

// The figure is parsed before anything is changed, so a bad one neither raises the level nor is
// tracked.
void takeLevel(const XmlNode& pushed) {
    const std::int32_t level = pushedFigure(pushed.text());
    context().playerModel().updateToLevel(level);
    ExtAppsFlyer::getInstance().trackLevelAchieved(level);
}

// The new time is stored before the trigger is set. If the time can't be parsed, neither step
// happens.
void takeNextWreck(const XmlNode& pushed) {
    context().mapModel().setNextShipwreck(pushedTime(pushed.text()));
    context().mapModel().setTrigger();
}

void takeSocialContracts(const XmlNode& pushed) {
    context().socialContracts().addNextContractors(pushed);
    context().socialContracts().setTrigger();
}

void takeNextSocialContract(const XmlNode& pushed) {
    context().socialContracts().setNextSocialContract(pushedTime(pushed.text()));
    context().socialContracts().setTrigger();
}

// Every item gets its own takePushed, so an unknown contractor or a bad progress drops that item
// and not the whole list.
void takeGlobalProgress(const XmlNode& pushed) {
    for (const XmlNode entry : pushed.children("item"))
        takePushed(entry, [](const XmlNode& item) {
            const std::string id = reply::text(item, "def_id");
            if (!context().globalContractorsModel().getContractor(id))
                throw Error("there is no global contractor " + id);
            context().globalContractorsModel().updateMilestone(id, pushedFigure(item.textOf("progress")));
        });
}

// Checks one item completely and changes no model. Whatever is wrong throws, and takeItems then
// goes on without the item.
PushItemData pushedItem(const XmlNode& item) {
    const std::string id = reply::text(item, "id"), typeName = reply::text(item, "type");
    const auto type = ObjectType::from(typeName);
    if (!type) throw Error(typeName + " is no kind of thing");
    // Only for these three kinds is the id looked up in the definitions; items of other kinds pass
    // with the id as it was sent.
    const bool namesOne = *type == ObjectType::MATERIAL || *type == ObjectType::SHIP || *type == ObjectType::CAPTAIN;
    if (namesOne && !context().definitions().hasDefinition(*type, id))
        throw Error("there is no " + typeName + " " + id);
    return {.defId = id,
            .objectType = *type,
            .amount = pushedFigure(item.textOf("amount")),
            .titleLoc = reply::text(item, "title_loc"),
            .subtitleLoc = reply::text(item, "subtitle_loc"),
            .flavourLoc = reply::text(item, "flavour_loc"),
            .bonusAmount = pushedFigure(item.textOf("bonus_amount"))};
}

// Works in two passes: all items are parsed first, and only those that proved valid then reach the
// fleet and the window.
void takeItems(const XmlNode& pushed) {
    PushItemsData data;
    for (const XmlNode entry : pushed.children("item"))
        takePushed(entry, [&](const XmlNode& item) { data.items.push_back(pushedItem(item)); });
    // With no item, or none that was valid, no window is opened.
    if (data.items.empty()) return;
    // The window claims all else.
    VesselsModel& fleet = context().vesselsModel();
    for (const PushItemData& item : data.items) {
        if (item.objectType == ObjectType::SHIP) fleet.addShip(item.defId, SourceType::REWARD);
        if (item.objectType == ObjectType::CAPTAIN)
            fleet.addCaptain(item.defId, SourceType::REWARD, {.bonusAmount = item.bonusAmount});
    }
    // Making the command is the whole step, and its object is dropped at once. One is made for the
    // batch, however many of its items are arriving.
    if (std::ranges::any_of(data.items, isArriving, &PushItemData::objectType)) HeartbeatCommand{};
    // The callback holds its own copy of the data, so it doesn't depend on this function's locals
    // when it runs.
    context().modelsController().announcer().announce([data](IWindows& windows) {
        // A window that accepts the update takes the new items in; one is shown only when the
        // update returns false.
        if (!windows.update(UIView::PUSH_ITEM, data)) windows.show(UIView::PUSH_ITEM, WindowLayer::ALERT, data);
    });
}

void takeCaptainMigration(const XmlNode& pushed) {
    // The result is dropped on purpose: the call is there to throw on a bad figure. With an xp of
    // "-5" the migration is left out before any window is announced.
    pushedFigure(pushed.textOf("xp"));
    // Writing the element out and parsing it again gives the callback a document that doesn't hang
    // on the tree of the reply.
    const CaptainMigrationData data{XmlDocument::parse(pushed.write(), "a captain migration")};
    context().modelsController().announcer().announce(
        [data](IWindows& windows) { windows.show(UIView::CAPTAIN_MIGRATION, WindowLayer::ALERT, data); });
}

void takeTokenRequest(const XmlNode& pushed) {
    auto* const app = context().find<IAppService>();
    // The text is parsed before the service is tested, so a malformed one is warned of even
    // without an app service. A valid figure other than 1 asks for nothing.
    if (pushedFigure(pushed.text()) == 1 && app) app->requestPushNotificationToken();
}

// A plain function pointer is enough because the lambdas in the table capture nothing, and it lets
// the table be constexpr.
struct PushTaker {
    std::string_view name;
    void (*take)(const XmlNode& pushed);
};

// The search takes the first entry with a matching name, so names must be unique here. The order
// of entries has no effect on the order of handling, which follows the push.
constexpr PushTaker PUSH_TAKERS[] = {
    {TagName::NEWS_COUNT,
     [](const XmlNode& count) { context().playerModel().setNewsCount(pushedFigure(count.text())); }},
    {TagName::WRECK, [](const XmlNode& wrecks) { context().mapModel().addWrecks(wrecks, true); }},
    {TagName::NEXT_WRECK, takeNextWreck},
    {TagName::SHIPTREASURE, [](const XmlNode& chests) { context().outpostsModel().addShiptreasureRewards(chests); }},
    {TagName::SOCIAL_CONTRACT, takeSocialContracts},
    {TagName::SOCIAL_CONTRACT_REWARD, [](const XmlNode& sent) { context().socialContracts().addRewards(sent, true); }},
    {TagName::NEXT_SOCIAL_CONTRACT, takeNextSocialContract},
    {TagName::GLOBAL_CONTRACTS, takeGlobalProgress},
    {TagName::ACHIEVEMENT, [](const XmlNode& pushed) { context().achievements().updateAchievementProgress(pushed); }},
    {TagName::DAILY_QUEST, [](const XmlNode& pushed) { context().dailyQuests().updateQuestTask(pushed); }},
    {TagName::PUSH_ITEM, takeItems},
    {TagName::CAPTAIN_MIGRATION, takeCaptainMigration},
    {TagName::SHOW_RATING,
     [](const XmlNode& request) {
         context().modelsController().announcer().askForRating(pushedFigure(request.textOf("delay")));
     }},
    {TagName::GET_PUSH_NOTIFICATION_TOKEN, takeTokenRequest},
};

}  // namespace

void applyPush(const XmlNode& push) {
    // Taken first, so that the player model has been told of the new level before the other
    // elements are handled. The loop below meets this element again but finds no taker for it, so
    // it isn't applied twice.
    if (const XmlNode level = push.child(TagName::LEVEL_UP)) takePushed(level, takeLevel);
    for (const XmlNode pushed : push.children()) {
        const auto* taker = std::ranges::find(PUSH_TAKERS, pushed.name(), &PushTaker::name);
        // Names without a taker are passed over silently. The context is asked for anew with each
        // element, so the remaining ones are skipped once it is gone.
        if (taker != std::end(PUSH_TAKERS) && GameContext::exists()) takePushed(pushed, taker->take);
    }
}

}  // namespace brinvale
