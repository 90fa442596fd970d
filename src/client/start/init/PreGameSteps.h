#pragma once

#include "client/start/init/SequenceStep.h"
#include "platform/Bytes.h"
#include "platform/Timers.h"

// From an empty stage to the screens that stand before the game. Nobody is logged in yet.

namespace brinvale {

class GDPRScreen;
class RepeatLoader;
class Sprite;
class UIFactory;

/// Chooses the package of those screens: the content server may switch one on for a season. It holds nothing up, so a
/// list that arrives late counts from the next start.
class PreloaderGetterStep : public SequenceStep {
public:
    /// The package's name in the sequence's context; empty for the usual one.
    static constexpr const char* PRELOADER_PKG = "preloader";

    PreloaderGetterStep() : SequenceStep("preloader_getter", 10) {}
    void start() override;

private:
    /// False for what isn't JSON.
    bool apply(const Bytes& list);
    void onDownloaded(const Bytes& list);

    Ref<RepeatLoader> _request;
};

/// Reads the texts that came with the application.
class EmbeddedLocalizationInitStep : public SequenceStep {
public:
    EmbeddedLocalizationInitStep() : SequenceStep("embedded_localization", 10) {}
    void start() override;
};

/// The step that brings the graphics, whichever it is.
class GpuInitStep : public SequenceStep {
protected:
    GpuInitStep(std::string name, int expectedTime);
};

/// Sees to it that the engine draws; a device that isn't ready gets some more tries.
class GpuMobileInitStep : public GpuInitStep {
public:
    GpuMobileInitStep() : GpuInitStep("gpu_mobile", 883) {}
    void start() override;
    void cancel() override;

private:
    void onInitialized();
    void onFailed(const std::string& reason);

    int _retries = 0;
    TimerId _retry = 0;
};

/// Loads the package of the screens before the game, and makes the run's OuterUI of it.
class OuterUIStep : public SequenceStep {
public:
    explicit OuterUIStep(Ref<Sprite> loginRoot);
    void start() override;
    void cancel() override;

private:
    void onLoaded();

    Ref<Sprite> _loginRoot;
    Ref<UIFactory> _loading;
};

/// Asks for the player's consent, when the content server wants that and it hasn't been given.
class GDPRStep : public SequenceStep {
public:
    GDPRStep();
    void start() override;
    void cancel() override;

private:
    void onSettings(const Bytes& file);
    void skip();
    void onAnswer(bool agreed);

    Ref<RepeatLoader> _request;
    Ref<GDPRScreen> _screen;
};

}  // namespace brinvale
