#pragma once

#include <optional>
#include <vector>

#include "client/ui/BaseViewController.h"
#include "engine/Geometry.h"

namespace brinvale {

class NestedView;
class Thumbnail;
class Tween;
struct KeyEvent;
struct PersonalTaskSpeechDefinition;

/// What the player sees of the guide: a dark overlay that takes all input, one hole in it with a tapping hand, and the
/// guide with her speech. The hole follows its target. The running task says what to show, and listens to the buttons.
class PersonalGuide : public BaseViewController {
public:
    static constexpr double OVERLAY_ALPHA = 0.7, TALKING_ALPHA = 0.25;
    static constexpr double FADE_IN_SECONDS = 0.7;

    void init() override;
    void start() override;
    void stop() override;

    void setSpeech(const PersonalTaskSpeechDefinition& speech, const std::vector<Value>& replace);
    /// The bubble with its button.
    void setSpeechVisible(bool visible);
    void setGuideVisible(bool visible) { setState(visible ? "GUIDE_VISIBLE" : "GUIDE_HIDDEN"); }

    /// A light veil without a target; holeAround() tells which there are. One that goes keeps its last hole.
    void showOverlay(int width = 0, int height = 0, const Object* target = nullptr, double duration = FADE_IN_SECONDS,
                     bool setActionButton = true);
    /// A frame in place of the oval, until the next overlay or move of a camera.
    void showScale9Center() { setFramed(true); }
    /// Leaves this hole without the hand.
    void hideHand();
    /// Gone for a while, with all that she shows.
    void setAside(bool aside) { _grpRoot->setVisible(!aside); }
    /// Without it the player may use what lies beneath.
    void setOverlayVisible(bool visible);
    void fadeOutAndClose(bool closeOnComplete);

    bool isOverlayVisible() const { return _grpOverlay->visible(); }
    /// What the player is to press: the speech's, or that of a hole on the stage. None when there is neither.
    Ref<IBaseControl> offeredButton() const;

    Component<IHaveInteraction> btnSpeech, btnAction;
    Component<NestedView> nvSpeech;

private:
    Rect stageBox() const;
    void followTarget();
    void placeOverlay();
    void setFramed(bool isFramed);
    void onResize();
    void onKeyUp(KeyEvent& key);
    void showPicture(std::string_view textureName);
    void fade(IBaseControl& control, double alpha, double seconds);
    void onFaded();
    void pulse();

    Component<Group> _grpRoot;
    Component<IBaseControl> _grpOverlay, _imgLeft, _imgRight, _imgTop, _imgBottom, _imgCenter, _imgCenter9;
    Component<IBaseControl> _grpTween, _imgHand, _imgHandPress, _imgCircle, _grpSpeech;
    Component<IHaveText> _lblSpeech;
    Component<Image> _imgPersonalGuide;

    Weak<const Object> _target;
    int _askedWidth = 0, _askedHeight = 0;
    std::optional<Rect> _hole;
    bool _setsActionButton = true;
    bool _showsHand = true;
    bool _isFadingOut = false, _closesOnComplete = false;
    Ref<Tween> _fade, _tap, _ripple;
    Ref<Thumbnail> _picture;
};

}  // namespace brinvale
