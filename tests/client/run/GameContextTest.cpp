/*
 * Checks how the context finds its objects by class, how it is taken apart, and how dispatchers
 * lose their listeners with it. Values are set without creating a context first, and dispose()
 * ends it. The context is reached through static calls, so each test disposes of its own and the
 * next one starts with none.
 */
#include "client/config/GameContext.h"

#include "base/Uncaught.h"
#include "client/config/Filelist.h"
#include "client/config/LoginData.h"
#include "client/config/SessionData.h"
#include "client/dispatcher/ContextEventDispatcher.h"
#include "client/dispatcher/EventMap.h"
#include "client/dispatcher/SharedDispatcher.h"
#include "ui/UIFactory.h"

using namespace brinvale;

TEST(GameContext, FindsThePlaceOfAnObjectByItsClass) {
    // Has its own type but takes the place of its base class, so setting it replaces the plain
    // session.
    struct TestersSession : SessionData {};
    EXPECT_FALSE(GameContext::exists());
    EXPECT_THROW(context(), Error);

    const auto session = make<TestersSession>();
    GameContext::setValue(make<SessionData>());
    GameContext::setValue(session);
    EXPECT_EQ(&context().sessionData(), session.get()) << "the later one counts";
    // For an empty place find() gives null, while the named getter throws.
    EXPECT_EQ(context().find<LoginData>(), nullptr);
    EXPECT_THROW(context().loginData(), Error);

    const auto factory = make<UIFactory>(), gpuFactory = make<UIFactory>();
    GameContext::setGpuUi(gpuFactory);
    GameContext::setValue(factory);
    EXPECT_EQ(&context().uiFactory(), factory.get());
    EXPECT_EQ(context().gpuUi(), gpuFactory.get());

    GameContext::remove<SessionData>();
    EXPECT_EQ(context().find<SessionData>(), nullptr);
    GameContext::dispose();
    EXPECT_FALSE(GameContext::exists());
}

TEST(GameContext, TakesTheRunApartWhileItCanStillBeRead) {
    struct Session : SessionData {
        explicit Session(std::string& told) : told(told) {}
        // Runs while the login data can still be found. The error it throws must reach the
        // Uncaught handler and not keep the context from ending.
        void onDispose() override {
            told += context().find<LoginData>() ? "login is there" : "login is gone";
            throw Error("broken");
        }
        std::string& told;
    };
    std::string told;
    int uncaught = 0;
    Uncaught::setHandler([&](std::exception_ptr) { ++uncaught; });
    GameContext::setValue(make<LoginData>(XmlDocument()));
    GameContext::setValue(make<Session>(told));
    GameContext::stop();
    EXPECT_TRUE(GameContext::exists());
    GameContext::dispose();
    // A second call changes nothing: the text is told once and one error is counted.
    GameContext::dispose();
    EXPECT_EQ(told, "login is there");
    EXPECT_EQ(uncaught, 1);
    EXPECT_FALSE(GameContext::exists());
    // The handler refers to a local variable, so it must be gone before the test returns.
    Uncaught::setHandler(nullptr);
}

TEST(ContextEventDispatcher, IsStrippedOfItsListenersByARestart) {
    const auto listener = make<Object>();
    const auto model = make<ContextEventDispatcher>();
    int heard = 0;
    const EventDispatcher::Listener hear = on(listener.get(), "hear", [&] { ++heard; });
    EventMap events;
    events.map(*model, "ModelEvent.CHANGED", hear);
    events.map(*model, "ModelEvent.CHANGED", hear);
    model->dispatch("ModelEvent.CHANGED");
    EXPECT_EQ(heard, 1);
    events.clear();
    model->dispatch("ModelEvent.CHANGED");
    EXPECT_EQ(heard, 1);

    // The model outlives each restart. The second round shows that it is counted again when it
    // gets a listener after being stripped.
    for (int run = 0; run < 2; ++run) {
        model->addEventListener("ModelEvent.CHANGED", hear);
        EXPECT_EQ(ContextEventDispatcher::count(), 1u);
        GameContext::setValue(make<SharedDispatcher>());
        GameContext::dispose();
        EXPECT_EQ(ContextEventDispatcher::count(), 0u);
        EXPECT_FALSE(model->hasEventListener("ModelEvent.CHANGED"));
    }
}
