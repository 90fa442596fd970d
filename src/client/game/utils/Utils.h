#pragma once

#include <cstdint>
#include <functional>
#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>
#include <string>
#include <string_view>

#include "client/game/utils/Color.h"
#include "client/game/utils/Vector2D.h"

namespace brinvale {

/// Small operations that the whole client shares: amounts and countdowns as texts, dice without a seed, and the ways
/// between tiles, the world and the screen.
class Utils {
public:
    static constexpr std::uint32_t MATERIALS_ENOUGH = 0x47474B;
    static constexpr std::uint32_t SEND_MATERIALS_OK = 0x47474B;
    static constexpr std::uint32_t MISSING_MATERIALS_RED = 0xFF001B;

    /// What countdowns say in the player's language. Set when the texts are loaded; stays for the next run.
    struct CountdownTexts {
        std::string days = "d";
        std::string hours = "h";
        std::string minutes = "m";
        std::string seconds = "s";
        /// The text of a localization key.
        std::function<std::string(std::string_view key)> textOf;
    };
    static CountdownTexts& countdownTexts();

    /// 1234567 gives "1 234 567".
    static std::string formatNumber(double number);

    /// The time left in its two largest units, "1d 1h"; with the colon form "25:01:01".
    static std::string createTimeString(std::int64_t now, std::int64_t end, bool colons = false);

    /// The time left of an event: a number of days from two days on, then "47:59:59".
    static std::string createEventTimeString(std::int64_t now, std::int64_t end);

    static bool validMail(std::string_view text);

    /// As many random digits 0-9 and A-F.
    static std::string generateRandomID(int length = 32);

    /// A whole number from min to max, both included. Never for what the server rolls as well: see PseudoRandom.
    static int randomNumber(int min, int max);

    /// Makes randomNumber() repeatable, for rehearsals and tests.
    static void seedRandomNumbers(std::uint32_t seed);

    /// The smallest multiple of the step that is not below the value; 0 for a step of 0.
    static int roundTo(double value, int step);

    static Color getColor(std::uint32_t argb);

    /// From a tile of the grid to the world, and back.
    static Vector2D twoDToIso(int tileX, int tileY, int halfTileWidth, int halfTileHeight, int offsetX, int offsetY);
    static Vector2D isoToTwoD(double isoX, double isoY, int halfTileWidth, int halfTileHeight, int offsetX,
                              int offsetY);

    /// From the world to the stage of the given size, and back.
    static Vector2D isoToScreen(Vector2D iso, double cameraX, double cameraY, double zoom, double width, double height);
    static Vector2D screenToIso(Vector2D screen, double cameraX, double cameraY, double zoom, double width,
                                double height);

    /// Where a 3D model stands: scaled, turned about x, then y, then z (degrees), then moved.
    static glm::mat4 sceneMatrix(float scale, const glm::vec3& position, const glm::vec3& rotation);

    /// Whether the endless line through two points meets the box of a 3D model.
    static bool checkLineAndBox(const glm::vec3& point1, const glm::vec3& point2, const glm::vec3& low,
                                const glm::vec3& high, const glm::mat4& model, float modelScale);
};

}  // namespace brinvale
