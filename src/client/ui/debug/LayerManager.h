#pragma once

#include <string>

#include "base/Object.h"

namespace brinvale {

class DebugLayer;
class DeveloperConsole;
class ErrorScreen;
class Stage;
struct ErrorMessage;

/// Keeps the debug layer, which lies above everything else for as long as the process lives.
class LayerManager {
public:
    static void init(Stage& stage);
    static DebugLayer& layer();
    /// Whether something on it takes the pointer at that pixel.
    static bool covers(double x, double y);

    /// On top; its lines begin at the layer.
    static Ref<DeveloperConsole> addConsole();
    /// None but in a tester's run.
    static Ref<DeveloperConsole> console();

    /// Beneath whatever is on the layer.
    static void addErrorScreen(const ErrorMessage& message);
    /// The last one, while it is shown.
    static Ref<ErrorScreen> errorScreen();

    /// Empties the layer, for the next run.
    static void dispose();
};

}  // namespace brinvale
