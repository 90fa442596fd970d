#pragma once

namespace brinvale {

class MobileStoreUtil {
public:
    /// Opens the game's page in the store that this build is made for.
    static void openStore();
};

}  // namespace brinvale
