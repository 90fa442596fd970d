/*
 * Leads from the HUD to the settings and the news, and mirrors two states: the unread count, which
 * is told by an event, and the number of waiting server tasks, which is polled on the synchronized
 * clock. The polling runs from start() to stop() and just for testers whose view has the save
 * button.
 */
#include "client/ui/control/hud/SettingsHUDControl.h"

#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/app/IAppService.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/UIService.h"
#include "ui/controls/Button.h"

namespace brinvale {

void SettingsHUDControl::init() {
    bind("btnSettings", _btnSettings);
    bind("btnNews", _btnNews);
    bind("newsCounter", _newsCounter);
    bindOptional("btnSave", _btnSave);
}

void SettingsHUDControl::start() {
    BaseViewController::start();
    mapButton(_btnSettings, on<&SettingsHUDControl::openSettings>(this));
    mapButton(_btnNews, on<&SettingsHUDControl::openNews>(this));
    // The counter is a button of its own, so it needs the same action as the news button.
    mapButton(_newsCounter, on<&SettingsHUDControl::openNews>(this));
    mapListener(context().playerModel(), PlayerModelEvent::NEWS_COUNT_CHANGED,
                on<&SettingsHUDControl::refreshNews>(this));
    refreshNews();
    // Both conditions guard refreshSave(), which uses _btnSave without a check.
    if (_btnSave && context().sessionData().isTester())
        context().synchronizedTime().addTrigger(on<&SettingsHUDControl::refreshSave>(this), 0.4, true);
}

void SettingsHUDControl::stop() {
    // The same method and object name the trigger again, so no handle is kept from start(). It
    // goes before the base class stops.
    context().synchronizedTime().removeTrigger(on<&SettingsHUDControl::refreshSave>(this));
    BaseViewController::stop();
}

void SettingsHUDControl::openSettings() {
    playFx(FxKey::UI_OPEN);
    context().ui().show(UIView::GAME_SETTINGS, WindowLayer::WINDOW);
}

void SettingsHUDControl::openNews() {
    playFx(FxKey::UI_OPEN);
    context().appService().openNews();
}

void SettingsHUDControl::refreshNews() {
    const int unread = context().playerModel().newsCount();
    // With nothing unread the counter is hidden; its text becomes "0" all the same, so no old
    // number is left in it.
    _newsCounter->setVisible(unread > 0);
    _newsCounter->setText(std::to_string(unread));
}

void SettingsHUDControl::refreshSave() {
    _btnSave->setEnabled(context().communicationStack().tasksWaitingCount() == 0);
}

}  // namespace brinvale
