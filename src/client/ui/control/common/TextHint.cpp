/*
 * Shows a short text, picked at random from the given keys, and closes when its animation ends.
 * The time of the last visible hint is shared by all hints through the process state.
 */
#include "client/ui/control/common/TextHint.h"

#include "base/ProcessState.h"
#include "client/config/GameContext.h"
#include "client/game/utils/Utils.h"
#include "client/service/localization/Localization.h"
#include "client/ui/UIService.h"
#include "platform/Platform.h"
#include "tween/Tween.h"

namespace brinvale {

namespace {

constexpr int MS_BETWEEN_HINTS = 1000;

struct LastHint {
    // Starts one interval in the past, so a hint at clock time 0 is already shown.
    std::int64_t seenAt = -MS_BETWEEN_HINTS;
};

}  // namespace

std::string TextHint::hintFromData(const TextHintData& data) {
    if (data.keys.empty()) return "";
    const std::string& key = data.keys[Utils::randomNumber(0, static_cast<int>(data.keys.size()) - 1)];
    const std::string text = localized(key);
    return text.empty() ? key : text;
}

void TextHint::start() {
    ViewController::start();
    if (const auto fade = context().ui().animateY(id())) fade->setOnComplete(on<&TextHint::close>(this));

    std::int64_t& last = ProcessState::of<LastHint>().seenAt;
    const std::int64_t now = platform().clock().millis();
    // Too early a hint is hidden but still closes through its animation. It doesn't move the time
    // on: after a hint at 5000, one at 5400 is hidden and one at 6000 is seen.
    if (now - last < MS_BETWEEN_HINTS)
        view()->root()->setVisible(false);
    else
        last = now;
}

}  // namespace brinvale
