#pragma once

#include <vector>

#include "client/game/rules/Chests.h"
#include "client/ui/BaseViewController.h"

namespace brinvale {

class ItemsOfferCargoModel;
class ListControl;
class Thumbnail;

/// One opening of an offered chest. Making it rolls, pays and takes the ships and captains; the rest is granted when
/// the server has accepted that, whether or not anybody still looks.
class ChestOpening : public Object {
public:
    explicit ChestOpening(ItemsOfferCargoModel& chest);
    void init() override;

    const ItemsOfferDefinition& offer() const;
    /// Ships first, then captains, then the rest.
    Chests::Rewards sortRewards() const;

    UISignal0 onAccepted;

private:
    void grant();

    const Ref<ItemsOfferCargoModel> _chest;
    std::vector<ItemsOfferRewardData> _rewards;  // as they were rolled
};

struct ChestOpeningData {
    Ref<ChestOpening> opening;
};

/// Shows what an opening has brought, as soon as the server has accepted it.
class ItemsOfferOpened : public ViewController<ChestOpeningData> {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void setData(const ChestOpeningData& data) override;
    void reveal();

    Component<IHaveText> _lblTitle;
    Component<Image> _imgChest;
    Component<ListControl> _lstItems;
    Ref<Thumbnail> _picture;
};

}  // namespace brinvale
