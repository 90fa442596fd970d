#pragma once

#include "client/start/init/SequenceStep.h"
#include "platform/Timers.h"

// From the session to a game that is whole but for its screens.

namespace brinvale {

class AssetHandle;
class ThemeLoader;

/// A step that waits for one asset.
class AssetStep : public SequenceStep {
public:
    void cancel() override { letGo(); }

protected:
    using SequenceStep::SequenceStep;

    /// The step fails with that message when the storage gives the asset up.
    void await(Ref<AssetHandle> handle, const std::string& failure, const Callback<>& onLoaded);
    const AssetHandle& handle() const { return *_handle; }
    void letGo();

private:
    Ref<AssetHandle> _handle;
};

class AssetsCreateStep : public SequenceStep {
public:
    AssetsCreateStep();
    void start() override;
};

/// The game's texts, in the session's language.
class LocalizationLoadStep : public AssetStep {
public:
    LocalizationLoadStep();
    void start() override;

private:
    void read();
};

class DefinitionsInitStep : public AssetStep {
public:
    DefinitionsInitStep();
    void start() override;

private:
    void read();
};

/// The connection, sound, payments and the settings that stand in the definitions.
class ServicesInitStep : public SequenceStep {
public:
    ServicesInitStep();
    void start() override;
};

/// Every model, filled from the game login. From here on the player's actions reach the server.
class ModelsInitStep : public SequenceStep {
public:
    ModelsInitStep();
    void start() override;
};

/// What the screens need for their first frame. Which theme that is depends on the events, and so on the models.
class AssetsLoadStep : public SequenceStep {
public:
    AssetsLoadStep();
    void start() override;
    void cancel() override;

private:
    Ref<ThemeLoader> _themes;
};

/// The town's buildings, ships and boats, which would otherwise appear one by one. What can't be had soon still does.
class TownPicturesStep : public SequenceStep {
public:
    TownPicturesStep();
    void start() override;
    void cancel() override;

private:
    void proceed();

    TimerId _patience = 0;
};

}  // namespace brinvale
