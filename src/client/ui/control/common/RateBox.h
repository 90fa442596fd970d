#pragma once

#include <array>
#include <string_view>

#include "client/ui/BaseViewController.h"

namespace brinvale {

class Button;
class Thumbnail;

/// Asks how the player likes the game: one who does is sent to the store's page, another is offered help. The server
/// hears how it ended, once. The Announcer opens it.
class RateBox : public BaseViewController {
public:
    void init() override;
    void start() override;
    void close() override;

private:
    bool isHavingFun() const { return _stars > 3; }
    void setStars(int stars);
    void confirm();
    void cancel();
    void openManual();
    void contact();
    void report(std::string_view outcome);

    std::array<Component<Button>, 5> _btnStars;
    Component<IHaveInteraction> _btnClose, _btnConfirm, _btnCancel, _btnManual, _btnContact;
    Component<Image> _imgPersonalGuide;
    Ref<Thumbnail> _thumbnail;
    int _stars = 5;
    bool _tracked = false;
};

}  // namespace brinvale
