/*
 * Closes or pages a window, by key or by button. A started trait joins a list shared across the
 * process, and it acts on keys while it is the last in that list. Key down passes a fake press to
 * the matching buttons; key up releases them and then acts, closing the window directly or
 * triggering the paging button, whose handler turns the scroller's page. Calls that add buttons or
 * paging belong before start(), which reads those settings once to map the handlers.
 */
#include "client/ui/control/behaviour/KeyboardTrait.h"

#include "base/Log.h"
#include "base/ProcessState.h"
#include "client/config/GameContext.h"
#include "client/game/settings/AppConfig.h"
#include "client/outer_ui/OuterUIScreen.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/UIService.h"
#include "client/ui/control/behaviour/PageButtons.h"
#include "engine/display/Stage.h"
#include "ui/base/UIHitZone.h"
#include "ui/lists/Scroller.h"

namespace brinvale {

namespace {

/// Those that are started, in that order; the last has the keyboard.
struct KeyboardHolders {
    // Not owned: start() adds a trait and stop() takes it out, so a started trait must be stopped
    // before it is destroyed.
    std::vector<const KeyboardTrait*> latest;

    static KeyboardHolders& instance() { return ProcessState::of<KeyboardHolders>(); }
    std::string_view name() const { return latest.empty() ? "null" : latest.back()->id().modelName(); }
};

bool isCloseKey(int code) {
    if (appConfig().CANVAS || appConfig().DESKTOP) return code == keys::BACKSPACE || code == keys::ESCAPE;
    return code == keys::BACK;
}

bool isPagingKey(int code) { return code == keys::LEFT || code == keys::RIGHT; }

}  // namespace

Ref<KeyboardTrait> KeyboardTrait::closing(const std::vector<std::string>& buttonIds) {
    return make<KeyboardTrait>()->closeButton(buttonIds);
}

Ref<KeyboardTrait> KeyboardTrait::prevNext() { return make<KeyboardTrait>()->prevNextButtons(); }

Ref<KeyboardTrait> KeyboardTrait::closeButton(const std::vector<std::string>& buttonIds) {
    _manageClose = true;
    _closeButtonIDs.insert(_closeButtonIDs.end(), buttonIds.begin(), buttonIds.end());
    return refOf(this);
}

Ref<KeyboardTrait> KeyboardTrait::prevNextButtons() {
    _manageHorizontal = true;
    return refOf(this);
}

Ref<KeyboardTrait> KeyboardTrait::setCloseMethod(Callback<> method) {
    _closeMethod = std::move(method);
    return refOf(this);
}

void KeyboardTrait::start() {
    BaseViewController::start();
    if (_manageClose)
        for (const auto& id : _closeButtonIDs) mapButton(find<IHaveInteraction>(id), on<&KeyboardTrait::onClose>(this));
    if (_manageHorizontal) {
        mapButton(find<IHaveInteraction>("btnPrev"), on(this, "back", [this] { onPage(-1); }));
        mapButton(find<IHaveInteraction>("btnNext"), on(this, "forward", [this] { onPage(1); }));
    }
    mapSignal(context().nativeStage().onKeyDown, on<&KeyboardTrait::onKeyDown>(this));
    mapSignal(context().nativeStage().onKeyUp, on<&KeyboardTrait::onKeyUp>(this));
    KeyboardHolders::instance().latest.push_back(this);
    log.debug("Target: {0}", {id().modelName()});
}

// The name is read before the erase, since afterwards the list already ends with the next holder.
// Stopping a window further down leaves the last one in place, and nothing is logged.
void KeyboardTrait::stop() {
    auto& holders = KeyboardHolders::instance();
    const std::string_view before = holders.name();
    std::erase(holders.latest, this);
    if (holders.name() != before) log.debug("Target changed: {0} -> {1}", {before, holders.name()});
    BaseViewController::stop();
}

bool KeyboardTrait::takes(KeyEvent& key) const {
    // Another window may have closed on this very key, and so have passed the keyboard on.
    if (key.isDefaultPrevented || !started() || KeyboardHolders::instance().latest.back() != this) return false;
    // What can't be pressed can't be closed by a key, either.
    if (!OuterUIScreen::shown().empty() || context().ui().isCovered(id())) return false;
    // Writing is checked before the key is claimed, so that Backspace in a text field still
    // deletes a character and does not close the window.
    if (!(isCloseKey(key.code) || isPagingKey(key.code)) || context().nativeStage().isWriting()) return false;
    // The key is claimed even if this window does not manage its kind: with closing alone set up,
    // an arrow key is used up here and the result is false.
    key.preventDefault();
    return isCloseKey(key.code) ? _manageClose : _manageHorizontal;
}

std::vector<Ref<UIControl>> KeyboardTrait::buttonsOf(int code) const {
    const std::vector<std::string> pagingId{code == keys::LEFT ? "btnPrev" : "btnNext"};
    std::vector<Ref<UIControl>> buttons;
    for (const auto& id : isCloseKey(code) ? _closeButtonIDs : pagingId)
        if (auto button = find<UIControl>(id)) buttons.push_back(std::move(button));
    return buttons;
}

void KeyboardTrait::onKeyDown(KeyEvent& key) {
    if (!takes(key)) return;
    for (const auto& button : buttonsOf(key.code)) button->interaction().fakeDown();
}

// Closing calls onClose() once. Triggering the buttons instead would run it once per close button
// found, as start() maps them all to it. Paging does go through the button, whose handler knows
// the step.
void KeyboardTrait::onKeyUp(KeyEvent& key) {
    if (!takes(key)) return;
    const auto buttons = buttonsOf(key.code);
    for (const auto& button : buttons) button->interaction().fakeUp();
    if (isCloseKey(key.code)) return onClose();
    for (const auto& button : buttons) button->interaction().fakeTriggered();
}

void KeyboardTrait::onClose() {
    log.debug("Close triggered: {0}", {id().modelName()});
    if (_closeMethod) return _closeMethod();
    if (fxSound) playFx(closeSound);
    context().ui().hide(id());
}

// The first match in the map's order wins. A list whose items all fit has a maximum of 0 and is
// passed over, so a longer list beside it can still be paged.
Ref<Scroller> KeyboardTrait::scroller() const {
    for (const auto& [id, component] : *view()->componentsMap()) {
        const auto found = component.asObject<Scroller>();
        if (found && found->visible() && found->enabled() && found->maxScrollPosition() > 0) return found;
    }
    return nullptr;
}

// turnPage() is false when nothing lies on that side, so a press at the end of the list makes no
// sound.
void KeyboardTrait::onPage(int step) {
    const auto target = scroller();
    if (target && turnPage(*target, step) && fxSound) playFx(FxKey::UI_CLICKED);
}

}  // namespace brinvale
