/*
 * Checks toggle buttons alone and in a group that keeps one of them selected. The group listens to
 * its members: a selected button makes it release the former one, and a button that is switched
 * off is switched on again. The tests record events as text, so the order in which buttons and
 * group speak is part of what they check.
 */
#include "ui/controls/ToggleButton.h"
#include "ui/controls/ToggleGroup.h"
#include "ui/views/Views.h"

using namespace brinvale;

namespace {

/// Three buttons in a group, and what they and the group tell.
struct Tabs {
    // Each button joins the group before the test listens to it, so the group reacts first and its
    // events come before the button's own word.
    Tabs() {
        for (int i = 0; i < 3; ++i) {
            buttons.push_back(make<ToggleButton>(*screen.factory));
            screen.put(buttons[i], {100.0 * i, 0, 100, 50});
            screen.show(buttons[i]);
            group->addToggle(buttons[i]);
            buttons[i]->onSelected().add(
                unowned([this, i](bool selected) { heard += std::to_string(i) + (selected ? "+ " : "- "); }));
        }
        group->onSelectedChanged().add(
            unowned([this](const Ref<ICanBeSelected>& control) { heard += control ? "some " : "none "; }));
        group->onSelectedIndexChanged().add(unowned([this](int index) { heard += "=" + std::to_string(index) + " "; }));
    }
    std::string click(int i) {
        heard.clear();
        screen.click(100.0 * i + 10, 10);
        return heard;
    }
    std::string select(int i) {
        heard.clear();
        group->setIndex(i);
        return heard;
    }

    // Declared first and so destroyed last, after the buttons and the group whose listeners write
    // to it.
    std::string heard;
    headless::Screen screen;
    std::vector<Ref<ToggleButton>> buttons;
    const Ref<ToggleGroup> group = make<ToggleGroup>();
};

}  // namespace

TEST(ToggleButton, ShowsWhetherItIsSelected) {
    headless::Views views;
    const auto view = views.view(
        "View\n"
        "  ToggleButton\n"
        "   id it\n"
        "   selected true\n"
        "   text off\n"
        "   text.selected on\n");
    const auto button = headless::component<ToggleButton>(view, "it");
    EXPECT_EQ(button->text(), "on");
    button->interaction().fakeTriggered();
    // Without a group a second trigger may switch the button off.
    EXPECT_FALSE(button->selected());
    EXPECT_EQ(button->text(), "off");
}

TEST(ToggleGroup, KeepsOneSelected) {
    Tabs tabs;
    EXPECT_EQ(tabs.group->index(), -1);
    EXPECT_EQ(tabs.click(0), "some =0 0+ ");
    EXPECT_EQ(tabs.click(2), "0- some =2 2+ ");
    // The click switches the button off, and the group switches it on again from within that
    // event. The inner 2+ is therefore heard before the outer 2-, and the button ends up selected.
    EXPECT_EQ(tabs.click(2), "2+ 2- ");
    EXPECT_TRUE(tabs.buttons[2]->selected());
    // Indexes outside the group are ignored and send no events.
    EXPECT_EQ(tabs.select(3), "");
    EXPECT_EQ(tabs.select(-2), "");
    // Set through the group, the new button speaks before the old one is released.
    EXPECT_EQ(tabs.select(1), "1+ 2- some =1 ");
    tabs.group->setSelectedControl(make<ToggleButton>(*tabs.screen.factory));
    // A control that is no member has no index, yet it still releases the member selected before.
    EXPECT_EQ(tabs.group->index(), -1);
    EXPECT_FALSE(tabs.buttons[1]->selected());
}

TEST(ToggleGroup, AMemberCountsOnce) {
    Tabs tabs;
    tabs.group->addToggle(tabs.buttons[1]);
    // A second subscription would repeat words here.
    EXPECT_EQ(tabs.click(1), "some =1 1+ ");
    EXPECT_EQ(tabs.click(0), "1- some =0 0+ ");
}

TEST(ToggleGroup, LetsItsMembersGo) {
    Tabs tabs;
    tabs.click(1);
    tabs.heard.clear();
    tabs.group->clearToggles();
    EXPECT_EQ(tabs.heard, "1- none =-1 ");
    // Now both buttons can be selected together, and the group stays silent.
    EXPECT_EQ(tabs.click(1), "1+ ");
    EXPECT_EQ(tabs.click(0), "0+ ");

    tabs.group->addToggle(tabs.buttons[0]);
    tabs.group->setIndex(0);
    tabs.heard.clear();
    tabs.group->dispose();
    // Disposing releases the selected member but sends none of the group's own events; button 1,
    // no longer a member, is untouched.
    EXPECT_EQ(tabs.heard, "0- ");
}
