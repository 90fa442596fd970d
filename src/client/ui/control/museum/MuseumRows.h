#pragma once

#include "client/model/museum/MuseumVO.h"
#include "ui/base/Controls.h"
#include "ui/lists/BaseListController.h"

// The rows of the museum's three lists, and what they ask of their window.

namespace brinvale {

class ModelRenderer;
class Thumbnail;

/// The first three are the window's states, too.
enum class MuseumWindowSignal { DEFAULT, ADD_TO_MUSEUM, DETAILS, UPGRADE_MUSEUM, UPGRADE_SHIP, MUSEUM_CONFIRMATION };
const char* stateName(MuseumWindowSignal signal);

struct MuseumRequest {
    MuseumWindowSignal signal;
    int index = 0;  ///< of the row that asks
    Ref<ShipModel> ship{};
};

/// What all three show of a ship: "grpStars", "imgNew", "lblDefId" for testers, and "imgShip" where the view has it.
class MuseumRow : public BaseListController {
protected:
    MuseumRow();
    void showShip(const ShipModel& ship, int level, const std::string& forTesters);
    void showNoShip();
    /// The button sends this request, with the row's ship if its item is one.
    void mapRequest(const Ref<IHaveInteraction>& button, MuseumWindowSignal signal, bool clicks = false);

private:
    Component<Group> _grpStars;
    Component<Image> _imgShip;
    Component<IBaseControl> _imgNew;
    Component<IHaveText> _lblDefId;
    Ref<Thumbnail> _picture;
};

/// A place of the museum. Its item is a MuseumVO, or one of the two placeholders.
class MuseumRenderer : public MuseumRow {
public:
    static constexpr std::string_view ADD_SHIP = "ADD_SHIP", UPGRADE_MUSEUM_SLOT = "MORE_SLOTS";

    MuseumRenderer();
    void create() override;
    void setData(const Value& item) override;

private:
    Component<IHaveText> _lblName;
    Component<IHaveInteraction> _btnAdd, _btnAddSlots, _btnDetails;
};

/// The page of an exhibit: the ship itself and its story. Its item is a MuseumVO.
class MuseumDetailsRenderer : public MuseumRow {
public:
    MuseumDetailsRenderer();
    void create() override;
    void setData(const Value& item) override;

private:
    void showStory();
    void onWindowsChanged();

    Component<ModelRenderer> _modelShip;
    Component<IHaveText> _lblShipName, _lblTax, _lblTaxMax, _lblCapacity, _lblCapacityMax, _lblAbout;
    int _windowsAtFirst = 0;
};

/// A ship of the depot; its item is the ShipModel.
class MuseumAddShipsRenderer : public MuseumRow {
public:
    MuseumAddShipsRenderer();
    void create() override;
    void setData(const Value& item) override;

private:
    void refresh();

    Component<IHaveText> _lblName;
    Component<IHaveInteraction> _btnPlace, _btnUpgrade;
};

}  // namespace brinvale
