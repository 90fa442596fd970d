/*
 * Builds the address of the game's store page and lets the platform open it. The flags of
 * AppConfig choose the form, tested in the order Amazon, iOS, Android or desktop, and a build that
 * matches none takes its address from the setting game_page_url. On iOS the major version of the
 * system decides between three forms.
 */
#include "client/service/app/MobileStoreUtil.h"

#include <string>

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/game/settings/AppConfig.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

int iosMajorVersion() {
    constexpr std::string_view NAME = "iPhone OS ";
    const std::string system = platform().device().system();
    const std::size_t name = system.find(NAME);
    // Without the marker the answer is 0, so appStorePage() takes its branch for versions below 8.
    return name == system.npos ? 0 : parseLeadingInt(system.substr(name + NAME.size()));
}

std::string appStorePage() {
    const std::string store = "itms-apps://itunes.apple.com";
    const std::string number = appConfig().setting("app_store_number");
    const int version = iosMajorVersion();
    if (version >= 11) return store + "/app/id" + number;

    const std::string reviews = store + "/WebObjects/MZStore.woa/wa/viewContentsUserReviews";
    if (version < 8) return reviews + "?type=Purple+Software&id=" + number;
    return reviews + "?id=" + number + "&onlyLatestVersion=true&pageNumber=0&sortOrdering=1&type=Purple+Software";
}

std::string storePage() {
    const AppConfig& config = appConfig();
    if (config.isAmazon()) return "amzn://apps/android?asin=" + config.setting("package_id");
    if (config.isIos()) return appStorePage();
    if (config.isAndroid() || config.isDesktop()) return "market://details?id=" + config.setting("package_id");
    return config.setting("game_page_url");
}

}  // namespace

void MobileStoreUtil::openStore() {
    const std::string page = storePage();
    log.debug("gotoRatingsNow url:{0}", {page});
    platform().openAddress(page);
}

}  // namespace brinvale
