#pragma once

#include "engine/Engine.h"
#include "ui/base/UIStage.h"

namespace brinvale {

/// The engine's window as a stage for the UI. Both back-ends use one, since the engine's frames and input drive them
/// alike.
class EngineStage : public UIStage {
public:
    /// Needs an engine that is initialized.
    EngineStage();
    void init() override;

    double width() const override { return _engine->context().safeArea().width; }
    double height() const override { return _engine->context().safeArea().height; }
    bool hasTouchScreen() const override;

private:
    void onMouse(const MouseInput& input);

    Ref<Engine> _engine;
};

}  // namespace brinvale
