/*
 * Lays ships out in a grid that fits the viewport and draws them through a camera group of its
 * own. onAttach() registers the instance, sorts the definitions and listens for resizes and keys.
 * start() puts up the sheet and halts the current screen, and stop() undoes both; the sheet's
 * presence is also the mark of being shown. Turning a page ends in onResize(), which builds ships,
 * names and buttons anew.
 */
#include "client/ui/control/tester/ShipOverviewScreen.h"

#include <algorithm>

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "client/model/vessels/ShipModel.h"
#include "client/render/BaseScreen.h"
#include "client/render/Space.h"
#include "client/render/actor/ShipView.h"
#include "client/service/localization/Localization.h"
#include "client/ui/UIService.h"
#include "client/ui/debug/DebugLayer.h"
#include "client/ui/debug/LayerManager.h"
#include "client/utils/CameraGroup.h"
#include "engine/Camera.h"
#include "engine/Engine.h"
#include "engine/display/Stage.h"
#include "engine/display/TextField.h"

namespace brinvale {

namespace {

constexpr int OVERVIEW_BACKGROUND = 0x155694, OVERVIEW_BUTTON_COLOR = 0xFF0000;
// Cells grow beyond this to fill the viewport. One narrower than 330 or lower than 160 holds no
// cell at all.
constexpr int LEAST_CELL_WIDTH = 330, LEAST_CELL_HEIGHT = 160;
constexpr double PAGE_BUTTON_WIDTH = 40, OVERVIEW_BUTTON_SIDE = 30;
constexpr double OVERVIEW_HEADING = 65, NAME_BELOW_SHIP = 15;

}  // namespace

void ShipOverviewScreen::onAttach() {
    if (context().shipOverview()) throw Error("ShipOverviewScreen is singleton!");
    GameContext::setValue(refOf(this));
    const auto eye = make<Node>();
    _camera = eye->setComponent(make<Camera>());
    _camera->setGroup(CameraGroup::SHIP_OVERVIEW_SCREEN);
    node()->addChild(eye);
    node()->setCameraGroup(CameraGroup::SHIP_OVERVIEW_SCREEN);
    node()->setMouseEnabled(false);

    _definitions = context().definitions().listOf<ShipDefinition>(ObjectType::SHIP);
    // Ships with an equal shopOrderId keep the order in which the database listed them.
    std::ranges::stable_sort(_definitions, {}, &ShipDefinition::shopOrderId);
    context().gpu().context().onResize.add(on<&ShipOverviewScreen::onResize>(this));
    context().gpu().context().onKeyUp.add(on<&ShipOverviewScreen::onKeyUp>(this));
}

void ShipOverviewScreen::start() {
    // toggleUIVisible() flips, so each start needs exactly one stop. The checks of isRendered() in
    // both methods keep them paired.
    if (isRendered()) return;
    LayerManager::layer().addChildAt(_sheet = make<Sprite>(), 0);
    if (BaseScreen* screen = BaseScreen::currentScreen(); screen && screen->isRendered()) {
        // Held weakly, so a screen that goes away meanwhile isn't kept alive; stop() then has
        // nothing to start again.
        _lastScreen = weakOf(screen);
        screen->stop();
    }
    context().ui().toggleUIVisible();
    context().gpu().setBackground(OVERVIEW_BACKGROUND);
    onResize();
}

void ShipOverviewScreen::stop() {
    if (!isRendered()) return;
    // The field is emptied before the sheet is disposed of, so isRendered() is false by then and a
    // nested stop() would return at once.
    std::exchange(_sheet, nullptr)->dispose();
    _ships.clear();
    if (const auto screen = std::exchange(_lastScreen, {}).lock()) screen->start();
    context().ui().toggleUIVisible();
}

void ShipOverviewScreen::render(const Camera&, Batcher& batcher) {
    for (const auto& ship : _ships) ship->render(batcher, space::cameraMatrix(), Engine::instance().frameTime());
}

void ShipOverviewScreen::onKeyUp(KeyEvent& key) {
    if (!isRendered() || context().nativeStage().isWriting()) return;
    if (key.code == keys::ESCAPE) stop();
    if (key.code == keys::LEFT) previousPage();
    if (key.code == keys::RIGHT) nextPage();
}

void ShipOverviewScreen::turnTo(int page) {
    // A larger viewport can leave _page beyond the last page, and the way back must stay open.
    // With _page 5 and _pages 3, turning to 4 passes because it is no step forward, while 6 is
    // refused.
    if (page < 0 || (page > _page && page >= _pages)) return;
    _page = page;
    onResize();
}

void ShipOverviewScreen::onResize() {
    if (!isRendered()) return;
    const int width = context().gpu().context().width(), height = context().gpu().context().height();
    // With the camera on the viewport's middle, addShip() can use one point for both the ship and
    // its name on the sheet.
    _camera->setPosition(width / 2.0, height / 2.0);
    _ships.clear();
    _sheet->removeChildren();
    _sheet->setFill(context().gpu().context().safeArea(), 0, 0);

    // At 1000 by 500 this gives 3 columns, 3 rows and 9 cells, so 20 ships need (20 + 8) / 9 = 3
    // pages. Without cells there are 0 pages and the loop doesn't run, which keeps its divisions
    // from meeting a zero.
    const int columns = width / LEAST_CELL_WIDTH, rows = height / LEAST_CELL_HEIGHT, cells = columns * rows;
    const int count = static_cast<int>(_definitions.size());
    _pages = cells > 0 ? (count + cells - 1) / cells : 0;
    // In that example cell 4 lies in column 1 and row 1, at x = 333 * 1.5 = 499.5 and y = 166 *
    // 1.75 = 290.5.
    for (int cell = 0; cell < cells && _page * cells + cell < count; ++cell)
        addShip(_definitions[_page * cells + cell],
                {(width / columns) * (cell % columns + 0.5), (height / rows) * (cell / columns + 0.75)});

    const double side = OVERVIEW_BUTTON_SIDE, bottom = height - side;
    addButton({width - side, 0, side, side}, on<&ShipOverviewScreen::stop>(this));
    if (_page > 0) addButton({0, bottom, PAGE_BUTTON_WIDTH, side}, on<&ShipOverviewScreen::previousPage>(this));
    if (_page < _pages - 1)
        addButton({width - PAGE_BUTTON_WIDTH, bottom, PAGE_BUTTON_WIDTH, side},
                  on<&ShipOverviewScreen::nextPage>(this));
}

void ShipOverviewScreen::addButton(const Rect& area, const Callback<>& action) {
    const auto button = make<Sprite>();
    button->setFill(area, OVERVIEW_BUTTON_COLOR);
    button->setButton(true);
    button->onClick().add(on(this, "press", action));
    _sheet->addChild(button);
}

void ShipOverviewScreen::addShip(const Ref<ShipDefinition>& definition, const Point& place) {
    const auto model = make<ShipModel>(definition, "fake", definition->totalLevels(), definition->totalLevels(), "");
    model->setState(ShipModel::FROM_DOCKS);
    model->setPosition(place.x, place.y);
    _ships.emplace_back(make<ShipView>(model))->setRotationZ(OVERVIEW_HEADING);

    const auto name = make<TextField>();
    name->setDefaultFormat(
        {.font = "Verdana", .size = 10, .color = 0xFFFFFF, .bold = true, .align = TextAlign::CENTER});
    name->setText(localized(definition->nameLoc()) + "(" + definition->defId() + ")");
    name->setAutoSize(TextAlign::LEFT);
    // The width depends on the text and its format, so this comes after both: a name 80 wide at x
    // 500 starts at 460.
    name->setX(place.x - name->width() / 2);
    name->setY(place.y + NAME_BELOW_SHIP);
    _sheet->addChild(name);
}

}  // namespace brinvale
