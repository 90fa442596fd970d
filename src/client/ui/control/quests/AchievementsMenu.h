#pragma once

#include "client/ui/BaseViewController.h"

namespace brinvale {

class ListControl;
class ListProvider;
class PageButtons;
class ToggleGroup;
struct EventsModelEvent;

/// The player's achievements, those of running events, and the ranks that they add up to. It opens on the tab that was
/// chosen last.
class AchievementsMenu : public BaseViewController {
public:
    enum Tab { REGULAR, EVENT, SUMMARY };

    void init() override;
    void start() override;
    void close() override;

private:
    void buildLists();
    void onEventsChanged(const EventsModelEvent& event);
    void onTabChosen(int tab);
    void showTab();
    void updateBadges();
    void shareHeader();

    Ref<ListProvider> _regular, _event, _summary;
    Ref<ToggleGroup> _tabs;

    Component<ListControl> _lstAchievements, _lstAchievementsSummary;
    Component<ICanBeSelected> _btnAchievements, _btnEvent, _btnSummary;
    Component<IBaseControl> _grpRoot, _grpAchievements, _grpEvent, _grpSummary;
    Component<IBaseControl> _grpInfoAchievements, _grpInfoEvent, _grpFestival;
    Component<IHaveText> _lblInfoAchievements, _lblInfoEvent;
    Ref<PageButtons> _pageButtons;
};

}  // namespace brinvale
