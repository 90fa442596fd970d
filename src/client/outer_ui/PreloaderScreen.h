#pragma once

#include "client/outer_ui/IShowSequence.h"
#include "client/outer_ui/OuterUIScreen.h"

namespace brinvale {

class Group;
class IBaseControl;
class IHaveText;
class ProgressBar;

/// The splash with the bar that shows how far the start-up has come. There is one at a time.
class PreloaderScreen : public OuterUIScreen, public IShowSequence {
public:
    /// Makes it when there is none.
    static void show();
    static Ref<PreloaderScreen> instance();
    static void close();

    PreloaderScreen();

    /// Shows who has logged in.
    void setPid();
    /// The bar has nothing to say while the player is asked something.
    void setProgressVisible(bool visible);

    void maxValue(int value) override;
    void setValue(int value) override;
    void late() override;
    void stop() override {}

protected:
    void start() override;
    void resize() override;

private:
    void offerStore(const Ref<IHaveInteraction>& button, const char* setting);
    void moveLittleShip();

    struct {
        double splashWidth = 0, splashHeight = 0, barY = 0, shipAboveBar = 0;
    } _design;  // as the view has them
    Component<Group> _grpSplashScreen;
    Component<ProgressBar> _pbProgress;
    Component<IBaseControl> _littleShip, _imgTop, _imgBottom, _imgLeft, _imgRight, _lblTester;
    Component<IHaveText> _lblVersion, _lblUid;
    Component<IHaveInteraction> _btnGoogle, _btnApple, _btnAmazon;
};

}  // namespace brinvale
