#pragma once

#include <vector>

#include "client/ui/BaseViewController.h"

// Traits by which a window gives way to others.

namespace brinvale {

class BuildingModel;
struct UIServiceEvent;

/// Closes its window when the player goes from the city to the map, or back.
class HideOnScreenSwitch : public BaseViewController {
public:
    void start() override;
};

/// Closes its window at a tap beside it, unless another lies above.
class HideOnTapBeside : public BaseViewController {
public:
    void start() override;

private:
    void onPress(double x, double y);
    void onRelease(double x, double y);
    bool isBeside(double x, double y) const;

    bool _isPressed = false;  // beside it; the press that opened the window was no such one
};

/// Lets what hangs over the world fade as it slides under a bar or a knob of the HUD, where nobody could press it: the
/// window, or a part of it that goes alone.
class FadeBelowHud : public BaseViewController {
public:
    explicit FadeBelowHud(std::string part = {}) : _partId(std::move(part)) {}
    void init() override;
    void start() override;
    void stop() override;

private:
    void fade();

    std::string _partId;
    Component<IBaseControl> _part;
    Component<IBaseControl> _frame;  // where its window is seen, if the root is larger
};

/// The base of traits that react to other windows coming and going.
class WindowWatcher : public BaseViewController {
public:
    void start() override;

protected:
    virtual void onShown(const UIServiceEvent& event) = 0;
    virtual void onHidden(const UIServiceEvent& event) = 0;
};

/// Makes its window, or only some of its controls, invisible while the building menu is open.
class InvisibleOnBuilder : public WindowWatcher {
public:
    explicit InvisibleOnBuilder(std::vector<Ref<IBaseControl>> componentsToHide = {})
        : _componentsToHide(std::move(componentsToHide)) {}

    void start() override;
    bool builderStarted() const { return _builderStarted; }

    Callback<> callback;  ///< after each change

protected:
    virtual void setBuilderStarted(bool started);

private:
    void onShown(const UIServiceEvent& event) override;
    void onHidden(const UIServiceEvent& event) override;

    std::vector<Ref<IBaseControl>> _componentsToHide;
    bool _builderStarted = false;
};

/// Closes its window when the building menu opens.
class HideOnBuilder : public InvisibleOnBuilder {
protected:
    void setBuilderStarted(bool started) override;
};

/// For the progress bubble of a building.
class InvisibleOnBuilderAndSpeedup : public InvisibleOnBuilder {
public:
    using InvisibleOnBuilder::InvisibleOnBuilder;

    Weak<BuildingModel> building;
};

/// Makes its window invisible when a window of one of these kinds opens, and visible when one closes.
class ToggleVisibilityOnUI : public WindowWatcher {
public:
    explicit ToggleVisibilityOnUI(std::vector<UIView> kinds) : _kinds(std::move(kinds)) {}

private:
    void onShown(const UIServiceEvent& event) override { toggle(event, false); }
    void onHidden(const UIServiceEvent& event) override { toggle(event, true); }
    void toggle(const UIServiceEvent& event, bool visible);

    std::vector<UIView> _kinds;
};

/// Closes its window when another opens on WindowLayer::WINDOW or above; or keeps it invisible until that one closes.
class HideOnWindowOpened : public WindowWatcher {
public:
    explicit HideOnWindowOpened(bool invisibleInstead = false) : _invisibleInstead(invisibleInstead) {}

private:
    void onShown(const UIServiceEvent& event) override;
    void onHidden(const UIServiceEvent& event) override;

    bool _invisibleInstead;
    const UIView* _covering = nullptr;
};

}  // namespace brinvale
