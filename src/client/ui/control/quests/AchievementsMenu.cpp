/*
 * Runs the achievements window with its three tabs over two list controls. buildLists() sorts the
 * achievements into three providers, and showTab() hands the provider of the chosen tab to its
 * list. Model changes come back through buildLists(), while notification changes only refresh the
 * badges. The chosen tab is kept in the achievements model, so it outlives the window.
 */
#include "client/ui/control/quests/AchievementsMenu.h"

#include <algorithm>
#include <cmath>

#include "client/config/GameContext.h"
#include "client/model/achievements/AchievementsModel.h"
#include "client/model/events/EventsModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/UIService.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/behaviour/PageButtons.h"
#include "client/ui/control/behaviour/ScrollerPositionMap.h"
#include "client/ui/control/pieces/Motions.h"
#include "client/ui/control/quests/AchievementRows.h"
#include "client/ui/control/quests/AchievementRules.h"
#include "ui/controls/ToggleGroup.h"
#include "ui/lists/ListControl.h"

namespace brinvale {

void AchievementsMenu::init() {
    bind("lstAchievements", _lstAchievements);
    bind("lstAchievementsSummary", _lstAchievementsSummary);
    bind("btnAchievements", _btnAchievements);
    bind("btnEvent", _btnEvent);
    bind("btnSummary", _btnSummary);
    bind("grpRoot", _grpRoot);
    bind("grpAchievements", _grpAchievements);
    bind("grpEvent", _grpEvent);
    bind("grpSummary", _grpSummary);
    bind("grpInfoAchievements", _grpInfoAchievements);
    bind("lblInfoAchievements", _lblInfoAchievements);
    bind("grpInfoEvent", _grpInfoEvent);
    bind("lblInfoEvent", _lblInfoEvent);
    bind("grpFestival", _grpFestival);
    addTrait(KeyboardTrait::closing()->prevNextButtons());
    _pageButtons = addTrait(make<PageButtons>());
}

void AchievementsMenu::start() {
    BaseViewController::start();
    playFx(FxKey::UI_OPEN);
    _regular = make<ListProvider>(), _event = make<ListProvider>(), _summary = make<ListProvider>();
    _lstAchievements->setControlClass(rowOf<AchievementRenderer>);
    _lstAchievementsSummary->setControlClass(rowOf<AchievementSummary>);
    addTrait(make<ScrollerPositionMap>(_lstAchievements));

    _tabs = make<ToggleGroup>();
    // The order must match the Tab enum, since the index of the group is compared with REGULAR,
    // EVENT and SUMMARY.
    for (const auto& tab : {_btnAchievements.ref(), _btnEvent.ref(), _btnSummary.ref()}) _tabs->addToggle(tab);
    _tabs->setIndex(context().achievements().lastSelectedCategory);

    for (const auto event : {AchievementsModelEvent::ACHIEVEMENT_ADDED, AchievementsModelEvent::ACHIEVEMENT_CONFIRMED})
        mapListener(context().achievements(), event, on<&AchievementsMenu::buildLists>(this));
    for (const auto event : {EventsModelEvent::EVENTS_ACTIVATED, EventsModelEvent::EVENTS_DEACTIVATED})
        mapListener(context().eventsModel(), event, on<&AchievementsMenu::onEventsChanged>(this));
    mapListener(context().notificationModel(), NotificationModelEvent::UPDATE,
                on<&AchievementsMenu::updateBadges>(this));
    // Needs the providers and the tab group from above, and fills the window for the first time.
    buildLists();
    // Connected last, so that neither restoring the tab nor the fallback in the first buildLists()
    // reaches onTabChosen(), which would play the click and overwrite the remembered tab.
    mapSignal(_tabs->onSelectedIndexChanged(), on<&AchievementsMenu::onTabChosen>(this));
}

void AchievementsMenu::close() {
    BaseViewController::close();
    hideGains();
}

void AchievementsMenu::buildLists() {
    const AchievementLists lists =
        listAchievements(context().achievements().getAchievements(), context().eventsModel().getActiveEventsDefId());
    _regular->setData({lists.regular.begin(), lists.regular.end()});
    _event->setData({lists.event.begin(), lists.event.end()});
    Value::List ranks;
    for (const SummaryData& rank : lists.summary) ranks.push_back(boxed(rank));
    _summary->setData(std::move(ranks));

    // The steps from here depend on each other: shareHeader() reads whether the event button is
    // visible, showTab() reads the index that may just have been corrected, and updateBadges()
    // reads the new event list.
    _btnEvent->setVisible(!lists.event.empty());
    // Without this the window would stay on a tab whose button has just been hidden.
    if (lists.event.empty() && _tabs->index() == EVENT) _tabs->setIndex(REGULAR);
    shareHeader();
    showTab();
    updateBadges();
}

// Rebuilds only if some achievement belongs to one of the changed events, and returns at the first
// match, so one change causes at most one rebuild.
void AchievementsMenu::onEventsChanged(const EventsModelEvent& changed) {
    for (const auto& achievement : context().achievements().getAchievements(false))
        if (std::ranges::count(changed.events, achievement->definition().eventId(), &EventModel::defId) > 0)
            return buildLists();
}

void AchievementsMenu::onTabChosen(int tab) {
    playFx(FxKey::UI_CLICKED);
    context().achievements().lastSelectedCategory = tab;
    showTab();
}

// Applies the current index without changing it, so it serves both a tap and a rebuild. The
// regular and event tabs share one list control and differ only in the provider.
void AchievementsMenu::showTab() {
    const int tab = _tabs->index();
    setState(tab == SUMMARY ? "SUMMARY" : "default");
    if (tab == SUMMARY)
        _lstAchievementsSummary->setDataProvider(_summary);
    else
        _lstAchievements->setDataProvider(tab == EVENT ? _event : _regular);
    // Shown only while the event tab holds exactly one achievement.
    _grpFestival->setVisible(tab == EVENT && _event->length() == 1);
    // The page buttons get no list to follow on the summary tab.
    _pageButtons->follow(tab == SUMMARY ? nullptr : _lstAchievements.ref());
}

// Counts the event badges one by one from the event list and gives the regular tab the remainder.
// With 5 notifications, 2 of them in the event list, the tabs show 3 and 2. A notification for an
// event that is over therefore counts for the regular tab.
void AchievementsMenu::updateBadges() {
    const NotificationModel& badges = context().notificationModel();
    int ofEvents = 0;
    for (int i = 0; i < _event->length(); ++i)
        ofEvents += badges.hasNotification(*_event->getItemAt(i).asObject<AchievementModel>());
    const int all = badges.countNotifications(NotificationType::INFO, ObjectType::ACHIEVEMENT);

    _grpInfoAchievements->setVisible(all > ofEvents);
    _grpInfoEvent->setVisible(ofEvents > 0);
    fillText(_lblInfoAchievements, {all - ofEvents});
    fillText(_lblInfoEvent, {ofEvents});
}

// Splits the root's width evenly and rounds down to whole units. A width of 1000 gives three
// headers 333 each, at 0, 333 and 666; without the event button the first two get 500 each.
void AchievementsMenu::shareHeader() {
    const double width = std::floor(_grpRoot->width() / (_btnEvent->visible() ? 3 : 2));
    for (double x = 0; const auto& header : {_grpSummary.ref(), _grpAchievements.ref(), _grpEvent.ref()}) {
        // std::exchange returns the old x for this header and leaves x at the start of the next.
        header->setX(std::exchange(x, x + width));
        header->setWidth(width);
    }
}

}  // namespace brinvale
