#pragma once

#include "client/ui/BaseViewController.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class ListControl;
class PageButtons;

/// What lies in the storage and what is on its way there, against the room that there is.
class Storage : public BaseViewController {
public:
    void init() override;
    void start() override;

private:
    void refresh();
    void removeAll();

    Component<ListControl> _lstStorage;
    Component<IHaveProgress> _pbNumberStorage, _pbNumberEnRoute;
    Component<IHaveText> _lblProgressNumber;
    Component<IHaveInteraction> _btnRemoveAll;
    Ref<PageButtons> _pageButtons;
};

/// A shelf with one material, whose id is its item, or with none.
class StorageListRenderer : public BaseListController {
public:
    StorageListRenderer();
    void create() override;
    void setData(const Value& item) override;

private:
    void remove();

    Component<IHaveText> _lblName, _lblAmount, _lblAmountOnWay;
    Component<Image> _imgMaterial;
    Component<IHaveInteraction> _btnRemove;
};

struct RemoveFromStorageData {
    std::string materialId;
};

/// Asks how much of a material is to be thrown away.
class RemoveFromStorage : public ViewController<RemoveFromStorageData> {
public:
    void init() override;
    void start() override;

private:
    void setData(const RemoveFromStorageData& data) override;
    std::int32_t stored() const;
    void setAmount(std::int32_t amount);
    void onSlid();
    void remove();

    Component<IHaveText> _lblName, _lblAmount, _lblRemoveAmount;
    Component<Image> _imgMaterial;
    Component<IHaveProgress> _pbRemove;
    Component<IHaveInteraction> _btnPrev, _btnNext, _btnRemove;
    std::int32_t _amount = 0;
};

}  // namespace brinvale
