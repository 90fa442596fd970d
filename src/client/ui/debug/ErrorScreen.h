#pragma once

#include "client/ui/debug/ErrorMessage.h"
#include "engine/display/Sprite.h"

namespace brinvale {

/// The error screen of last resort: a plain box that needs no package, with a button that starts the game anew.
class ErrorScreen : public Sprite {
public:
    ErrorScreen(ErrorMessage message, Stage& stage) : _message(std::move(message)), _stage(stage) {}
    void init() override;

    const ErrorMessage& message() const { return _message; }
    const Ref<Sprite>& button() const { return _button; }

private:
    void addText();
    void addButton();
    void addTitle();
    void position();
    void reload();

    ErrorMessage _message;
    Stage& _stage;  // lives as long as the process
    Ref<Sprite> _box = make<Sprite>(), _button = make<Sprite>();
};

}  // namespace brinvale
