#pragma once

#include <string>
#include <string_view>

#include "engine/display/Sprite.h"

namespace brinvale {

/// The defaults of a developer's session that has no login.
namespace Debug {
inline constexpr std::string_view PID = "113";
inline constexpr std::string_view LANGUAGE = "EN";
}  // namespace Debug

/// The layer above the game. Its public calls are the commands that testers give by name; one that needs a service
/// which the run hasn't got yet throws.
class DebugLayer : public Sprite {
public:
    // Looking
    std::string testSessionData() const;
    void testLeaks() const { reportLeaks("No memory leaks found."); }
    void testAllObjects() const { reportLeaks("No objects found."); }
    /// Builds every view of the UI package once.
    std::string testAllModels() const;
    std::string testRequestedFonts() const;
    std::string testListNotifications() const;
    std::string testDPI() const;
    void printLoadersStats() const;

    // Switching
    /// Opens the tester settings.
    void testSettings() const;
    void restart();
    void testTweenData() const;
    void testToggleUI() const;
    void testIsTester(bool isTester) const;
    /// Sets the stock of a material, "sailor" or "xp". The server doesn't hear of it.
    void testMaterialSet(const std::string& id, int amount) const;
    void testCollectAllFish() const;

    // Going wrong
    void testThrowError();
    void testThrowWarn() const;
    void testServerError(int code) const;
    void testTimeout();
    void testCommIOError(int count) const;
    void testCommTogglePause() const;

    // Paying
    void testPaymentStarted(const std::string& productId) const;
    void testPaymentCancelled(const std::string& productId) const;
    void testPaymentConfirmation(const std::string& productId) const;

private:
    static void reportLeaks(std::string_view none);
};

}  // namespace brinvale
