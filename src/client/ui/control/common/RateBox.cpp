/*
 * Collects a star rating and leads the player to the store, the manual or the help desk. The stars
 * decide which outcomes are reported: four or five count as having fun, three or fewer don't. Each
 * way out ends in close(), which has an outcome of its own to report, but report() lets only the
 * first one through. An action must therefore report before it closes.
 */
#include "client/ui/control/common/RateBox.h"

#include "client/command/player/AppCommands.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/settings/AppConfig.h"
#include "client/model/player/PlayerModel.h"
#include "client/service/app/MobileStoreUtil.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/control/pieces/Amounts.h"
#include "client/ui/control/pieces/WebPage.h"
#include "ui/controls/Button.h"

namespace brinvale {

void RateBox::init() {
    // The view counts its stars from 1 and the array from 0: btnStar1 goes to index 0, btnStar5 to
    // index 4.
    for (std::size_t i = 0; i < _btnStars.size(); ++i) bind("btnStar" + std::to_string(i + 1), _btnStars[i]);
    bind("btnClose", _btnClose);
    bind("btnConfirm", _btnConfirm);
    bind("btnCancel", _btnCancel);
    bind("btnManual", _btnManual);
    bind("btnContact", _btnContact);
    bind("imgPersonalGuide", _imgPersonalGuide);
}

void RateBox::start() {
    BaseViewController::start();
    mapButton(_btnClose, on<&RateBox::close>(this));
    mapButton(_btnConfirm, on<&RateBox::confirm>(this));
    mapButton(_btnCancel, on<&RateBox::cancel>(this));
    mapButton(_btnManual, on<&RateBox::openManual>(this));
    mapButton(_btnContact, on<&RateBox::contact>(this));
    for (int stars = 1; const auto& button : _btnStars)
        mapButton(button, on(this, "star", [this, chosen = stars++] { setStars(chosen); }));
    _thumbnail = Thumbnail::into(_imgPersonalGuide, Thumbnail::UI, "personal_guide1");
    setStars(_stars);
}

// The parameter counts down while the buttons are drawn: with 3, the first three get the filled
// picture and the last two the frame. The member is set first, so it keeps the 3.
void RateBox::setStars(int stars) {
    _stars = stars;
    for (const auto& button : _btnStars)
        button->setSkin(uiPicture(stars-- > 0 ? "126x116-start" : "126x116-start-frame"));
}

// With three stars or fewer this only closes, and close() reports the outcome.
void RateBox::confirm() {
    if (isHavingFun()) {
        MobileStoreUtil::openStore();
        report(RateBoxTrackingCommand::HAVING_FUN_RATED_AT_SHOP);
    }
    close();
}

// The first press in the default state offers support; a press in any other state closes.
void RateBox::cancel() { view()->isCurrentState("default") ? setState("SUPPORT") : close(); }

void RateBox::openManual() {
    openWebPage(appConfig().setting("game_page_url") +
                "public/?a=index.manual&game_lang=" + context().sessionData().localizationCode());
    report(RateBoxTrackingCommand::NOT_HAVING_FUN_MANUAL);
    close();
}

void RateBox::contact() {
    openWebPage(context().playerModel().freshdeskUrl());
    report(RateBoxTrackingCommand::NOT_HAVING_FUN_SUPPORT);
    close();
}

// The outcome given here counts only if none was reported before, as when the player just shuts
// the window.
void RateBox::close() {
    _thumbnail = nullptr;
    report(isHavingFun() ? RateBoxTrackingCommand::HAVING_FUN_REMIND_LATER
                         : RateBoxTrackingCommand::NOT_HAVING_FUN_CLOSED);
    BaseViewController::close();
}

void RateBox::report(std::string_view outcome) {
    // The flag is set in the same step as it is tested, so later calls send nothing.
    if (!std::exchange(_tracked, true)) RateBoxTrackingCommand{outcome};
}

}  // namespace brinvale
