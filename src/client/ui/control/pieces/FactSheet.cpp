/*
 * Looks components up by id and casts them to the interface that a writer needs, so that a missing
 * or unfitting one leaves a null and the write is skipped. The formatted writers end in text() or
 * fill(), and the two for changes also set visibility through show().
 */
#include "client/ui/control/pieces/FactSheet.h"

#include <cstdlib>

#include "client/game/utils/Utils.h"
#include "client/ui/control/pieces/Amounts.h"
#include "ui/base/Behaviours.h"
#include "ui/collections/UIStringMap.h"

namespace brinvale {

Value FactSheet::item(const std::string& id) const {
    const auto components = _view.componentsMap();
    return components ? components->itemFor(id) : Value();
}

void FactSheet::show(const std::string& id, bool visible) const {
    if (const auto control = find<IBaseControl>(id)) control->setVisible(visible);
    // "lblTax" leads on to "grpTax". It ends there, since that id does not begin with "lbl".
    if (id.starts_with("lbl")) show("grp" + id.substr(3), visible);
}

void FactSheet::text(const std::string& id, const std::string& text) const {
    if (const auto label = find<IHaveText>(id)) label->setText(text);
}

void FactSheet::fill(const std::string& id, const std::vector<Value>& values) const {
    if (const auto label = find<Object>(id)) _view.updateLocalizedProperty(label, "text", values);
}

void FactSheet::icon(const std::string& id, std::string_view materialId) const {
    if (const auto image = find<IHaveSkin>(id)) image->setSkin(materialIcon(materialId));
}

void FactSheet::bar(const std::string& id, double percent) const {
    const auto bar = find<IHaveProgress>(id);
    if (!bar) return;
    bar->setMin(0);
    bar->setMax(100);
    bar->setValue(percent);
}

void FactSheet::number(const std::string& id, double number) const { text(id, Utils::formatNumber(number)); }

void FactSheet::time(const std::string& id, std::int64_t seconds) const {
    text(id, Utils::createTimeString(0, seconds));
}

void FactSheet::gain(const std::string& id, double gain, bool visible) const {
    // A gain of 0 counts as positive here and reads "+ 0", unless the caller hides it.
    text(id, (gain < 0 ? "" : "+ ") + Utils::formatNumber(gain));
    show(id, visible);
}

void FactSheet::timeChange(const std::string& id, std::int64_t seconds) const {
    // The sign is a value of its own, so the time is formatted without one: -90 gives "-" and the
    // time for 90 seconds.
    fill(id, {seconds > 0 ? "+" : "-", Utils::createTimeString(0, std::abs(seconds))});
    show(id, seconds != 0);
}

}  // namespace brinvale
