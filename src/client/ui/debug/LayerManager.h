#pragma once

#include <string>

#include "base/Object.h"

namespace brinvale {

class DebugLayer;
class ErrorScreen;
class Stage;
struct ErrorMessage;

/// Keeps the debug layer, which lies above everything else for as long as the process lives.
class LayerManager {
public:
    static void init(Stage& stage);
    static DebugLayer& layer();

    /// Beneath whatever is on the layer.
    static void addErrorScreen(const ErrorMessage& message);
    /// The last one, while it is shown.
    static Ref<ErrorScreen> errorScreen();

    /// Empties the layer, for the next run.
    static void dispose();
};

}  // namespace brinvale
