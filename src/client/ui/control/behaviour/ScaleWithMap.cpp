/*
 * Scales the controls of a window with the zoom of the map's camera. getComponentsAndUpdate()
 * records the controls' positions, sizes, row spacing and font sizes, and camera updates then
 * multiply those records by one factor. Because the records stay untouched, repeated zooming adds
 * up no rounding errors. start() forgets them, so getComponentsAndUpdate() has to be called after
 * it, once the view looks as it should at the largest zoom.
 */
#include "client/ui/control/behaviour/ScaleWithMap.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/service/screens/IWorldScreen.h"
#include "client/ui/UIService.h"
#include "ui/base/UITextFormat.h"
#include "ui/base/layout/GroupLayouts.h"
#include "ui/base/layout/UILayoutData.h"

namespace brinvale {

namespace {

// A floor for the factor: with a largest zoom of 2, a zoom of 0.4 gives 0.2 and is raised to 0.3.
constexpr double SMALLEST_MAP_FACTOR = 0.3;
constexpr double LABELS_ABOVE = 0.75;  // of the largest zoom

Ref<UILayout> rowLayoutOf(const IBaseControl& control) {
    const auto* group = dynamic_cast<const ICanHaveChildren*>(&control);
    return group ? std::dynamic_pointer_cast<HorizontalLayout>(group->layout()) : nullptr;
}

}  // namespace

ScaleWithMap::ComponentData::ComponentData(Ref<IBaseControl> of)
    : control(std::move(of)),
      label(std::dynamic_pointer_cast<Label>(control)),
      row(rowLayoutOf(*control)),
      area{control->x(), control->y(), control->width(), control->height()} {
    if (const auto& data = control->layoutData())
        sides = {data->left(), data->top(), data->right(), data->bottom(), data->horizontal(), data->vertical()};
    if (row) spaces = {row->paddingLeft(), row->paddingRight(), row->gap()};
    if (label && label->textFormat()) fontSize = label->textFormat()->size();
}

void ScaleWithMap::ComponentData::place(double factor) const {
    const auto data = control->layoutData();
    if (!data) return control->setX(area.x * factor), control->setY(area.y * factor);
    control->setLayoutData(nullptr);  // so that it is laid out once
    data->setLeft(sides[0] * factor);
    data->setTop(sides[1] * factor);
    data->setRight(sides[2] * factor);
    data->setBottom(sides[3] * factor);
    data->setHorizontal(sides[4] * factor);
    data->setVertical(sides[5] * factor);
    control->setLayoutData(data);
}

// A row gets new paddings, gap and height, but no width, which follows from its content. A label
// changes by its font size alone: 25 at a factor of 0.5 gives 12.5, rounded up to 13.
void ScaleWithMap::ComponentData::size(double factor) const {
    if (row) {
        row->setPaddingLeft(spaces[0] * factor), row->setPaddingRight(spaces[1] * factor);
        row->setGap(spaces[2] * factor);
        return control->setHeight(area.height * factor);
    }
    if (!label) return control->setWidth(area.width * factor), control->setHeight(area.height * factor);
    const auto format = label->textFormat();
    const int size = toInt32(roundHalfUp(fontSize * factor));
    if (!format || size == format->size()) return;
    // Read before the format is set and put back afterwards, so that a colour given to the label
    // itself outlasts the change of format.
    const int textColor = label->textColor();
    format->setSize(size);
    label->setTextFormat(format);
    label->setTextColor(textColor);
}

void ScaleWithMap::start() {
    BaseViewController::start();
    _componentData.clear();
    IWorldScreen* map = context().ui().currentScreen();
    if (!map) return;
    _map = weakOf(map);
    mapSignal(map->onCameraUpdate(), on<&ScaleWithMap::onCameraUpdate>(this));
}

void ScaleWithMap::getComponentsAndUpdate() {
    if (!_componentData.empty()) return;
    for (const auto& [id, component] : *view()->componentsMap()) {
        // Hidden labels are left out because onCameraUpdate() sets the visibility of those it
        // knows, and would bring them to light at a near zoom.
        const auto control = component.asObject<IBaseControl>();
        if (control && (control->visible() || !component.asObject<Label>())) _componentData.emplace_back(control);
    }
    _lastScale.reset();  // the camera may have moved before there was anything to scale
    onCameraUpdate();
}

void ScaleWithMap::onCameraUpdate() {
    const auto map = _map.lock();
    // An unchanged zoom ends it here, so merely moving the camera costs no new layout.
    if (!map || std::exchange(_lastScale, map->cameraZoom()) == map->cameraZoom()) return;
    const double factor = std::max(SMALLEST_MAP_FACTOR, map->cameraZoom() / map->maxScale());
    // At exactly 0.75, such as a zoom of 1.5 out of 2, the labels are still hidden. Controls that
    // come and go with them are neither placed nor sized while hidden; the update that shows them
    // again does both.
    const bool showsLabels = factor > LABELS_ABOVE;
    for (const ComponentData& data : _componentData) {
        const bool goesWithLabels = data.label || std::ranges::count(_withLabels, data.control);
        if (goesWithLabels) data.control->setVisible(showsLabels);
        // A hidden label keeps its place in the row: others may hang on it.
        if (showsLabels || !goesWithLabels || data.label) data.place(factor);
        if (showsLabels || !goesWithLabels) data.size(factor);
    }
}

}  // namespace brinvale
