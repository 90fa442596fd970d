/*
 * Derives the store and platform ids of the running build from its configuration, asking for one
 * kind of build after another and stopping at the first that fits.
 */
#include "client/config/Storefronts.h"

#include "billing/StoreExtension.h"
#include "client/game/settings/AppConfig.h"
#include "platform/Extension.h"

namespace brinvale {

Storefront currentStorefront() {
    const AppConfig& build = appConfig();
    Storefront storefront{.isCanvas = build.CANVAS};
    // The order matters: Amazon is asked before Android, so a build that answers to both gets
    // Amazon's ids.
    if (build.isIos()) {
        storefront.store = Storefront::APPLE;
        storefront.platform = "ios";
    } else if (build.isAmazon()) {
        storefront.store = Storefront::AMAZON;
        storefront.platform = "amazon";
    } else if (build.isAndroid()) {
        // An Android build without Google Play keeps its platform name but gets no store.
        storefront.store = build.isGooglePlay() ? Storefront::GOOGLE : Storefront::NO_STORE;
        storefront.platform = "android";
    } else if (build.platform() == AppConfigPlatform::FACEBOOK_CANVAS) {
        storefront.platform = "facebook";
    } else if (build.platform() == AppConfigPlatform::PORTAL_CANVAS) {
        storefront.platform = "portal";
    } else if (extension<StoreExtension>()) {
        storefront.store = Storefront::GOOGLE;  // a store that stands in for one goes by its ids
    }
    return storefront;
}

}  // namespace brinvale
