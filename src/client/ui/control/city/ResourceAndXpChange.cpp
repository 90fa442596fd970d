/*
 * Shows gains and costs as lines of amounts that rise, fade and then close the view. setData()
 * picks a layout by the kind of change: up to three amounts around the middle, or a ship's cargo
 * with its experience and bonuses. Both build their lines through addLine(), place the entries,
 * and hand the line to rise(), which keeps the tweens in _tweens for stop() to end.
 */
#include "client/ui/control/city/ResourceAndXpChange.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/utils/Utils.h"
#include "client/model/GameValue.h"
#include "client/ui/UIService.h"
#include "client/ui/control/pieces/Amounts.h"
#include "tween/Tweens.h"
#include "ui/base/UIFramework.h"
#include "ui/base/UIGroup.h"

namespace brinvale {

namespace {

constexpr double CAPTAIN_LINE_OFFSET = 300, CAPTAIN_LINE_GAP = 10;
constexpr double CHANGE_ENTRY_GAP = 8, CHANGE_CENTRE_GAP = 5, CHANGE_XP_WIDTH = 120;
// The fade lasts one second, so starting at 1.5 it ends together with the rise at 2.5.
constexpr double CHANGE_RISE_SECONDS = 2.5, CHANGE_FADE_AT = 1.5;

OneResourceChangeData experience(double amount) { return {ObjectType::XP, "", toInt32(amount)}; }

}  // namespace

void ResourceAndXpChange::init() {
    bind("lblValue", _lblValue);
    bind("imgMaterial", _imgMaterial);
}

void ResourceAndXpChange::start() {
    ViewController::start();
    mapListener(context().ui(), UIServiceEvent::SHOW_VIEW, on<&ResourceAndXpChange::onShown>(this));
}

/// What rises from a window's button has nothing to do with the next window.
void ResourceAndXpChange::onShown(const UIServiceEvent& event) {
    // The last test keeps the view from closing at the news of its own showing.
    if (id().onStage && event.layerId >= WindowLayer::LAST_WORLD_LAYER && !event.id.is(id())) close();
}

void ResourceAndXpChange::stop() {
    // The tweens work on plain pointers to the groups, so they end before the view is taken down.
    // Emptying the list first means that nothing set off by a stop can change it during the loop.
    for (const auto& tween : std::exchange(_tweens, {})) tween->stop();
    ViewController::stop();
}

void ResourceAndXpChange::setData(const BaseChangeData& change) {
    if (const auto* one = std::get_if<OneResourceChangeData>(&change)) showAmounts({*one});
    if (const auto* two = std::get_if<TwoResourcesChangeData>(&change)) showAmounts({two->first, two->second});
    if (const auto* three = std::get_if<ThreeResourceChangeData>(&change))
        showAmounts({three->first, three->second, three->third});
    if (const auto* cargo = std::get_if<ShipCargoChangeData>(&change)) showCargo(*cargo);
    // The originals are only patterns for addEntry() and are hidden once the copies exist.
    _lblValue->setVisible(false);
    _imgMaterial->setVisible(false);
}

void ResourceAndXpChange::showAmounts(const std::vector<OneResourceChangeData>& amounts) {
    const Line line = addLine(amounts);
    const std::vector<Entry>& entries = line.entries;
    // The first and the last stand beside the middle, or beside the one that has it.
    const bool hasMiddle = entries.size() != 2;
    // Made for one to three amounts; an empty list has no entry to measure. With text widths of
    // 40, 60 and 50, half is 30 and the entries start at -75, -30 and 40. Two amounts have no
    // middle, so half is 0 and each keeps 5 from the centre.
    const double half = hasMiddle ? entries[entries.size() / 2].width() / 2 : 0;
    if (hasMiddle) entries[entries.size() / 2].place(-half);
    if (entries.size() > 1) {
        entries.front().place(-half - CHANGE_CENTRE_GAP - entries.front().width());
        entries.back().place(half + CHANGE_CENTRE_GAP * (hasMiddle ? 2 : 1));
    }
    rise(line, 0, CHANGE_FADE_AT, true);
}

void ResourceAndXpChange::showCargo(const ShipCargoChangeData& cargo) {
    // The cargo's multiplier is that of the whole game times the slots of its ship.
    const double global = context().gameValue().xpMultiplier();
    // A cargo multiplier of 6 under a global 2 means 3 slots; with 50 for the sail, the entries
    // are then +50 and +100. A global multiplier of 0 counts as one slot and avoids the division.
    const double slots = global > 0 ? cargo.xpMultiplier / global : 1;
    std::vector xp{experience(cargo.xpForSail)};
    if (slots > 1) xp.push_back(experience(cargo.xpForSail * (slots - 1)));

    std::vector amounts = xp;
    if (cargo.objectType != ObjectType::NULL_TYPE)
        amounts.insert(amounts.begin(), {cargo.objectType, cargo.defId, cargo.amount});
    const Line main = addLine(amounts);
    const double width = layoutLine(main);
    double x = -width / 2;

    if (cargo.cargoBonus > 0 || cargo.xpBonusForSail > 0) {
        const Line captain =
            addLine({cargo.cargoBonus > 0 ? OneResourceChangeData{cargo.objectType, cargo.defId, cargo.cargoBonus}
                                          : experience(1.0 * cargo.xpMultiplier * cargo.xpBonusForSail)});
        captain.entries.front().place(0);
        captain.group->setX(CAPTAIN_LINE_OFFSET - std::trunc(captain.entries.front().width()) / 2);
        // The main line moves left only if it would run into the captain's. With that at 270, a
        // width of 400 stays centred at -200, but 700 moves from -350 to -440.
        x = std::min(x, captain.group->x() - CAPTAIN_LINE_GAP - width);
        rise(captain, 0, CHANGE_FADE_AT, true);
    }
    main.group->setX(x);
    // At a multiplier of 2 this line's fade doesn't close the view: it is over at 2.5 seconds,
    // while the second line fades from 2 to 3.
    rise(main, 0, CHANGE_FADE_AT, global != 2);
    if (global != 2) return;

    // While experience counts double, it comes a second time.
    const Line again = addLine(xp);
    layoutLine(again);
    again.group->setX(x);
    again.group->setAlpha(0);
    _tweens.push_back(tweens().to(tweened<&UIControl::alpha, &UIControl::setAlpha>(again.group.get()), 1, 0.1,
                                  easing::linear, {.passed = -0.9}));
    rise(again, 1, 2, true);
}

ResourceAndXpChange::Line ResourceAndXpChange::addLine(const std::vector<OneResourceChangeData>& amounts) {
    Line line{_imgMaterial->framework().createGroup(), {}};
    line.group->setY(0);
    _lblValue->parent()->addChild(line.group);
    for (const auto& amount : amounts) line.entries.push_back(addEntry(*line.group, amount));
    return line;
}

ResourceAndXpChange::Entry ResourceAndXpChange::addEntry(UIGroup& line, const OneResourceChangeData& amount) {
    const Ref<Label> label = _lblValue->clone();
    const Ref<Image> icon = _imgMaterial->clone();
    line.addChild(label);
    line.addChild(icon);

    const bool isXp = amount.objectType == ObjectType::XP;
    // Without a picture for the reward, the copy keeps the one it was cloned with.
    if (const auto picture = rewardIcon(amount.objectType, amount.defId)) icon->setSkin(picture);
    label->setText((amount.amount > 0 ? "+" : "") + Utils::formatNumber(amount.amount));
    // The line's origin is the foot of the pictures: an icon 60 high sits at -60, and a text of 20
    // above it at -80.
    icon->setY(-icon->height());
    label->setY(-icon->height() - label->textHeight());
    return {label, icon, isXp ? CHANGE_XP_WIDTH : icon->width()};
}

void ResourceAndXpChange::Entry::place(double x) const {
    label->setX(x);
    icon->setX(x + (width() - icon->width()) / 2);
}

double ResourceAndXpChange::layoutLine(const Line& line) {
    double x = 0;
    for (const Entry& entry : line.entries) {
        entry.place(x);
        // Text widths of 70 and 80 over narrower pictures put the labels at 0 and 78, and the line
        // is 158 wide. A picture that needs more room than text and gap sets the step instead.
        x += std::max(entry.width() + CHANGE_ENTRY_GAP, entry.iconWidth);
    }
    return std::trunc(x - CHANGE_ENTRY_GAP);
}

void ResourceAndXpChange::rise(const Line& line, double delay, double fadeAt, bool closes) {
    UIGroup* const group = line.group.get();
    _tweens.push_back(tweens().to(tweened<&UIControl::y, &UIControl::setY>(group), -UIService::TWEEN_OFFSET_Y,
                                  CHANGE_RISE_SECONDS, easing::quadOut, {.passed = -delay}));
    _tweens.push_back(tweens().to(tweened<&UIControl::alpha, &UIControl::setAlpha>(group), 0, 1, easing::linear,
                                  {.passed = -fadeAt, .beside = true}));
    // The fade has to be the last tween added, as back() is the one whose end closes the view.
    if (closes) _tweens.back()->setOnComplete(on<&ResourceAndXpChange::close>(this));
}

}  // namespace brinvale
