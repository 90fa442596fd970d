#pragma once

#include "client/model/personal_guide/PersonalGuideModel.h"
#include "client/ui/control/guide/PersonalGuide.h"

namespace brinvale {

class BaseScreen;
class BuildingModel;
class IInteractable;
class ShipModel;
struct UIServiceEvent;

/// One task of the guide. It listens to the game from its init() on, says when its time has come, and then goes through
/// its speeches. At a speech called "trigger" it points at something instead; the player's tap lands on the guide's own
/// button in the hole, and the task passes it on to the real thing.
///
/// The overlay takes all input, so a step that finds nothing to point at or to press finishes the task. From then on
/// whatever else it asks of this class does nothing.
class PersonalTaskController : public BaseController {
public:
    explicit PersonalTaskController(Ref<PersonalTask> task) : _task(std::move(task)) {}

    /// Asked only while nothing is being built and no window lies open, but for one that the task is about. May finish
    /// a task that the player no longer needs.
    virtual bool isStartable() = 0;
    /// Whether she speaks of this window, and so may begin over it.
    virtual bool isAbout(const UIView&) const { return false; }
    /// The server hears at once that the task is done: whoever leaves in the middle doesn't meet it again.
    void start(const Ref<PersonalGuide>& uiController);
    /// Called again and again while it runs. She steps aside while another window waits for the player.
    void proceed(bool isInterrupted);

    /// The guide's button whose press would lead on now; none while there is nothing to do.
    Ref<IBaseControl> awaitedButton() const;
    bool isSpeaking() const { return isRunning() && guide().btnSpeech->visible(); }
    bool isDone() const { return _task->done; }
    const std::string& taskType() const { return _task->taskType(); }

protected:
    struct HoleSize {
        int width, height;
    };
    static constexpr HoleSize SMALL_HOLE{200, 200}, SHIP_HOLE{300, 300};

    // What a kind of task fills in.

    /// The first speech is there.
    virtual void begin() { guide().showOverlay(); }
    /// The trigger with the number triggerIdx() has been reached.
    virtual void executeTrigger() { finish(); }
    virtual void executeActionTriggered() {}
    virtual void setSpeech();
    /// While it runs. The window has started and has its data by then.
    virtual void onWindowShown(const UIView&) {}
    virtual void onWindowHidden(const UIView&) {}
    /// Nothing is to be pressed, but something is on its way.
    virtual bool isWaiting() const { return false; }

    // Where it stands.

    bool isRunning() const { return _uiController && !isDisposed(); }
    /// From the start on.
    PersonalGuide& guide() const { return *_uiController; }
    std::size_t speechIdx() const { return _speechIdx; }
    /// How many triggers it has reached.
    int triggerIdx() const { return _triggerIdx; }
    /// For the "%s" of its speeches.
    void setReplace(std::vector<Value> values) { _replace = std::move(values); }
    /// On to the next speech or trigger; past the last, the task is finished. Not while the camera moves.
    void onBtnSpeech();
    void finish();
    /// In a later turn, unless the task has ended by then.
    void soon(const std::function<void()>& step);

    // When it may start.

    /// The city is on screen with its camera at rest, and neither her last words nor a tooltip are left.
    static bool isCityIdle();
    /// The map is on screen, with a ship that is to sail.
    static bool isChoosingDestination();
    static bool isShown(const UIView& window);
    /// The player has this level with that share of its experience, or a higher one.
    static bool hasReached(int level, double share);

    // Pointing.

    /// Glides there, unless it is near, and keeps the camera from the player until the task ends.
    void tweenCameraToPosition(BaseScreen& screen, double posX, double posY, const std::function<void()>& then = {});
    void pointAt(const Object* target, HoleSize size);
    /// The camera first.
    void leadTo(BaseScreen& screen, const Point& iso, const Object& target, HoleSize size);
    void leadTo(const BuildingModel& building, HoleSize size);
    /// To a window that hangs over the city. False when there is none.
    bool leadToSign(const UIView& sign);
    /// To the ship's berth.
    void moveToShip(const ShipModel* ship);
    /// A round hole on a button.
    void pointAtButton(const Ref<IBaseControl>& button, HoleSize size = SMALL_HOLE, double fade = 0);
    void pointAtHud(std::string_view id);
    /// A hole of the button's own shape.
    void frameButton(const Ref<IBaseControl>& button, double fade = PersonalGuide::FADE_IN_SECONDS);
    /// Shows a window or a group in the light, with nothing to press; all is dark when it has gone.
    void lightUp(const Object* target);

    // Acting for the player.

    /// Of the oldest open window of that kind; none when there is none.
    static Ref<IBaseControl> controlOf(const UIView& window, std::string_view id);
    /// Only what the player could press, too. False when the task is finished instead.
    bool press(const Ref<IBaseControl>& button);
    static void tapInCity(IInteractable& thing);

    void onDispose() override;

private:
    void onBtnAction();
    /// Finishes a task that has left the player with nothing to press.
    void avoidDeadEnd();
    void sentTask();
    void onShowView(const UIServiceEvent& event);
    bool finishesWithout(const Ref<IBaseControl>& button);

    const Ref<PersonalTask> _task;
    Ref<PersonalGuide> _uiController;
    std::size_t _speechIdx = 0;
    int _triggerIdx = 0;
    std::vector<Value> _replace;
    bool _taskSent = false;
    int _pollsInDeadEnd = 0;
};

}  // namespace brinvale
