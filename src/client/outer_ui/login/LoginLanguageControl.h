#pragma once

#include "client/ui/BaseViewController.h"
#include "ui/lists/BaseListController.h"

namespace brinvale {

class IHaveSkin;
class ListControl;
class UIFactory;

/// The login screen's button and list for the language. Choosing another one restarts the game in it.
class LoginLanguageControl : public BaseViewController {
public:
    void init() override;
    void start() override;

private:
    void toggleList();
    void showLanguage();
    void choose(const Value& code);

    Component<IHaveInteraction> _btnLanguage;
    Component<IHaveText> _lblLanguage;
    Component<IHaveSkin> _imgLanguage;
    Component<ListControl> _lstLanguages;
};

/// A row of a list of languages. Its item is the code, a blank and the name; the list's context is the factory that has
/// the flags, or none for no flags. A press tells the window the code.
class LoginLanguageRenderer : public BaseListController {
public:
    LoginLanguageRenderer();

    /// Gives the list a row for every language, and answers the signal that tells a chosen code.
    static ListSignal& fill(ListControl& list, const Ref<UIFactory>& flags);

    void create() override;
    void setData(const Value& data) override;

private:
    Component<IHaveSkin> _imgLanguage;
    Component<IHaveInteraction> _btnLanguage;
    std::string _code;
};

}  // namespace brinvale
