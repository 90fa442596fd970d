#pragma once

#include <optional>

#include "client/ui/control/rewards/RewardRenderer.h"
#include "client/ui/control/send/ContractSendShip.h"

namespace brinvale {

class ContractorModel;
class ListControl;
struct ContractorsModelEvent;

/// A contractor's current quest, and the final rewards once all are done. Testers can leaf through the quests.
class ContractorSendShip : public ContractSendShip {
public:
    ContractorSendShip() : ContractSendShip({.openSound = FxKey::CONTRACTOR_OPEN}) {}
    void init() override;
    void start() override;
    void stop() override;

private:
    struct Quest {
        std::int32_t contractId;
        bool isDone;

        bool operator==(const Quest&) const = default;
    };

    ContractorModel& contractor() const;
    void showPlace() override;
    Trip updateView() override;
    std::string missingState(const Trip& trip) const override;
    void showFinalRewards();
    void castOff(ShipModel& ship, const Trip& trip) override;
    void collect() override;
    void post() override;
    void onBtnOk() override;
    void onContractUpdated(const ContractorsModelEvent& event);
    void onContractConfirmed(const ContractorsModelEvent& event);

    void leaf(int step);
    void turnTo(const Quest& quest);
    void leafBack();

    std::optional<Quest> _realQuest;  // while a tester looks at another
    Ref<Thumbnail> _portrait;

    Component<Image> _imgContractor;
    Component<IHaveText> _lblLocked, _lblLevelRec;
    Component<IBaseControl> _grpLevelRec;
    Component<ListControl> _lstItems;
    Component<IHaveInteraction> _btnPrev, _btnNext;
};

/// One of a contractor's final rewards; ships, captains and sites go by their names.
class ContractorSendShipReward : public NamedRewardRenderer {
private:
    void showGoods(const IShipWreckAndTreasureReward& reward) override;
};

}  // namespace brinvale
