/*
 * Shows a crossroad's story with its two contractors, and takes the player's choice through a
 * second window. A press on either button opens the confirmation with the crossroad, the option's
 * index and a callback that closes the first window; the command is created there and not before.
 * Contractors are looked up from the option's definition in both windows, while the rewards go
 * boxed into a list whose rows unbox them. Stopping the crossroad hides the confirmation too, as
 * that holds a callback into it.
 */
#include "client/ui/control/map/Crossroad.h"

#include <cmath>

#include "base/Numbers.h"
#include "client/command/map/MapCommands.h"
#include "client/config/GameContext.h"
#include "client/config/ServiceOfRun.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/map/ContractorDefinition.h"
#include "client/game/enum/Material.h"
#include "client/game/rules/GeneratedReward.h"
#include "client/game/utils/Utils.h"
#include "client/model/map/CrossroadModel.h"
#include "client/model/notification/NotificationModel.h"
#include "client/service/localization/Localization.h"
#include "client/ui/Thumbnail.h"
#include "client/ui/UIService.h"
#include "client/ui/control/behaviour/KeyboardTrait.h"
#include "client/ui/control/pieces/Amounts.h"
#include "ui/controls/Button.h"
#include "ui/lists/ListControl.h"
#include "ui/lists/ListProvider.h"

namespace brinvale {

namespace {

/// None for an option that leads elsewhere.
Ref<ContractorDefinition> contractorOfOption(const CrossroadModel& crossroad, std::size_t index) {
    // An index past the end gives none, so callers may ask for an option without counting them
    // first. The lookup goes by destDefId among the contractors and doesn't read destType.
    if (index >= crossroad.options().size()) return nullptr;
    return context().definitions().getDefinition<ContractorDefinition>(ObjectType::CONTRACTOR,
                                                                       crossroad.options()[index].destDefId);
}

bool namesType(std::string_view text, ObjectType type) { return text == type.toString(); }

}  // namespace

void Crossroad::init() {
    bind("lblTitle", _lblTitle);
    bind("lblStoryTitle", _lblStoryTitle);
    bind("lblStory", _lblStory);
    bind("imgContractor", _sides[0].imgContractor);
    bind("lblName", _sides[0].lblName);
    bind("lblQuote", _sides[0].lblQuote);
    bind("imgContractor2", _sides[1].imgContractor);
    bind("lblName2", _sides[1].lblName);
    bind("lblQuote2", _sides[1].lblQuote);
    bind("btnFirst", _btnFirst);
    bind("btnSecond", _btnSecond);
    bind("lstRewards", _lstRewards);
    addTrait(KeyboardTrait::closing());
}

void Crossroad::start() {
    ViewController::start();
    mapButton(_btnFirst, on<&Crossroad::chooseFirst>(this));
    mapButton(_btnSecond, on<&Crossroad::chooseSecond>(this));
}

void Crossroad::stop() {
    for (Side& side : _sides) side.portrait = nullptr;
    // The confirmation's callback is bound to this object, so it must not stay open after it. The
    // service is asked for in a way that may give null, as this can run when there is no UIService
    // left.
    if (auto* ui = serviceOfRun<UIService>()) ui->hideAll(UIView::CROSSROAD_CONFIRMATION);
    ViewController::stop();
}

void Crossroad::setData(const PlaceData& data) {
    // The cast is to a reference, so a place of another kind throws std::bad_cast instead of
    // showing an empty window.
    const auto& crossroad = dynamic_cast<const CrossroadModel&>(*data.location);
    _lblTitle->setText(localized(crossroad.nameLoc()));
    _lblStoryTitle->setText(localized(crossroad.storyTitleLoc()));
    _lblStory->setText(localized(crossroad.storyLoc()));
    // Showing the story counts as having seen it, so the crossroad's notification ends here.
    context().notificationModel().removeNotification(crossroad);

    Value::List rewards;
    // The list takes the options as they come, without the need for a contractor that
    // showOptions() has.
    for (const CrossroadOptionDefinition& option : crossroad.options()) rewards.push_back(boxed(option));
    _lstRewards->setControlClass(rowOf<CrossroadRewardRenderer>);
    _lstRewards->setDataProvider(make<ListProvider>(std::move(rewards)));
    showOptions(crossroad);
}

std::optional<std::array<Rect, 2>> Crossroad::placePortraits(Point first, Point second, double boardWidth) {
    constexpr double HEIGHT = 760, TOP = 140, INNER_EDGE = 310;
    const double taller = std::max(first.y, second.y);
    // Two portraits without a height would make the division below one by zero.
    if (!(taller > 0)) return std::nullopt;
    // Cut down to two decimals, so the taller portrait doesn't exceed HEIGHT. With sizes of
    // 300x900 and 400x600, 760 / 900 = 0.844 becomes 0.84, and the heights are 756 and 504.
    const double factor = std::trunc(HEIGHT / taller * 100) / 100;
    const auto standing = [&](Point size, double x) {
        // Half of the difference in height goes above the shorter portrait. In the example above
        // the tops are 140 and 140 + 300 * 0.84 / 2 = 266, so both have their middle at 518.
        return Rect{x, TOP + (taller - size.y) * factor / 2, size.x * factor, size.y * factor};
    };
    // The inner edges are fixed and the widths grow outwards: the first ends at 310 (x = 310 - 252
    // = 58 in the example), the second begins 310 before the board's right edge.
    return std::array{standing(first, INNER_EDGE - first.x * factor), standing(second, boardWidth - INNER_EDGE)};
}

void Crossroad::showOptions(const CrossroadModel& crossroad) {
    const std::array contractors{contractorOfOption(crossroad, 0), contractorOfOption(crossroad, 1)};
    // Without both contractors neither side is filled. Passing this also proves that there are at
    // least two options, which the indexing in the loop relies on.
    if (!contractors[0] || !contractors[1]) return;
    const auto sizeOf = [&](int i) { return Point{contractors[i]->thumbSize().x, contractors[i]->thumbSize().y}; };
    const auto places = placePortraits(sizeOf(0), sizeOf(1), view()->root()->width());

    for (std::size_t i = 0; i < _sides.size(); ++i) {
        Side& side = _sides[i];
        if (places && !side.imgContractor->layoutData()) {  // a view may stand them itself
            const Rect& place = (*places)[i];
            side.imgContractor->setX(place.x), side.imgContractor->setY(place.y);
            side.imgContractor->setWidth(place.width), side.imgContractor->setHeight(place.height);
        }
        const CrossroadOptionDefinition& option = crossroad.options()[i];
        // The contractor was found by its id alone, so the option's own type decides whether name,
        // quote and portrait are filled in. The placing above is done either way.
        if (!namesType(option.destType, ObjectType::CONTRACTOR)) continue;
        side.lblName->setText(localized(contractors[i]->nameLoc()));
        side.lblQuote->setText(localized(option.quoteLoc));
        side.portrait = Thumbnail::into(side.imgContractor, Thumbnail::CONTRACTOR, contractors[i]->picture());
    }
}

void Crossroad::chooseFirst() { choose(CrossroadDefinition::FIRST_OPTION); }

void Crossroad::chooseSecond() { choose(CrossroadDefinition::SECOND_OPTION); }

void Crossroad::choose(int optionIndex) {
    const auto crossroad = std::dynamic_pointer_cast<CrossroadModel>(data().location);
    // A button whose option doesn't exist does nothing.
    if (optionIndex >= std::ssize(crossroad->options())) return;
    context().ui().show(UIView::CROSSROAD_CONFIRMATION, WindowLayer::POPUP,
                        CrossroadConfirmationData{crossroad, optionIndex, on<&Crossroad::close>(this)});
}

// The confirmation

void CrossroadConfirmation::init() {
    bind("lblTitle", _lblTitle);
    bind("imgContractor", _imgContractor);
    bind("lblText", _lblText);
    bind("imgReward", _imgReward);
    bind("lblRewardAmount", _lblRewardAmount);
    bind("btnConfirm", _btnConfirm);
    addTrait(KeyboardTrait::closing());
}

void CrossroadConfirmation::start() {
    ViewController::start();
    mapButton(_btnConfirm, on<&CrossroadConfirmation::confirm>(this));
}

void CrossroadConfirmation::stop() {
    _portrait = nullptr;
    ViewController::stop();
}

void CrossroadConfirmation::setData(const CrossroadConfirmationData& data) {
    // Stands before the early returns, so the button has its text even when the contractor or the
    // reward can't be shown.
    _btnConfirm->setText(localized("KTCR014"));
    const auto contractor = contractorOfOption(*data.crossroad, data.optionIndex);
    if (!contractor) return;
    _lblTitle->setText(localized(contractor->nameLoc()));
    _portrait = Thumbnail::into(_imgContractor, Thumbnail::CONTRACTOR, contractor->picture());

    const CrossroadOptionDefinition& option = data.crossroad->options()[data.optionIndex];
    // Other kinds of reward leave the view in the state it has, with the contractor's name and
    // portrait already set. The "MATERIAL" state is entered before its text, icon and amount are
    // filled.
    if (!namesType(option.rewardType, ObjectType::MATERIAL)) return;
    setState("MATERIAL");
    fillText(_lblText, {localized(contractor->nameLoc()), materialName(option.rewardDefId)});
    _imgReward->setSkin(materialIcon(option.rewardDefId));
    _lblRewardAmount->setText(Utils::formatNumber(option.rewardAmount));
}

void CrossroadConfirmation::confirm() {
    // The temporary exists for this statement alone; nothing here waits for an answer. It comes
    // before the windows close, because its arguments are read from this window's data. The
    // callback then closes the crossroad, whose stop() hides this confirmation as well.
    ChooseCrossroadOptionCommand{*data().crossroad, data().optionIndex};
    data().onChosen();
    close();
}

// A reward

void CrossroadRewardRenderer::setData(const Value& item) {
    const auto* option = unboxed<CrossroadOptionDefinition>(item);
    // An item that isn't an option, or a reward type without an ObjectType, ends as an empty Value
    // for the base renderer.
    const auto type = option ? ObjectType::from(option->rewardType) : std::nullopt;
    RewardRenderer::setData(type ? make<GeneratedRewardData>(*type, option->rewardDefId, option->rewardAmount)
                                 : Value());
}

}  // namespace brinvale
