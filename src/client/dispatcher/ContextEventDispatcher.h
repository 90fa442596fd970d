#pragma once

#include "base/EventDispatcher.h"

namespace brinvale {

/// The base of models and services: an event dispatcher that a restart strips of its listeners, wherever it lives.
class ContextEventDispatcher : public EventDispatcher {
public:
    void addEventListener(std::string_view type, const Listener& listener) override;

    /// Takes every listener from every context dispatcher.
    static void removeAll();

    /// How many context dispatchers have been listened to since the last removeAll().
    static std::size_t count();

protected:
    /// Takes away every listener of this one.
    void clear() { removeEventListeners(); }

private:
    bool _isListed = false;
};

}  // namespace brinvale
