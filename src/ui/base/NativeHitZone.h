/*
 * Connects a hit zone to the signals of a native part, one kind at a time and only when listen
 * asks for it. init must run first, since it finds the part that the other methods use without a
 * test. What the part tells goes to the native methods of UIHitZone, and onDispose takes the
 * listeners off before the base class does its own cleaning up.
 */
#pragma once

#include "engine/Input.h"
#include "ui/base/UIControl.h"
#include "ui/base/UIHitZone.h"

namespace brinvale {

/// Hears the pointer from the control's native part. Back-ends name the signals that tell when it comes and goes.
template <class Native, auto ENTERED, auto LEFT>
class NativeHitZone : public UIHitZone {
public:
    using UIHitZone::UIHitZone;
    // The cast gives null when the native part is of another type, so the target has to hold a
    // Native.
    void init() override { _part = std::dynamic_pointer_cast<Native>(target()->nativePart()); }

protected:
    void listen(SignalKind kind) override {
        _part->setMouseEnabled(true);
        switch (kind) {
            case OVER:
                (*_part.*ENTERED)().add(on<&UIHitZone::nativeOver>(this));
                [[fallthrough]];  // it can only come again once it has left
            case OUT:
                return (*_part.*LEFT)().add(on<&UIHitZone::nativeOut>(this));
            case UP:
                return _part->onUp().add(on<&UIHitZone::nativeUp>(this));
            case DOWN:
                return _part->onDown().add(on<&UIHitZone::nativeDown>(this));
            case TRIGGERED:
                return _part->onClick().add(on<&UIHitZone::nativeClick>(this));
            case WHEEL:
                return _part->onWheel().add(
                    on(this, "wheel", [this](const MouseInput& input) { nativeWheel(input.wheel); }));
        }
    }

    void onDispose() override {
        (*_part.*ENTERED)().remove(on<&UIHitZone::nativeOver>(this));
        (*_part.*LEFT)().remove(on<&UIHitZone::nativeOut>(this));
        _part->onUp().remove(on<&UIHitZone::nativeUp>(this));
        _part->onDown().remove(on<&UIHitZone::nativeDown>(this));
        _part->onClick().remove(on<&UIHitZone::nativeClick>(this));
        // The lambda is a new, empty one, so the match has to come from the owner and the key:
        // "wheel" must be spelt as in listen.
        _part->onWheel().remove(on(this, "wheel", [](const MouseInput&) {}));
        UIHitZone::onDispose();
    }

    const Ref<Native>& part() const { return _part; }

private:
    Ref<Native> _part;
};

}  // namespace brinvale
