#pragma once

#include <limits>
#include <utility>

#include "base/Value.h"
#include "client/service/screens/UIView.h"

namespace brinvale {

/// Where windows lie; a higher number covers a lower one. Below MAIN_HUD they follow a thing of the city or the map.
/// Above LAST_WORLD_LAYER they are modal, but for the guide and the tooltips.
namespace WindowLayer {

inline constexpr int BUILDING_OVERLAY = 0;
inline constexpr int BEFORE_ALWAYS_ON = 1;
inline constexpr int ALWAYS_ON = 2;
inline constexpr int WORLD = 3;
inline constexpr int WORLD2 = 4;
inline constexpr int WORLD3 = 5;
inline constexpr int MAIN_HUD = 8;
inline constexpr int LAST_WORLD_LAYER = 10;
inline constexpr int WINDOW = 12;
inline constexpr int WINDOW2 = 13;
inline constexpr int GPU_WINDOW = 14;  ///< drawn by the GPU, whichever back-end the others use
inline constexpr int POPUP = 17;
inline constexpr int PRODUCT_PURCHASE = 19;
inline constexpr int PAYMENT_ALERT = 20;
inline constexpr int RATE_BOX = 21;
inline constexpr int LEVEL_UP = 22;
inline constexpr int ALERT = 23;
inline constexpr int GPU_ALERT = 24;  ///< as GPU_WINDOW
inline constexpr int PURCHASE_LOADING = 25;
inline constexpr int CONNECTION_LOST = 26;  ///< nothing else is saved until the player answers it
inline constexpr int PERSONAL_GUIDE = 98;
inline constexpr int TOOLTIP_LAYER = 99;
inline constexpr int GPU_TOOLTIP_LAYER = 100;
inline constexpr int TOP = std::numeric_limits<int>::max();  ///< the error screen's

}  // namespace WindowLayer

/// The windows, as the game without a screen sees them: by id, and with one small struct of data each. The struct is
/// declared beside whoever opens the window.
///
///     if (auto* windows = context().windows())
///         windows->show(UIView::PAYMENT_CONFIRMATION, WindowLayer::PAYMENT_ALERT, PaymentConfirmationData{id, true});
///
/// Asking for a window whose view the UI package lacks does nothing.
class IWindows {
public:
    virtual ~IWindows() = default;

    void show(const UIView& id, int layer) { open(id, layer, {}); }
    template <class Data>
    void show(const UIView& id, int layer, Data data) {
        open(id, layer, boxed(std::move(data)));
    }

    /// The same as soon as no window is open on WindowLayer::WINDOW or above. One that is asked for with data several
    /// times while it waits opens once, and gets them all in turn.
    void lazyShow(const UIView& id, int layer) { openLazily(id, layer, {}); }
    template <class Data>
    void lazyShow(const UIView& id, int layer, Data data) {
        openLazily(id, layer, boxed(std::move(data)));
    }

    /// Gives further data to an open window of that kind; false when there is none.
    template <class Data>
    bool update(const UIView& id, Data data) {
        return passData(id, boxed(std::move(data)));
    }

    /// Closes every window of that kind.
    virtual void hideAll(const UIView& id) = 0;
    virtual bool isAnyShown(const UIView& id) const = 0;
    /// How many windows lie on these layers and those between.
    virtual int countShownViews(int lowestLayer, int highestLayer = WindowLayer::TOP) const = 0;
    /// Whether a window covers that pixel of the stage.
    virtual bool hitTest(double x, double y) const = 0;

protected:
    virtual void open(const UIView& id, int layer, const Value& data) = 0;
    virtual void openLazily(const UIView& id, int layer, const Value& data) = 0;
    virtual bool passData(const UIView& id, const Value& data) = 0;
};

}  // namespace brinvale
