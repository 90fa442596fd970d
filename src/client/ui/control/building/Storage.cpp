/*
 * Shows the player's storage and lets them throw goods away. A refresh, run at start and on each
 * update of the material model, gathers the commodities that are in stock or on their way, sets
 * both bars and the total, and gives the list one id for each material. The rows take only that id
 * and look the material up again, so their figures come from the model and not from a copy. A
 * row's remove button opens the third window by id, and that window reads the stock afresh
 * whenever it needs it.
 */
#include "client/ui/control/building/Storage.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/command/player/PlayerCommands.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/enum/Material.h"
#include "client/game/utils/Utils.h"
#include "client/model/GameValue.h"
#include "client/model/buildables/BuildablesModel.h"
#include "client/model/material/MaterialModel.h"
#include "client/model/vessels/VesselsModel.h"
#include "client/service/localization/Localization.h"
#include "client/service/sounds/SoundService.h"
#include "client/ui/UIService.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/behaviour/PageButtons.h"
#include "client/ui/control/pieces/Amounts.h"
#include "ui/lists/ListControl.h"
#include "ui/lists/ListProvider.h"

namespace brinvale {

namespace {

/// In ships and in the making.
std::int32_t comingToStorage(std::string_view materialId) {
    // The refresh and the rows both count through here, so the total and the figures on the
    // shelves follow the same rule.
    return toInt32(context().vesselsModel().countCommoditiesOnTheWay(materialId) +
                   context().buildablesModel().commoditesCountInProduction(materialId));
}

}  // namespace

void Storage::init() {
    bind("lstStorage", _lstStorage);
    bind("pbNumberStorage", _pbNumberStorage);
    bind("pbNumberEnRoute", _pbNumberEnRoute);
    bind("lblProgressNumber", _lblProgressNumber);
    bindOptional("btnRemoveAll", _btnRemoveAll);
    addTrait(KeyboardTrait::closing()->prevNextButtons());
    _pageButtons = addTrait(make<PageButtons>());
}

void Storage::start() {
    BaseViewController::start();
    playFx(FxKey::UI_OPEN);
    mapButton(_btnRemoveAll, on<&Storage::removeAll>(this));
    // Listens before the first refresh below, so an update that comes later is shown without
    // reopening the window.
    mapListener(context().materialModel(), MaterialModelEvent::UPDATED, on<&Storage::refresh>(this));
    _lstStorage->setControlClass(rowOf<StorageListRenderer>);
    refresh();
}

void Storage::refresh() {
    Value::List rows;
    // The sums are doubles, so adding up many 32-bit counts can't overflow.
    double stored = 0, incoming = 0;
    for (const auto& [id, material] : context().materialModel().getPlayerMaterials()) {
        if (!material.isComodity()) continue;
        const std::int32_t coming = comingToStorage(id);
        // A material with 0 in stock and 5 on the way keeps its row; with 0 and 0 it gets none.
        if (material.amount() <= 0 && coming <= 0) continue;
        rows.push_back(id);
        stored += material.amount();
        incoming += coming;
    }
    setState(rows.empty() ? "EMPTY" : "default");
    // The button is optional in the layout, hence the check before it is used.
    if (_btnRemoveAll) _btnRemoveAll->setVisible(!rows.empty() && context().sessionData().isTester());

    const std::int32_t capacity = context().gameValue().storageCapacity();
    _pbNumberStorage->setMax(capacity);
    _pbNumberStorage->setValue(stored);
    _pbNumberEnRoute->setMax(capacity);
    // This bar includes the stock: with 40 stored, 15 coming and room for 100, the bars stand at
    // 40 and 55, and the label gets 55 and 100.
    _pbNumberEnRoute->setValue(stored + incoming);
    fillText(_lblProgressNumber, {stored + incoming, capacity});
    while (std::ssize(rows) % _lstStorage->itemsPerPage() != 0) rows.emplace_back();  // empty shelves
    // The rows now fill whole pages: 7 materials at 6 a page become 12 rows. An empty storage gets
    // no padding, as 0 already divides evenly.
    _lstStorage->setDataProvider(make<ListProvider>(std::move(rows)));
    _pageButtons->follow(_lstStorage);
}

void Storage::removeAll() {
    // Asked again here, because the button's visibility is only as fresh as the last refresh.
    if (!context().sessionData().isTester()) return;
    DeleteAllPlayerMaterialsCommand();
    context().materialModel().removeAllMaterials();
}

StorageListRenderer::StorageListRenderer() {
    bind("lblName", _lblName);
    bind("lblAmount", _lblAmount);
    bind("lblAmountOnWay", _lblAmountOnWay);
    bind("imgMaterial", _imgMaterial);
    bind("btnRemove", _btnRemove);
}

void StorageListRenderer::create() { mapButton(_btnRemove, on<&StorageListRenderer::remove>(this)); }

void StorageListRenderer::setData(const Value& item) {
    BaseListController::setData(item);
    const MaterialVO* material = context().materialModel().getPlayerMaterial(item.asText());
    // The padding rows end here. The labels aren't written in this case, so the FREE state has to
    // do without them.
    if (!material) return view()->setCurrentState("FREE");
    const std::int32_t coming = comingToStorage(material->id());
    // Goods on the way come first: 5 in stock with 3 coming gives ON_WAY, 5 with none coming gives
    // the default, and none of either gives DISABLED.
    view()->setCurrentState(coming > 0 ? "ON_WAY" : material->amount() > 0 ? "default" : "DISABLED");
    _lblName->setText(localized(material->nameLoc()));
    _lblAmount->setText(toText(material->amount()));
    _lblAmountOnWay->setText(toText(coming));
    _imgMaterial->setSkin(materialIcon(material->id()));

    const bool isRemovable = material->amount() > 0 && material->disposable();
    _btnRemove->setEnabled(isRemovable);
    if (_btnRemove->tooltip()) _btnRemove->tooltip()->setVisible(isRemovable);
}

void StorageListRenderer::remove() {
    // Looked up at the press and not kept from setData, since the stock may have changed in
    // between.
    const MaterialVO* material = context().materialModel().getPlayerMaterial(data().asText());
    if (material && material->amount() >= 1)
        context().ui().show(UIView::REMOVE_FROM_STORAGE, WindowLayer::POPUP, RemoveFromStorageData{material->id()});
}

void RemoveFromStorage::init() {
    bind("lblName", _lblName);
    bind("lblAmount", _lblAmount);
    bind("lblRemoveAmount", _lblRemoveAmount);
    bind("imgMaterial", _imgMaterial);
    bind("pbRemove", _pbRemove);
    bind("btnPrev", _btnPrev);
    bind("btnNext", _btnNext);
    bind("btnRemove", _btnRemove);
    addTrait(KeyboardTrait::closing()->prevNextButtons());
}

void RemoveFromStorage::start() {
    ViewController::start();
    playFx(FxKey::UI_OPEN);
    // Neither button checks the limits: setAmount clamps, so "less" at 0 stays at 0 and "more"
    // stops at the stock.
    mapButton(_btnPrev, on(this, "less", [this] { setAmount(_amount - 1); }));
    mapButton(_btnNext, on(this, "more", [this] { setAmount(_amount + 1); }));
    mapButton(_btnRemove, on<&RemoveFromStorage::remove>(this));
    mapSignal(_pbRemove->onValueChanged(), on<&RemoveFromStorage::onSlid>(this));
}

void RemoveFromStorage::setData(const RemoveFromStorageData& data) {
    _lblName->setText(materialName(data.materialId));
    _imgMaterial->setSkin(materialIcon(data.materialId));
    _pbRemove->setMin(0);
    // The range is set before setAmount moves the slider within it.
    _pbRemove->setMax(stored());
    setAmount(1);
}

// Never below 0, which also keeps the range valid for the clamp in setAmount.
std::int32_t RemoveFromStorage::stored() const { return std::max(toInt32(stockOf(data().materialId)), 0); }

void RemoveFromStorage::setAmount(std::int32_t amount) {
    // Kept before the slider is moved, so that a change signal raised by setValue finds the same
    // amount in onSlid and goes no further. With 10 in stock and 3 chosen, the labels show 3 and
    // 7.
    _amount = std::clamp(amount, 0, stored());
    _pbRemove->setValue(_amount);
    _lblRemoveAmount->setText(Utils::formatNumber(_amount));
    _lblAmount->setText(Utils::formatNumber(stored() - _amount));
}

void RemoveFromStorage::onSlid() {
    const std::int32_t amount = toInt32(_pbRemove->value());
    // Also ends slides that come to the same whole number as before.
    if (amount == _amount) return;
    setAmount(amount);
    _lblRemoveAmount->setText(toText(_amount));
}

// If 8 were chosen and only 5 are left, 5 are removed. An amount of 0 sends no command, but the
// window closes all the same.
void RemoveFromStorage::remove() {
    playFx(FxKey::UI_CLICKED);
    // The stock may have shrunk while the question was open.
    if (const std::int32_t amount = std::min(_amount, stored()); amount > 0)
        RemoveMaterialCommand(data().materialId, amount);
    close();
}

}  // namespace brinvale
