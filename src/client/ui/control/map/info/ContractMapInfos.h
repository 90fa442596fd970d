#pragma once

#include "client/ui/control/map/info/TimedMapInfo.h"

// The overlays of the places that give contracts.

namespace brinvale {

class Thumbnail;

/// Shows the contractor's face, and which of the quests is on.
class ContractorMapInfo : public TimedMapInfo {
public:
    ContractorMapInfo() : TimedMapInfo(Stays::WITH_NEWS) {}
    void init() override;
    void start() override;

private:
    void fill() override;
    bool isFinished() const override;

    Component<Image> _imgContractor;
    Ref<Thumbnail> _portrait;
};

/// Shows how much of the current objective a trip delivers.
class GlobalContractorMapInfo : public TimedMapInfo {
public:
    GlobalContractorMapInfo() : TimedMapInfo(Stays::WITH_NEWS) {}
    void start() override;

private:
    void fill() override;
    void setLblText() override;
    bool isFinished() const override;
    void onConfirmed();
    void showYield() override;
};

/// Shows the friend who asks, or how long it is until the next one does.
class SocialContractorMapInfo : public MapLocationInfo {
public:
    SocialContractorMapInfo() : MapLocationInfo(Stays::WITH_NEWS) {}
    void init() override;
    void start() override;
    void stop() override;

private:
    void update() override;
    void setLblText() override {}
    bool isFinished() const override;
    void showCountdown();
    void stopCountdown();
    void showAvatar();

    Component<Image> _imgContractor;
    Ref<Thumbnail> _avatar;
};

}  // namespace brinvale
