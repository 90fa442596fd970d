/*
 * Defines the window ids and finds one by its model name. AllViews.h is included twice under
 * different VIEW macros, so a view listed there gets both its definition and its place in the
 * lookup table.
 */
#include "client/service/screens/UIView.h"

#include <map>
#include <string>

#include "base/ProcessState.h"

namespace brinvale {

namespace {

/// Floats above a place of the map.
constexpr UIView overPlace(std::string_view modelName) {
    return UIView(modelName).targetRelative(0, 0).viewRelative(0.5, 1.5);
}

struct FurtherViewIds {
    std::map<std::string, UIView, std::less<>> byName;
};

}  // namespace

#define VIEW(NAME, ...) constexpr UIView UIView::NAME = __VA_ARGS__;
#include "client/service/screens/AllViews.h"
constexpr UIView UIView::NULL_VIEW{""};

const UIView& UIView::withId(std::string_view modelName) {
    static constexpr const UIView* TABLE[] = {
#define VIEW(NAME, ...) &NAME,
#include "client/service/screens/AllViews.h"
        &NULL_VIEW};
    for (const UIView* id : TABLE)
        if (id->_modelName == modelName) return *id;
    // A name outside the table gets a process-wide entry with NULL_VIEW's settings, made once and
    // reused afterwards.
    auto& [name, id] = *ProcessState::of<FurtherViewIds>().byName.emplace(modelName, NULL_VIEW).first;
    // The id views the map's own key, which stays put as the map grows; the caller's text may be
    // gone by then.
    id._modelName = name;
    return id;
}

}  // namespace brinvale
