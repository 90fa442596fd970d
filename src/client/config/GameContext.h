#pragma once

#include <memory>
#include <span>
#include <string_view>

#include "base/Object.h"
#include "base/OrderedMap.h"

namespace brinvale {

class EventMap;
class UIFactory;

#define NEEDED(CLASS, GETTER) class CLASS;
#define OPTIONAL(CLASS, GETTER) class CLASS;
#include "client/config/AllServices.h"

namespace service {
template <class T>
inline constexpr char key = 0;  // one address per class
class GpuUi;                    // the second UI factory, which shares its class with the first

template <class... T>
struct Classes {};
/// Every class under which an object can be registered.
using Entries = Classes<GpuUi
#define NEEDED(CLASS, GETTER) , CLASS
#define OPTIONAL(CLASS, GETTER) , CLASS
#include "client/config/AllServices.h"
                        >;
}  // namespace service

/// Every service, model and screen of the current run. Whoever makes one registers it with setValue(); everyone else
/// asks context(). A restart takes the whole run apart in a fixed order, and the next one starts empty.
///
/// Classes are known here by their names alone, so every room can register and ask for what it may include.
class GameContext {
public:
    /// Registers an object under every entry whose class it is. The first registration begins a run.
    template <class T>
    static void setValue(const Ref<T>& value) {
        enter(value, value.get(), service::Entries{});
    }
    /// Registers the second UI factory, the one that draws with the GPU.
    static void setGpuUi(const Ref<UIFactory>& factory);
    /// Leaves an entry empty.
    template <class T>
    static void remove() {
        enter(&service::key<T>, nullptr, nullptr);
    }

    /// Whether there is a run.
    static bool exists();

    /// Freezes the game: nothing moves or is sent any more, everything can still be read. May come inside any log call.
    static void stop();
    /// Takes the run apart.
    static void dispose();

    /// The listeners that belong to nobody but the run.
    EventMap& eventMap() const { return *_eventMap; }

#define NEEDED(CLASS, GETTER) \
    CLASS& GETTER() const { return get<CLASS>(); }
#define OPTIONAL(CLASS, GETTER) \
    CLASS* GETTER() const { return find<CLASS>(); }
#include "client/config/AllServices.h"
    /// The second UI factory, the one that draws with the GPU; nullptr where the first does.
    UIFactory* gpuUi() const { return static_cast<UIFactory*>(find(&service::key<service::GpuUi>)); }

    /// Whether the GPU draws the windows. Testers and developers may have chosen the display list.
    bool useGpuFramework() const;

    /// The same for any other: `if (auto* player = context().find<PlayerModel>())`.
    template <class T>
    T* find() const {
        return static_cast<T*>(find(&service::key<T>));
    }

    GameContext();
    ~GameContext();
    GameContext(const GameContext&) = delete;
    GameContext& operator=(const GameContext&) = delete;

private:
    struct Service {
        Ref<Object> holder;
        void* object;  // the holder's object as the class of its entry
    };

    template <class T, class... Entry>
    static void enter(const Ref<Object>& holder, T* object, service::Classes<Entry...>) {
        static_assert((std::is_convertible_v<T*, Entry*> || ...), "Mapping not declared");
        (enterAs<Entry>(holder, object), ...);
    }
    template <class Entry, class T>
    static void enterAs([[maybe_unused]] const Ref<Object>& holder, [[maybe_unused]] T* object) {
        if constexpr (std::is_convertible_v<T*, Entry*>)
            enter(&service::key<Entry>, holder, static_cast<Entry*>(object));
    }
    static void enter(const void* key, const Ref<Object>& holder, void* object);

    template <class T>
    T& get() const {
        return *static_cast<T*>(need(&service::key<T>));
    }
    void* find(const void* key) const;
    void* need(const void* key) const;
    void freeze();
    void takeApart();
    void end(std::span<const void* const> keys);

    OrderedMap<const void*, Service> _services;
    std::unique_ptr<EventMap> _eventMap;
    bool _isFreezing = false;
    bool _isEnding = false;
};

/// The current run; an error when there is none. Code that may run outside a run asks GameContext::exists() first.
GameContext& context();

}  // namespace brinvale
