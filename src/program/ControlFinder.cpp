/*
 * Finds controls in the open windows by path, lists those that can be pressed, and sends taps.
 * Paths are resolved window by window from the top, through nested views and the rows of lists.
 * Whether a control can be pressed is decided at its middle: that point must lie in the window,
 * and what is hit there must belong to the control. Looking is not without effect, as finding a
 * row may scroll its list and placeToPress may move other scrollers.
 */
#include "ControlFinder.h"

#include <ranges>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/utils/Texts.h"
#include "client/outer_ui/OuterUIScreen.h"
#include "engine/GuiElement.h"
#include "engine/display/Stage.h"
#include "platform/Platform.h"
#include "ui/View.h"
#include "ui/base/OnShow.h"
#include "ui/base/UIFramework.h"
#include "ui/controls/NestedView.h"
#include "ui/lists/ListControl.h"
#include "ui/lists/Slider.h"

namespace brinvale {

namespace {

// The view's own components come before those of nested views, so an outer id hides the same id
// further in. Nested views are searched depth first.
Ref<IBaseControl> componentIn(const IView& view, std::string_view id) {
    const auto components = view.componentsMap();
    if (!components) return nullptr;
    if (auto own = components->itemFor<IBaseControl>(id)) return own;
    for (const auto& [name, component] : *components)
        if (const auto nested = component.asObject<NestedView>())
            if (auto found = componentIn(*nested, id)) return found;
    return nullptr;
}

/// The row of a list, or the child of any other scroller.
Ref<IBaseControl> rowOf(Scroller& scroller, std::string_view number) {
    const int index = parseLeadingInt(number);
    // The number is written back and compared, so that only a plain index passes: "02" and "2x"
    // find nothing.
    if (toText(index) != number || index < 0) return nullptr;
    auto* list = dynamic_cast<ListControl*>(&scroller);
    if (!list) return index < scroller.numChildren() ? scroller.getChildAt(index) : nullptr;
    if (!list->dataProvider() || index >= list->dataProvider()->length()) return nullptr;
    const int before = list->scrollPosition();
    list->scrollToItem(index, 0, ListControl::CENTER);
    // Rows that are filled anew have their buttons in place only after a frame.
    if (list->scrollPosition() != before) list->framework().stage().frame.dispatch();
    // The pool need not be in the order of the data, so each row is asked for its index.
    for (const auto& row : list->rendererPool())
        if (row->index() == index) return row->view();
    return nullptr;
}

// For "lstShips/2/btnSend" the window gives lstShips, rowOf gives its row 2, and the search for
// btnSend goes on in that row's view. Once a step finds nothing, the casts of the null control
// keep the result null to the end.
Ref<IBaseControl> controlAt(const IView& window, std::string_view path) {
    const auto steps = split(path, '/');
    Ref<IBaseControl> control = componentIn(window, steps.front());
    for (const std::string_view step : steps | std::views::drop(1)) {
        const auto list = std::dynamic_pointer_cast<Scroller>(control);
        const auto view = std::dynamic_pointer_cast<IView>(control);
        control = list ? rowOf(*list, step) : view ? componentIn(*view, step) : nullptr;
    }
    return control;
}

Point middleOf(const IBaseControl& control) {
    return control.localToGlobal({control.width() / 2, control.height() / 2});
}

/// Whether one of the two holds the other.
template <class Part>
bool areOfOneLine(const Ref<Part>& one, const Ref<Part>& other) {
    // A part also holds itself. If either part is null the answer is false, so a point where
    // nothing is hit counts as covered in isCovered.
    const auto holds = [](const Ref<Part>& outer, Ref<Part> inner) {
        while (inner && inner != outer) inner = inner->parent();
        return inner != nullptr;
    };
    return holds(one, other) || holds(other, one);
}

// The two points are the same place in two measures: the display list is asked in pixels, the GUI
// elements in the stage's own units. For a control made of GUI elements, anything on the display
// list at that pixel covers it.
bool isCovered(const IBaseControl& control, const Point& middle, const Point& pixel) {
    const auto onDisplayList = Stage::current()->objectAt(pixel);
    if (const auto object = std::dynamic_pointer_cast<DisplayObject>(control.nativePart()))
        return !areOfOneLine(object, onDisplayList);
    const auto element = std::dynamic_pointer_cast<GuiElement>(control.nativePart());
    auto root = element;
    while (root->parent()) root = root->parent();
    return onDisplayList || !areOfOneLine(element, root->pick(middle));
}

/// A scroller's content knows only the groups above it, so the scrollers are asked what they hold.
void scrollTo(const IBaseControl& control, const IView& view) {
    if (!view.componentsMap()) return;
    for (const auto& [id, component] : *view.componentsMap()) {
        if (const auto nested = component.asObject<NestedView>()) scrollTo(control, *nested);
        const auto scroller = component.asObject<Scroller>();
        // Lists are passed over here; rowOf scrolls those by index.
        if (!scroller || component.asObject<ListControl>()) continue;
        auto above = control.parent();
        while (above && above->nativePart() != scroller->nativePart()) above = above->parent();
        if (!above) continue;
        const Point from = middleOf(*scroller), to = middleOf(control);
        // A control whose middle is already within the scroller is left where it is. Otherwise the
        // distance between the middles is added: with a height of 400 and middles at 300 and 700,
        // the position grows by 400.
        if (std::abs(to.x - from.x) < scroller->width() / 2 && std::abs(to.y - from.y) < scroller->height() / 2)
            continue;
        scroller->setScrollPosition(scroller->scrollPosition() +
                                    toInt32(scroller->isHorizontal() ? to.x - from.x : to.y - from.y));
    }
}

Point pixelOf(IBaseControl& control) {
    const double scale = dynamic_cast<UIControl&>(control).framework().deviceScale();
    const Point middle = middleOf(control);
    return {middle.x * scale, middle.y * scale};
}

bool isInWindow(const Point& pixel) {
    return Rect{0, 0, Stage::current()->width(), Stage::current()->height()}.contains(pixel);
}

/// Ids are known to views, not to controls.
std::string idIn(const IView& view, const IBaseControl& control) {
    // Only this view's own components are compared, by address. A control without an id gives an
    // empty text, so its name in the list ends with the slash.
    if (view.componentsMap())
        for (const auto& [id, component] : *view.componentsMap())
            if (component.asObject<IBaseControl>().get() == &control) return id;
    return "";
}

void gatherPressable(const Ref<IBaseControl>& control, const IView& view, std::string_view window,
                     std::vector<Pressable>& found) {
    // A hidden control ends the search of its whole branch. One that is covered or outside the
    // window is merely not listed, and its children are still visited.
    if (!control || !control->visible()) return;
    IBaseControl* const it = control.get();
    const bool answers = dynamic_cast<IHaveInteraction*>(it) || dynamic_cast<Slider*>(it) ||
                         dynamic_cast<Scroller*>(it) || dynamic_cast<TextInput*>(it);
    if (answers)
        if (const Point pixel = pixelOf(*it); isInWindow(pixel) && !isCovered(*it, middleOf(*it), pixel))
            found.push_back({std::string(window) + "/" + idIn(view, *it), pixel, control});

    // Below a nested view, ids are looked up in that view, while the nested view itself was named
    // by the outer one.
    const auto* nested = dynamic_cast<IView*>(it);
    if (const auto* whole = dynamic_cast<GroupUIControl*>(it))
        gatherPressable(whole->container(), nested ? *nested : view, window, found);
    else if (const auto* group = dynamic_cast<ICanHaveChildren*>(it))
        for (int i = 0; i < group->numChildren(); ++i) gatherPressable(group->getChildAt(i), view, window, found);
}

}  // namespace

std::vector<UIService::Shown> openViews() {
    // Before a game exists there is no context to ask, and the outer screens alone make up the
    // result.
    const auto* ui = GameContext::exists() ? context().find<UIService>() : nullptr;
    auto views = ui ? ui->shownViews() : std::vector<UIService::Shown>();
    for (const auto& screen : OuterUIScreen::shown())
        if (screen->view()) views.push_back({screen->modelName(), screen->view()});
    return views;
}

Ref<IBaseControl> findControl(const std::string& path) {
    Ref<IBaseControl> hidden;
    const auto views = openViews();
    for (const auto& open : views | std::views::reverse) {
        const std::string_view name = open.modelName;
        const bool namesWindow = path.starts_with(std::string(name) + "/");
        // In the window outOfGems, "outOfGems/btnClose" is looked up as "btnClose". In other
        // windows the full path is tried, with outOfGems taken as an id.
        const auto control = controlAt(*open.view, std::string_view(path).substr(namesWindow ? name.size() + 1 : 0));
        if (control && isOnShow(*control)) return control;
        // The topmost match that isn't on show is kept in case no window has a visible one, so a
        // caller can tell hidden from absent.
        if (!hidden) hidden = control;
    }
    return hidden;
}

std::vector<Pressable> pressableControls() {
    std::vector<Pressable> found;
    for (const auto& open : openViews()) gatherPressable(open.view->root(), *open.view, open.modelName, found);
    return found;
}

Point placeToPress(IBaseControl& control) {
    if (!isOnShow(control)) throw Error("it is hidden");
    // Scrolling moves the control, so its pixel is computed only afterwards.
    for (const auto& open : openViews()) scrollTo(control, *open.view);
    const Point pixel = pixelOf(control);
    if (!isInWindow(pixel)) throw Error("it lies outside the window");
    if (isCovered(control, middleOf(control), pixel)) throw Error("something else lies on it");
    return pixel;
}

void tapAt(const Point& pixel) {
    platform().window()->move(pixel.x, pixel.y);
    platform().window()->press(pixel.x, pixel.y);
    platform().window()->release(pixel.x, pixel.y);
}

}  // namespace brinvale
