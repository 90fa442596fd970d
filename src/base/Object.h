#pragma once

#include <memory>
#include <utility>

namespace brinvale {

class ClassTable;

template <class T>
using Ref = std::shared_ptr<T>;
template <class T>
using Weak = std::weak_ptr<T>;

/// The base of everything that others hold or listen to. Objects are made with make() and belong to the main thread.
///
/// A window may close itself from inside its own button, and a model may vanish while it tells its listeners: an object
/// that nobody holds any more is disposed at once, but stays in memory until the end of the loop's turn.
class Object : public std::enable_shared_from_this<Object> {
public:
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object() = default;

    /// The second half of construction: virtual calls, callbacks and requests belong here, not in a constructor.
    virtual void init() {}

    /// Ends the object's work, once. A disposed object still answers its last values.
    void dispose();
    bool isDisposed() const { return _disposed; }

    /// The properties that descriptions, states, tweens and the tester console reach by name.
    virtual const ClassTable& type() const;
    static const ClassTable& classTable();

protected:
    /// What dispose() does in this class; calls the base's at the end.
    virtual void onDispose() {}

private:
    bool _disposed = false;
};

/// Keeps an object whose last holder has gone until the turn ends.
struct Retire {
    void operator()(Object* object) const;
};

/// The only way to an object: constructs it, then calls init().
template <class T, class... Args>
Ref<T> make(Args&&... args) {
    Ref<T> object(new T(std::forward<Args>(args)...), Retire{});
    object->init();
    return object;
}

/// A holder for an object that is known by its plain pointer, or by one of its interfaces. None in constructors, and
/// once the last holder has gone.
template <class T>
Ref<T> refOf(T* object) {
    const auto* self = dynamic_cast<const Object*>(object);
    const Ref<const Object> holder = self ? self->weak_from_this().lock() : nullptr;
    return holder ? Ref<T>(holder, object) : nullptr;
}

template <class T>
Weak<T> weakOf(T* object) {
    return refOf(object);
}

}  // namespace brinvale
