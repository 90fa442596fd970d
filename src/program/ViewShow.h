#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/Rehearsal.h"
#include "ui/UIFactory.h"

namespace brinvale {

/// Shows one view of the UI package by itself, in the middle of the window, for those who draw and describe views.
/// Rehearsals may ask `state`, `text ID`, `control ID PROPERTY`, how often a button was `triggered ID`, and
/// `drawcalls`; they tap components by their ids, and say `set state BUSY` or `set language DE`.
class ViewShow : public Object {
public:
    /// "panel" or "panel:BUSY". Loads the package before it returns; throws an Error that says what is missing.
    ViewShow(std::string_view view, bool onDisplayList, const std::string& language);
    void init() override;

protected:
    void onDispose() override;

private:
    void makeFramework();
    void load();
    void setLanguage(const std::string& code);
    void setState(const std::string& state);
    void build();
    void countTriggers();
    void fillWindow();
    void fitView();
    void teachRehearsals();
    template <class T>
    Ref<T> component(const std::string& id) const;

    std::string _name;
    std::vector<std::string> _states;
    bool _onDisplayList;
    std::string _firstLanguage;  // empty for English
    Ref<UIStage> _stage;
    Ref<UIFramework> _framework;
    Ref<UIFactory> _factory = make<UIFactory>();
    Ref<UIGroup> _layer;
    Ref<View> _view;
    std::shared_ptr<const UIDataProvider> _texts;
    std::map<std::string, int> _triggered;
};

}  // namespace brinvale
