#pragma once

#include "client/ui/BaseViewController.h"
#include "client/ui/control/send/SendData.h"

// What opens in place of a place's own window while it can't take a ship.

namespace brinvale {

class Thumbnail;

/// The chosen ship is too small, or has too small a crew. As soon as that changes, the place's own window follows.
class DestinationUnableToVisit : public ViewController<PlaceData> {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void setData(const PlaceData& data) override;
    void onChoiceChanged();
    void fill();

    Component<Label> _lblTitle, _lblLine1, _lblLine2, _lblLine3;
    Component<Image> _imgShip;
    Ref<Thumbnail> _shipPicture;
};

/// A site has run empty: counts down until it is full again, and offers that at once for gems.
class DestinationRefreshing : public ViewController<PlaceData> {
public:
    void init() override;
    void start() override;
    void stop() override;

private:
    void setData(const PlaceData& data) override;
    void update();
    void speedUp();
    void pay();
    std::int32_t secondsLeft() const;
    std::int32_t cost() const;

    Component<Label> _lblRefreshTime, _lblCost, _lblTitle;
    Component<IHaveInteraction> _btnSpeedup;
    Component<Image> _imgMaterial;
};

}  // namespace brinvale
