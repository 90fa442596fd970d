#include "client/ui/control/pieces/WebPage.h"

#include <algorithm>
#include <cctype>
#include <string>

#include "base/Log.h"
#include "platform/Platform.h"

namespace brinvale {

void openWebPage(std::string_view address) {
    std::string start(address.substr(0, 8));
    std::ranges::transform(start, start.begin(), [](unsigned char c) { return std::tolower(c); });
    if (start.starts_with("http://") || start == "https://")
        platform().openAddress(address);
    else
        log.warn("An address from the server was not opened, since it is no web page");
}

}  // namespace brinvale
