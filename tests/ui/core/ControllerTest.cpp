/*
 * Checks that a controller listens just as long as the phase in which it subscribed, and that its
 * component fields follow the view. The test controller writes its life into a string owned by the
 * test, so calls and heard events can be compared in order. A signal stands for what is mapped in
 * start and an event dispatcher for what is mapped in create, which lets the two phases be told
 * apart.
 */
#include "ui/Headless.h"
#include "ui/base/UIController.h"
#include "ui/base/UIError.h"

using namespace brinvale;

namespace {

/// A view of two labels.
class Row : public Object, public IView {
public:
    // Puts the labels into the group and also into the map under their ids, because fields are
    // filled from the map. There is no lblMissing, on which the mapper test relies.
    explicit Row(headless::Screen& screen) : _root(screen.group({1, 2, 30, 40})) {
        for (auto* id : {"lblName", "lblPrice"}) {
            const auto label = screen->createLabel();
            _root->addChild(label);
            components->add(id, label);
        }
    }
    Ref<IBaseControl> root() const override { return _root; }
    Ref<UIStringMap> componentsMap() const override { return components; }
    std::string currentState() const override { return "default"; }
    void setCurrentState(const std::string&) override {}
    void changeStateToDefault() override {}
    bool isCurrentState(const std::string&) const override { return false; }
    std::vector<std::string> currentStates() const override { return {}; }
    std::vector<std::string> states() const override { return {}; }
    void updateLocalizedProperty(const Ref<Object>&, const std::string&, const std::vector<Value>&) override {}
    void dispose() override { Object::dispose(); }

    Ref<UIStringMap> components = make<UIStringMap>();

private:
    Ref<UIGroup> _root;
};

/// Listens in both phases and writes down its life.
class RowController : public UIController {
public:
    // Ties the fields to component ids before a view exists; setView fills them later. The three
    // references belong to the test, which has to keep their targets alive while they are used.
    RowController(std::string& life, UISignal<>& signal, EventDispatcher& model)
        : life(life), signal(signal), model(model) {
        bind("lblName", lblName);
        bind("lblMissing", lblMissing);
        bind("lblPrice", lblPrice);
    }
    void setView(const Ref<IView>& view) override {
        life += "view ";
        UIController::setView(view);
    }
    void setData(const Value& data) override {
        life += "data ";
        UIController::setData(data);
    }
    void create() override {
        life += "create ";
        mapListener(model, "UPDATED", on<&RowController::hear>(this));
        mapListener(model, "UPDATED", on<&RowController::stop>(this));  // refused: one listener for a type
    }
    void start() override {
        life += "start ";
        mapSignal(signal, on<&RowController::hear>(this));
        // The repeated mapping has no effect. Were it kept, a started controller would be heard
        // three times a round instead of twice, once from the signal and once from the model.
        mapSignal(signal, on<&RowController::hear>(this));
    }
    void stop() override { life += "stop "; }
    void destroy() override { life += "destroy "; }
    void hear() { life += "heard "; }

    std::string& life;
    UISignal<>& signal;
    EventDispatcher& model;
    Component<Label> lblName, lblMissing;
    Component<IHaveText> lblPrice;
};

}  // namespace

TEST(UIController, ListensOnlyWhileItsPhaseLasts) {
    headless::Screen screen;
    std::string life;
    auto signal = std::make_unique<BrinvaleSignal<>>();  // would keep the same listener twice
    const auto model = make<EventDispatcher>();
    const auto row = make<RowController>(life, *signal, *model);
    // After each step the signal and then the model are dispatched once. Created hears the model
    // alone, started hears both, and stopping drops the signal but keeps the model. Mapping
    // outside a phase subscribes nothing, and disposing twice does no more than disposing once.
    const struct {
        const char* what;
        std::function<void()> act;
        const char* life;
    } steps[] = {
        {"without a phase", [&] { row->mapSignal(*signal, on<&RowController::hear>(row.get())); }, ""},
        {"created", [&] { row->setCreated(), row->create(); }, "create heard "},
        {"started", [&] { row->setStarted(true), row->start(); }, "start heard heard "},
        {"stopped", [&] { row->stop(), row->setStarted(false); }, "stop heard "},
        {"started again", [&] { row->setStarted(true), row->start(); }, "start heard heard "},
        {"over", [&] { row->setStarted(false), row->setDisposed(), row->setDisposed(); }, ""},
    };
    for (auto& step : steps) {
        life.clear();
        step.act();
        signal->dispatch();
        model->dispatch("UPDATED");
        EXPECT_EQ(life, step.life) << step.what;
    }
    // The signal may go before the one who listens.
    row->setStarted(true);
    row->start();
    // Ending the phase afterwards must not reach for the signal that is already gone.
    signal = nullptr;
    row->setStarted(false);
}

TEST(UIController, BringsATraitToItsOwnPhase) {
    headless::Screen screen;
    std::string life;
    UISignal0 signal;
    const auto model = make<EventDispatcher>();
    const auto owner = make<UIController>();
    const auto trait = make<RowController>(life, signal, *model);
    const auto view = make<Row>(screen);
    EXPECT_FALSE(owner->viewBounds());
    owner->setView(view);
    owner->setCreated();
    owner->setData(7);
    owner->setStarted(true);
    // The owner is fully started, so the trait is led through the same stages in order: view,
    // create, data, start. Removing it later ends both its subscriptions.
    owner->addTrait(trait);
    EXPECT_EQ(life, "view create data start ");
    EXPECT_EQ(owner->viewBounds(), (UIRectangle{1, 2, 30, 40}));
    EXPECT_EQ(owner->removeTrait(trait), trait);
    EXPECT_EQ(owner->removeTrait(trait), nullptr);
    life.clear();
    signal.dispatch();
    model->dispatch("UPDATED");
    EXPECT_EQ(life, "");
}

TEST(ComponentsMapper, FillsTheFieldsThatTheViewHas) {
    headless::Screen screen;
    std::string life;
    UISignal0 signal;
    const auto model = make<EventDispatcher>();
    const auto row = make<RowController>(life, signal, *model);
    // A field can't be used before a view has filled it; it throws instead of following a null
    // pointer.
    EXPECT_THROW(row->lblName->setText(""), UIError);
    row->setView(make<Row>(screen));
    row->lblName->setText("Gull");
    row->lblPrice->setText("12");
    EXPECT_FALSE(row->lblMissing);
    try {
        // Setting the view tolerated the absent component, so the error comes at the first use and
        // names the id.
        row->lblMissing->setText("");
        ADD_FAILURE();
    } catch (const UIError& error) {
        EXPECT_EQ(error.message(), "The view has no component 'lblMissing'");
    }
    row->setView(nullptr);
    EXPECT_FALSE(row->lblName);
}
