#pragma once

#include "ui/base/Controls.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class INotification;
class RemoveSeenNotification;
class ShipDefinition;
class Thumbnail;

/// What the ship shop's two kinds of card have in common: picture, name, berths, a badge that goes once it was seen,
/// and buttons that ask the window for the ship's page by telling it the card.
class ShipCard : public BaseListController {
public:
    void create() override;
    void setData(const Value& item) override;
    void setViewVisible(bool visible) override;
    void destroy() override { clear(); }

protected:
    explicit ShipCard(const std::string& badgeId);

    /// With a line that only testers see.
    void showShip(const ShipDefinition& ship, const std::string& forTesters);
    void showBadge(Ref<const INotification> target);

    Component<Group> _grpStars;

private:
    void clear();
    void askForDetails();

    Component<Image> _imgShip;
    Component<IHaveText> _lblName, _lblDefId;
    Component<IBaseControl> _badge;
    Component<IHaveInteraction> _btnDetails, _btnDetailsFull;
    Ref<Thumbnail> _thumbnail;
    Ref<RemoveSeenNotification> _notification;
};

}  // namespace brinvale
