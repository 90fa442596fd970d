#pragma once

#include "client/start/init/GameDataSteps.h"

namespace brinvale {

class UIError;
class UIFactory;
class UIFramework;

/// Loads the session's UI package and builds the factory of the game's windows from it. Beside one on the display list
/// there is a second, for the windows that need the GPU.
class UIServiceInitStep : public AssetStep {
public:
    static constexpr std::string_view uiPackageName = "ui-pkg-mobile.zip";

    UIServiceInitStep();
    void start() override;
    void cancel() override;

private:
    void onPackage();
    void build(const Ref<UIFramework>& framework, const Callback<UIFactory&>& onBuilt);
    void onMainBuilt(UIFactory& factory);
    void onSecondBuilt(UIFactory& factory);
    void onFailed(const UIError& error);
    Ref<UIFactory> complete(UIFactory& factory);

    Ref<UIFactory> _building;
};

}  // namespace brinvale
