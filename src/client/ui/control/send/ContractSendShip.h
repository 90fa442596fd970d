#pragma once

#include "client/game/rules/map/PlaceRules.h"
#include "client/ui/control/send/BaseSendShip.h"

namespace brinvale {

/// What the windows of contractors and global contractors share: an objective of a material or of sailors, and its
/// reward to collect.
class ContractSendShip : public BaseSendShip {
public:
    void init() override;
    void start() override;

protected:
    using BaseSendShip::BaseSendShip;

    virtual void collect() = 0;
    /// Tells the player's friends; the collecting follows.
    virtual void post() = 0;
    virtual void onBtnOk() = 0;
    /// The view's state for a trip that lacks its material.
    virtual std::string missingState(const Trip& trip) const = 0;

    /// Draws the objective, with the main state. Where the place is closed to ships for a reason of its own, that
    /// state is given.
    Trip showObjective(ObjectType type, const std::string& closedState = {});
    /// Materials and sailors share one tile; the last one stays.
    void showRewards(const PlaceRewards& rewards);

    Component<IHaveText> _lblTextFirst, _lblTextSecond;

private:
    std::string stateOf(const Trip& trip) const;
    void showDelivery(const Trip& trip, std::int32_t amount);
    void share();

    Component<IHaveText> _lblProgressNumber, _lblDeliver, _lblDeliverNumber, _lblRewardNumber, _lblXp;
    Component<Image> _imgProgress, _imgReward;
    Component<IBaseControl> _grpDeliver, _grpReward, _grpXp;
    Component<IHaveInteraction> _btnCollect, _btnShare, _btnOk;
};

}  // namespace brinvale
