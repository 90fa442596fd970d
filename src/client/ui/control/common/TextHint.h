#pragma once

#include <string>

#include "client/ui/BaseViewController.h"
#include "client/ui/control/common/CommonData.h"

namespace brinvale {

/// A few words that rise over what the player has tapped, and fade. One a second is seen, however many are opened.
class TextHint : public ViewController<TextHintData> {
public:
    static inline const TextHintData FRUSTRATED_CAPTAIN{{"KTPI047"}};
    static inline const TextHintData SHIP_SAILING_AWAY{{"KTPI054"}};
    static inline const TextHintData MISSING_MATERIAL{{"KTPI043"}};
    static inline const TextHintData STORAGE_FULL{{"KTPI049"}};
    static inline const TextHintData MISSING_STORAGE{{"KTPI050"}};
    static inline const TextHintData FRUSTRATED_FISHERMAN{{"KTPI044", "KTPI045", "KTPI046", "KTPI052", "KTPI053"}};

    /// The text of one of the keys; the key itself where that is empty.
    static std::string hintFromData(const TextHintData& data);

    void init() override { bind("lblText", _lblText); }
    void start() override;

private:
    void setData(const TextHintData& data) override { _lblText->setText(hintFromData(data)); }

    Component<IHaveText> _lblText;
};

}  // namespace brinvale
