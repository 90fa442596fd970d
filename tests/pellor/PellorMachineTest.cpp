#include "pellor/PellorMachine.h"

#include "base/Error.h"

using namespace brinvale;

namespace {

PellorMachine::States states(std::vector<std::string> names) {
    return std::make_shared<const std::vector<std::string>>(std::move(names));
}

PellorMachine::States numbered(int count) {
    std::vector<std::string> names;
    for (int i = 0; i < count; ++i) names.push_back("s" + std::to_string(i));
    return states(std::move(names));
}

/// A lamp whose light states can change. Writes down what it is told.
class Lamp : public Object {
public:
    const std::string& light() const { return _light; }
    void setLight(const std::string& light) {
        _light = light;
        history += light + " ";
        if (then) then();
    }
    std::string history;
    std::function<void()> then;

    const ClassTable& type() const override {
        static const ClassTable table = ClassTable::of<Lamp>("Lamp", Object::classTable())
                                            .property("light", "String", &Lamp::light, &Lamp::setLight);
        return table;
    }

private:
    std::string _light = "off";
};

/// A machine with the three groups that controls have, and a lamp.
struct Control {
    Ref<PellorMachine> machine = make<PellorMachine>();
    Ref<Lamp> lamp = make<Lamp>();

    Control() {
        for (auto group :
             {states({"enabled", "disabled"}), states({"unselected", "selected"}), states({"mouseOut", "mouseOver"})})
            machine->addStates(group);
        light("plain");
    }
    void light(const std::string& normal) {
        machine->setTarget(lamp);
        machine->setTargetProperty("light");
        machine->setDefaultValue(normal);
    }
};

template <class Call>
std::string errorOf(Call call) {
    try {
        call();
    } catch (const Error& error) {
        return error.message();
    }
    return "";
}

}  // namespace

TEST(PellorMachine, PacksGroupsIntoOneWord) {
    struct {
        std::size_t states;
        int bits;
    } sizes[] = {
        {1, 1}, {2, 1}, {3, 2}, {4, 2}, {5, 3}, {8, 3}, {9, 4}, {32, 5}, {33, 6}, {64, 6}, {65, 7},
    };
    for (auto& c : sizes) EXPECT_EQ(PellorMachine::requiredBits(c.states), c.bits) << c.states;

    auto machine = make<PellorMachine>();
    machine->addStates(states({"A", "B"}));
    machine->addStates(states({"C", "D", "E"}));
    struct {
        std::vector<std::string> states;
        PellorMachine::Key key, mask;
    } keys[] = {
        {{"B"}, 4, 4}, {{"E"}, 2, 3}, {{"B", "E"}, 6, 7}, {{"A", "C"}, 0, 0}, {{}, 0, 0}, {{"B", "nobody"}, 4, 4},
    };
    for (auto& c : keys) {
        EXPECT_EQ(machine->getStatesValue(c.states), c.key);
        EXPECT_EQ(machine->getMask(c.key), c.mask);
    }
}

TEST(PellorMachine, RefusesMoreThan32BitsAndStaysWhole) {
    auto machine = make<PellorMachine>();
    auto follower = make<PellorMachine>();
    follower->addStates(states({"on", "off"}));
    follower->addMachine(*machine);
    for (int i = 0; i < 5; ++i) machine->addStates(numbered(64));
    // The follower has one bit of its own, so it is full before the machine is.
    EXPECT_EQ(errorOf([&] { machine->addStates(numbered(4)); }), "Too many states");
    machine->addStates(states({"last", "one"}));
    follower->setState("off");
    machine->setState("one");
    EXPECT_EQ(follower->currentState(), 0x80000001u);
    EXPECT_EQ(errorOf([&] { machine->addStates(states({"too", "much"})); }), "Too many states");

    auto full = make<PellorMachine>();
    full->addMachine(*follower);
    EXPECT_EQ(full->currentState(), 0x80000001u);
}

TEST(PellorMachine, TheMostSignificantCombinationWins) {
    struct {
        std::vector<std::string> now;
        std::string light;
    } cases[] = {
        {{}, "plain"},
        {{"mouseOver"}, "over"},
        {{"selected", "mouseOver"}, "selected"},
        {{"disabled", "selected", "mouseOver"}, "disabled over"},
        {{"disabled", "selected"}, "disabled"},
    };
    for (auto& c : cases) {
        Control control;
        control.machine->setValue("over", {"mouseOver"});
        control.machine->setValue("selected", {"selected"});
        control.machine->setValue("disabled", {"disabled"});
        control.machine->setValue("disabled over", {"disabled", "mouseOver"});
        control.machine->setValue("never", {"enabled"});
        for (auto& state : c.now) control.machine->setState(state);
        if (c.now.empty()) {
            EXPECT_EQ(control.lamp->history, "");  // nobody sets what holds from the start
            continue;
        }
        EXPECT_EQ(control.lamp->light(), c.light);
        control.machine->setState(c.now.back());
        for (auto* state : {"enabled", "unselected", "mouseOut"}) control.machine->setState(state);
        EXPECT_EQ(control.lamp->light(), "plain");
    }
}

TEST(PellorMachine, FollowsALinkedMachine) {
    Control control;
    auto view = make<PellorMachine>();
    view->addStates(states({"default", "STORE", "MAP"}));
    control.machine->addMachine(*view);
    EXPECT_EQ(control.machine->getStatesValue({"disabled", "MAP"}), 18u);
    EXPECT_EQ(control.machine->getMask(18), 19u);

    control.machine->setValue("closed map", {"disabled", "MAP"});
    control.machine->setValue("store", {"STORE"});
    view->setState("STORE");
    view->setState("MAP");
    control.machine->setState("disabled");
    EXPECT_EQ(control.lamp->history, "store plain closed map ");
    EXPECT_EQ(errorOf([&] { control.machine->setState("STORE"); }), "New state unknown.");

    view->dispose(true);
    EXPECT_EQ(control.machine->currentState(), 4u);
}

TEST(PellorMachine, SurvivesWhatItsTargetsDo) {
    Control control;
    control.machine->setValue("over", {"mouseOver"});
    auto other = make<Lamp>();
    control.machine->setTarget(other);
    control.machine->setDefaultValue("plain");
    control.machine->setValue("over", {"mouseOver"});

    // The first lamp changes the state back while it is being set.
    control.lamp->then = [&] {
        control.lamp->then = nullptr;
        control.machine->setState("mouseOut");
    };
    control.machine->setState("mouseOver");
    EXPECT_EQ(control.lamp->light(), "plain");
    EXPECT_EQ(other->history, "");

    // A disposed target is left alone, and one that ends the machine ends the pass.
    other->dispose();
    control.lamp->then = [&] { control.machine->dispose(); };
    control.machine->setState("mouseOver");
    EXPECT_EQ(control.lamp->light(), "over");
    EXPECT_EQ(other->history, "");
}

TEST(PellorMachine, SaysWhatIsMissing) {
    auto machine = make<PellorMachine>();
    auto lamp = make<Lamp>();
    machine->addStates(states({"day", "night"}));
    EXPECT_EQ(errorOf([&] { machine->addStates(nullptr); }), "States are null.");
    EXPECT_EQ(errorOf([&] { machine->addStates(states({})); }), "States are empty.");
    EXPECT_EQ(errorOf([&] { machine->setValue("x", {"night"}); }), "Target must be set.");
    machine->setTarget(lamp);
    EXPECT_EQ(errorOf([&] { machine->setDefaultValue("x"); }), "Property name must be set.");
    machine->setTargetProperty("light");
    machine->setValue("bright", {"night"});
    machine->setState("night");
    EXPECT_EQ(errorOf([&] { machine->setState("day"); }), "Default property missing for light on target [Lamp]");
}

TEST(PellorMachine, ForgetsARemovedGroup) {
    Control control;
    const auto weather = states({"sun", "rain", "fog"});
    control.machine->addStates(weather);
    control.machine->setValue("over", {"mouseOver"});
    control.machine->setValue("wet", {"rain"});
    control.machine->setState("rain");
    control.machine->setState("mouseOver");
    control.machine->removeStates(states({"sun", "rain", "fog"}));  // only the very list counts
    EXPECT_EQ(control.machine->currentState(), 5u);
    control.machine->removeStates(weather);
    EXPECT_EQ(control.machine->currentState(), 1u);
    EXPECT_EQ(control.machine->getStateFor(control.lamp.get(), "light"), 1u);
}
