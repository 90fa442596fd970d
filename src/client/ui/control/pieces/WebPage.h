#pragma once

#include <string_view>

namespace brinvale {

/// For an address that the server has given: opens it in the browser when it is http or https, and warns otherwise.
void openWebPage(std::string_view address);

}  // namespace brinvale
