/*
 * Pins down who hears a signal or an event when listeners come, go, throw or die while it is being
 * told, and how long objects and their callbacks last. Witnesses append their letters to one
 * shared string, so a text such as "ABD" is both who was called and in what order. The two kinds
 * of signal share one table, since they differ mostly in what a change during a dispatch does to
 * the dispatch that is running.
 */
#include <string>

#include "base/EventDispatcher.h"
#include "base/Signal.h"
#include "base/Turn.h"
#include "base/Uncaught.h"

using namespace brinvale;

namespace {

/// Writes down who was called, and does something the first time.
class Witness : public Object {
public:
    Witness(std::string& calls, std::string name) : _calls(calls), _name(std::move(name)) {}
    void hear() {
        _calls += _name;
        // Emptied before it is called, or a change that dispatches again would come back here
        // without end.
        if (auto once = std::exchange(then, nullptr)) once();
    }
    std::function<void()> then;

private:
    std::string& _calls;
    std::string _name;
};

// The order of the members matters: the witnesses keep a reference to calls, and the callbacks are
// made from the witnesses.
struct Cast {
    std::string calls;
    Ref<Witness> a = make<Witness>(calls, "A"), b = make<Witness>(calls, "B"), c = make<Witness>(calls, "C"),
                 d = make<Witness>(calls, "D");
    Callback<> A = on<&Witness::hear>(a.get()), B = on<&Witness::hear>(b.get()), C = on<&Witness::hear>(c.get()),
               D = on<&Witness::hear>(d.get());

    /// What one dispatch calls.
    template <class Signal>
    std::string told(Signal& signal) {
        calls.clear();
        signal.dispatch();
        return calls;
    }
};

struct ValueEvent : Event {
    ValueEvent(std::string_view type, int value) : Event(type), value(value) {}
    int value;
};

}  // namespace

// UISignal still tells C after its removal and tells an added D at once, unless removeAll() came
// first. BrinvaleSignal drops the removed at once and tells D from the next dispatch, except with
// addOnce(). A listener whose object is gone is skipped by both.
TEST(Signals, ChangesDuringADispatchFollowEachSignalsOwnRule) {
    // What B does while A, B and C are being told; what that dispatch calls, and the next one.
    struct {
        const char* what;
        std::function<void(Cast&, UISignal<>&)> change;
        const char *ui, *uiNext, *game, *gameNext;
    } cases[] = {
        {"removes C and adds D", [](Cast& x, auto& s) { s.remove(x.C), s.add(x.D); }, "ABCD", "ABD", "AB", "ABD"},
        {"removes itself", [](Cast& x, auto& s) { s.remove(x.B); }, "ABC", "AC", "ABC", "AC"},
        {"removes everyone", [](Cast&, auto& s) { s.removeAll(); }, "ABC", "", "AB", ""},
        {"starts afresh with D", [](Cast& x, auto& s) { s.removeAll(), s.add(x.D); }, "ABC", "D", "AB", "D"},
        {"removes C and adds it again", [](Cast& x, auto& s) { s.remove(x.C), s.add(x.C); }, "ABC", "ABC", "AB", "ABC"},
        {"adds D for one dispatch", [](Cast& x, auto& s) { s.addOnce(x.D); }, "ABCD", "ABC", "ABCD", "ABC"},
        {"lets C go", [](Cast& x, auto&) { x.c = nullptr; }, "AB", "AB", "AB", "AB"},
        {"tells everyone again", [](Cast&, auto& s) { s.dispatch(); }, "ABABCC", "ABC", "ABABCC", "ABC"},
    };
    for (auto& test : cases) {
        // Each signal gets witnesses of its own, because a change may release one of them or use
        // up its one action.
        auto play = [&](UISignal<>& signal, const char* now, const char* next) {
            Cast cast;
            for (auto* listener : {&cast.A, &cast.B, &cast.C}) signal.add(*listener);
            // B acts when A has been told and C hasn't. For a nested dispatch that gives A, B,
            // then the inner A, B, C, then the outer C: "ABABCC".
            cast.b->then = [&] { test.change(cast, signal); };
            EXPECT_EQ(cast.told(signal), now) << test.what;
            EXPECT_EQ(cast.told(signal), next) << test.what << ", then";
        };
        UISignal0 ui;
        BrinvaleSignal<> game;
        play(ui, test.ui, test.uiNext);
        play(game, test.game, test.gameNext);
    }
}

// UISignal ignores a second add() and refuses addOnce() for a listener it has. BrinvaleSignal
// counts registrations, so B is told twice, and remove() takes away just one of them.
TEST(Signals, DifferInWhatASecondRegistrationMeans) {
    Cast cast;
    UISignal0 ui;
    ui.add(cast.A), ui.add(cast.A);
    EXPECT_EQ(cast.told(ui), "A");
    EXPECT_THROW(ui.addOnce(cast.A), Error);

    BrinvaleSignal<> game;
    game.addOnce(cast.A), game.add(cast.B), game.add(cast.B);
    EXPECT_EQ(cast.told(game), "BBA") << "callbacks for one dispatch come last";
    game.remove(cast.B);
    EXPECT_EQ(cast.told(game), "B");
}

// The error reaches the caller of dispatch(), yet the removal made before it holds, and the signal
// can be dispatched again.
TEST(Signals, SurviveAnErrorOfAListener) {
    Cast cast;
    UISignal0 signal;
    signal.add(cast.A), signal.add(cast.B);
    cast.a->then = [&] {
        signal.remove(cast.B);
        throw Error("broken");
    };
    EXPECT_THROW(signal.dispatch(), Error);
    EXPECT_FALSE(signal.has(cast.B));
    EXPECT_EQ(cast.told(signal), "A");
}

// A is registered twice and heard once. C, removed during the event, still hears it although B has
// thrown, and D begins with the next one, which gives "ABC" and then "ABD".
TEST(EventDispatcher, ChangesCountFromTheNextEventAndErrorsDontKeepOthersFromHearing) {
    Cast cast;
    int uncaught = 0;
    Uncaught::setHandler([&](std::exception_ptr) { ++uncaught; });
    auto ship = make<EventDispatcher>();
    auto told = [&] {
        cast.calls.clear();
        ship->dispatch("ShipModelEvent.SAILED");
        return cast.calls;
    };
    for (auto& witness : {cast.a, cast.b, cast.c})
        ship->addEventListener("ShipModelEvent.SAILED", on<&Witness::hear>(witness.get()));
    ship->addEventListener("ShipModelEvent.SAILED", on<&Witness::hear>(cast.a.get()));
    ship->addEventListener("ShipModelEvent.SUNK", on<&Witness::hear>(cast.d.get()));
    cast.b->then = [&] {
        // A callback made anew from the same object and method equals the registered one, so
        // nobody has to keep it for the removal.
        ship->removeEventListener("ShipModelEvent.SAILED", on<&Witness::hear>(cast.c.get()));
        ship->addEventListener("ShipModelEvent.SAILED", on<&Witness::hear>(cast.d.get()));
        throw Error("broken");
    };
    EXPECT_EQ(told(), "ABC");
    EXPECT_EQ(uncaught, 1);
    EXPECT_EQ(told(), "ABD");
    // The handler refers to a local variable, so it mustn't outlive the test.
    Uncaught::setHandler(nullptr);
}

TEST(Callback, HandsOnWhatTheMethodTakes) {
    struct Listener : Object {
        void hear(const ValueEvent& event) { sum += event.value; }
        int sum = 0;
    };
    auto listener = make<Listener>();
    auto model = make<EventDispatcher>();
    model->addEventListener("ValueEvent.SET", on<&Listener::hear>(listener.get()));
    model->dispatchEvent(ValueEvent("ValueEvent.SET", 7));
    EXPECT_EQ(listener->sum, 7);
    // The Ref still holds the object, so it is the disposal that silences it, not the end of its
    // life.
    listener->dispose();
    model->dispatchEvent(ValueEvent("ValueEvent.SET", 7));
    EXPECT_EQ(listener->sum, 7) << "a disposed object hears nothing";
}

TEST(Callback, MadeInAConstructorIsAnErrorThatSaysSo) {
    struct Hasty : Object {
        Hasty() { callback = on<&Hasty::hear>(this); }
        void hear() {}
        Callback<> callback;
    };
    EXPECT_THROW(make<Hasty>(), Error);
}

TEST(Callback, OfAGoneObjectIsNotThatOfWhoeverLivesAtItsAddress) {
    // Every Tenant is built in this one place, so the second is sure to have the first one's
    // address. It has room for one at a time.
    alignas(std::max_align_t) static unsigned char house[1024];
    struct Tenant : Object {
        static void* operator new(std::size_t) { return house; }
        static void operator delete(void*) {}
        void hear() { ++heard; }
        int heard = 0;
    };
    auto tenant = make<Tenant>();
    const Callback<> former = on<&Tenant::hear>(tenant.get());
    tenant = nullptr;
    // The first tenant is destroyed only now; without this the second would be built over a living
    // object.
    Turn::end();
    tenant = make<Tenant>();
    EXPECT_FALSE(former == Callback<>(on<&Tenant::hear>(tenant.get())));
}

// The counter rises once in onDispose(), however often dispose() is called, and once in the
// destructor, which waits for the end of the turn even when the last Ref is gone.
TEST(Object, StaysInMemoryUntilTheTurnEnds) {
    struct Door : Object {
        explicit Door(int& closed) : closed(closed) {}
        ~Door() override { ++closed; }
        void onDispose() override { ++closed; }
        int& closed;
    };
    int closed = 0;
    Ref<Door> door = make<Door>(closed);
    door->dispose();
    door->dispose();
    EXPECT_EQ(closed, 1);
    door = nullptr;
    EXPECT_EQ(closed, 1);
    Turn::end();
    EXPECT_EQ(closed, 2);
}

TEST(UISignal, CallsAListenerThatAddsItselfAgainOnceADispatch) {
    const auto owner = make<Object>();
    UISignal0 signal;
    int calls = 0;
    Callback<> listener;
    // Adding itself while it is being told counts for the next dispatch, so two dispatches make
    // two calls. The limit of 100 ends the test if that rule is ever broken.
    listener = on(owner.get(), "again", [&] {
        if (++calls < 100) signal.addOnce(listener);
    });
    signal.addOnce(listener);
    signal.dispatch();
    signal.dispatch();
    EXPECT_EQ(calls, 2);
}
