/*
 * Fills the empty extension slots for the store and the videos on devices other than phones. An
 * extension that is already there is kept.
 */
#include "client/outer_ui/stand_in/StandIns.h"

#include "client/outer_ui/stand_in/PlayMoneySheet.h"
#include "client/outer_ui/stand_in/StandInVideo.h"
#include "client/service/payment/PlayMoneyStore.h"
#include "platform/Extension.h"
#include "platform/Platform.h"

namespace brinvale {

void offerStandIns() {
    // On a phone, money is real or there is none.
    if (platform().device().isAndroid() || platform().device().isIOS()) return;

    const auto ask = [](const StoreProduct& product, const Callback<bool>& answer) -> Ref<Object> {
        const auto sheet = make<PlayMoneySheet>(product, answer);
        // A sheet without a view cannot ask anybody, so the store gets null in its place.
        return sheet->view() ? sheet : nullptr;
    };
    if (!extension<StoreExtension>()) extension<StoreExtension>() = make<PlayMoneyStore>(ask);
    if (!extension<VideoExtension>()) extension<VideoExtension>() = make<StandInVideo>();
}

}  // namespace brinvale
