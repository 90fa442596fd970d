#pragma once

#include "client/game/rules/map/PlaceRules.h"
#include "client/model/map/MapLocationModel.h"

namespace brinvale {

/// Whatever has a chest to show.
class IWreckAndTreasureModel {
public:
    virtual ~IWreckAndTreasureModel() = default;
    virtual const PlaceRewards& rewards() const = 0;
};

/// A place that one ship empties. What it costs and what it holds is the server's word.
class WreckAndTreasureModel : public MapLocationModel, public IWreckAndTreasureModel {
public:
    std::int32_t sailors() const override { return _sailors; }
    void setSailors(std::int32_t sailors) { _sailors = sailors; }
    const PlaceRewards& rewards() const override { return _rewards; }
    void setRewards(PlaceRewards rewards) { _rewards = std::move(rewards); }

    /// Its picture in windows.
    virtual std::string uiTexture() const = 0;

    bool isFinalProgressOnTheWay() const override { return progressOnTheWay() > 0; }

protected:
    using MapLocationModel::MapLocationModel;

    Errand errand() const override { return {Errand::SALVAGE, _sailors}; }

private:
    std::int32_t _sailors = 0;
    PlaceRewards _rewards;
};

}  // namespace brinvale
