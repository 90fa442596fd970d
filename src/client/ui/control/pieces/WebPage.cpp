/*
 * Opens an address only when its scheme is http or https, in whatever case it is written.
 */
#include "client/ui/control/pieces/WebPage.h"

#include <string>

#include "base/Log.h"
#include "base/Text.h"
#include "platform/Platform.h"

namespace brinvale {

void openWebPage(std::string_view address) {
    const std::string start = lowerCase(address.substr(0, 8));
    if (start.starts_with("http://") || start == "https://")
        platform().openAddress(address);
    else
        log.warn("An address from the server was not opened, since it is no web page");
}

}  // namespace brinvale
