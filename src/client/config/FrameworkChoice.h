#pragma once

#include <string>

namespace brinvale {

/// The UI back-end that a tester has chosen on this device: AppConfig::GPU_FRAMEWORK or DISPLAY_FRAMEWORK.
class FrameworkChoice {
public:
    /// The build's own until there is a choice.
    static std::string getFramework();
    static std::string otherFramework();
    /// Throws when the device can't keep it.
    static void switchFramework();
};

}  // namespace brinvale
