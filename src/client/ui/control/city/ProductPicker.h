#pragma once

#include <array>

#include "client/ui/BaseViewController.h"
#include "engine/Geometry.h"
#include "ui/controls/NestedView.h"

namespace brinvale {

class BuildingModel;
class Scroller;
struct BuildingProductionDefinition;

/// One product on the menu's carousel.
class BuildingMenuRenderer : public NestedView {
public:
    using NestedView::NestedView;
    void show(const BuildingProductionDefinition& recipe, const Callback<>& onTap);
};

/// The part of the building menu that starts a production: a carousel of the products, and the inputs of the chosen
/// one, which the player drags onto the building. It locks the camera for as long as a finger is on either.
class ProductPicker : public BaseViewController {
public:
    enum class Verdict { POSSIBLE, MISSING_MATERIAL, STORAGE_FULL, MISSING_STORAGE };
    /// By what the player has now. Inputs make room in the storage; the output isn't counted.
    static Verdict judge(const BuildingProductionDefinition& recipe);

    void init() override;
    void start() override;
    void stop() override;

    /// Offers the products of an idle factory, the last one first; nothing for nullptr.
    void offer(BuildingModel* factory);
    /// What the hand points from and to.
    Ref<IBaseControl> firstSlot() const { return _slots.front().button; }
    Ref<IBaseControl> releaseSpot() const { return _grpReleaseMaterial; }

    Callback<const BuildingProductionDefinition&> onSelected;
    /// The inputs were picked up, or let go.
    Callback<> onTouched;
    Callback<const BuildingProductionDefinition&> onDropped;

private:
    struct Slot {
        Component<IBaseControl> group;
        Component<IHaveInteraction> button;
        Component<IHaveText> amount;
        Component<Image> dragged, released;
    };

    const BuildingProductionDefinition& recipe() const;
    int rowStep() const;
    void scrollTo(int index);
    void onScrolled();
    void select(int index);
    void showInputs();

    void onPress();
    void onMove(double x, double y);
    void onRelease();
    void showDragging(bool isDragging);
    void scaleDragged(double scale);
    bool isOverBuilding() const;
    void lockCamera(bool locked);

    Component<IBaseControl> _grpRoot, _grpProducts, _grpDraggedMaterial, _grpReleaseMaterial;
    Component<Scroller> _scrProducts;
    std::array<Slot, 2> _slots;

    Ref<BuildingModel> _factory;
    int _productIndex = 0;
    std::size_t _totalInputs = 0;
    Point _pressedAt;
    bool _isDragging = false;
    bool _locksCamera = false;
};

}  // namespace brinvale
