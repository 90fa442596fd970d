/*
 * Takes the place of the windows and the city in tests and turns the calls that matter into one
 * text, each note ended by a semicolon. Opening a window notes its model name and layer, then runs
 * the claim commands for the data it was given, so rewards get to the player without a real
 * window. takeNotes() empties the text, so a check sees only what came since the last one.
 */
#pragma once

#include <string>

#include "base/Numbers.h"
#include "client/command/player/PlayerCommands.h"
#include "client/model/PushItemData.h"
#include "client/model/shop/ShopDTOs.h"
#include "client/service/screens/ICityView.h"
#include "client/service/screens/IWindows.h"

namespace brinvale {

/// The windows and the city, which write down what they are asked. Like the real windows they claim the levels and the
/// pushed items that they are given.
class NotingScreens : public Object, public IWindows, public ICityView {
public:
    std::string takeNotes() { return std::exchange(_notes, ""); }

    int windowsOpen = 0;
    bool isInTheCity = true;
    bool holdsBack = false;  ///< the windows that wait for others to close

    void hideAll(const UIView&) override {}
    bool isAnyShown(const UIView&) const override { return false; }
    int countShownViews(int, int) const override { return windowsOpen; }
    bool hitTest(double, double) const override { return false; }

    void start() override { isInTheCity = true; }
    void stop() override { isInTheCity = false; }
    bool isRendered() const override { return isInTheCity; }
    bool isBuilding() const override { return false; }
    void handleUp(IInteractable& thing) override { note("tap " + std::string(thing.objectType().toString())); }
    void tweenCameraToPosition(double x, double y, double) override { note("camera " + toText(x) + " " + toText(y)); }
    void updateThemes() override { note("themes"); }
    void showResourceAndXpChange(IInteractable&, const BaseChangeData& change) override {
        // The type and the id stand without a blank between them, as in "5 material1".
        const auto textOf = [](const OneResourceChangeData& one) {
            return toText(one.amount) + " " + std::string(one.objectType.toString()) + one.defId;
        };
        // The change holds one of several kinds, and one that is neither of these two leaves no
        // note.
        if (const auto* one = std::get_if<OneResourceChangeData>(&change)) note(textOf(*one));
        if (const auto* two = std::get_if<TwoResourcesChangeData>(&change))
            note(textOf(two->first) + " " + textOf(two->second));
    }

private:
    void note(const std::string& text) { _notes += text + "; "; }

    void open(const UIView& id, int layer, const Value& data) override {
        note(std::string(id.modelName()) + " " + toText(layer));
        if (const auto* levelup = unboxed<LevelupDTO>(data)) ClaimLevelupCommand{*levelup};
        if (const auto* pushed = unboxed<PushItemsData>(data))
            for (const PushItemData& item : pushed->items) PushItemClaimCommand{item};
    }
    void openLazily(const UIView& id, int layer, const Value& data) override {
        // A window that is held back is dropped and not queued: it isn't noted, nothing in it is
        // claimed, and clearing the flag later doesn't bring it back.
        if (!holdsBack) open(id, layer, data);
    }
    bool passData(const UIView&, const Value&) override { return false; }

    std::string _notes;
};

}  // namespace brinvale
