/*
 * Collects helpers without a common object: texts for numbers and countdowns, a mail check, random
 * numbers, and the geometry between tiles, world, screen and 3D models. The random helpers share
 * one set of dice, so reseeding it affects them all. The countdown helpers share the texts that
 * countdownTexts hands out by reference. The rest depends on its arguments alone.
 */
#include "client/game/utils/Utils.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>
#include <random>

#include "base/Numbers.h"
#include "base/ProcessState.h"

namespace brinvale {

namespace {

constexpr int SECONDS_PER_DAY = 86400;

/// The dice of everything that only this client rolls.
struct Dice {
    // Eight draws from the machine fill the seed, so that runs differ until seedRandomNumbers
    // replaces it.
    std::mt19937_64 engine = [] {
        std::random_device machine;
        std::seed_seq seed{machine(), machine(), machine(), machine(), machine(), machine(), machine(), machine()};
        return std::mt19937_64(seed);
    }();

    /// From 0 to just below 1.
    double roll() { return static_cast<double>(engine() >> 11) * 0x1p-53; }
};

// Splits seconds into units, each without the larger ones: 90061 gives 1 day, 1 hour, 1 minute and
// 1 second. The total must not be negative.
struct TimeLeft {
    std::int64_t days, hours, minutes, seconds;

    explicit TimeLeft(std::int64_t total)
        : days(total / SECONDS_PER_DAY), hours(total / 3600 % 24), minutes(total / 60 % 60), seconds(total % 60) {}
};

std::string twoDigits(std::int64_t number) { return number < 10 ? "0" + toText(number) : toText(number); }

bool isLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool isWordSign(char c) { return isLetter(c) || (c >= '0' && c <= '9') || c == '_'; }
bool isMailSign(char c) { return isWordSign(c) || c == '.' || c == '-'; }

}  // namespace

Utils::CountdownTexts& Utils::countdownTexts() { return ProcessState::of<CountdownTexts>(); }

std::string Utils::formatNumber(double number) {
    std::string text = toText(number);
    const auto first = text.find_first_of("0123456789");
    if (first == std::string::npos) return text;  // not a number
    const auto end = std::min(text.find_first_not_of("0123456789", first), text.size());
    // Works from the right, so an insertion doesn't move the places still to come. "-1234567"
    // becomes "-1 234 567"; the sign and any fraction lie outside the run of digits.
    for (auto at = end; at > first + 3;) text.insert(at -= 3, 1, ' ');
    return text;
}

std::string Utils::createTimeString(std::int64_t now, std::int64_t end, bool colons) {
    // An end that has passed counts as zero seconds left.
    const TimeLeft left(std::max<std::int64_t>(end - now, 0));
    if (colons)
        return twoDigits(left.days * 24 + left.hours) + ":" + twoDigits(left.minutes) + ":" + twoDigits(left.seconds);

    // Shows the largest unit that isn't zero and the one below it, even if that is zero. With
    // colons the days go into the hours instead: 90061 seconds give "25:01:01".
    const CountdownTexts& texts = countdownTexts();
    if (left.days > 0) return toText(left.days) + texts.days + " " + toText(left.hours) + texts.hours;
    if (left.hours > 0) return toText(left.hours) + texts.hours + " " + toText(left.minutes) + texts.minutes;
    if (left.minutes > 0) return toText(left.minutes) + texts.minutes + " " + toText(left.seconds) + texts.seconds;
    return toText(left.seconds) + texts.seconds;
}

std::string Utils::createEventTimeString(std::int64_t now, std::int64_t end) {
    const std::int64_t days = (end - now) / SECONDS_PER_DAY;
    if (days < 2) return createTimeString(now, end, true);

    const auto& textOf = countdownTexts().textOf;
    std::string text = textOf ? textOf("DST043") : "%s";
    // The day that has begun counts too: 200000 seconds are 2 full days and show as 3. Without
    // textOf the text is the bare number.
    if (const auto place = text.find("%s"); place != std::string::npos) text.replace(place, 2, toText(days + 1));
    return text;
}

bool Utils::validMail(std::string_view text) {
    const auto at = text.find('@');
    if (at == std::string_view::npos) return false;
    const std::string_view name = text.substr(0, at);
    const std::string_view domain = text.substr(at + 1);

    if (name.size() < 2 || !isLetter(name[0]) || !std::all_of(name.begin(), name.end(), isMailSign)) return false;
    if (domain.size() < 5 || !isWordSign(domain[0]) || !std::all_of(domain.begin(), domain.end(), isMailSign))
        return false;
    // Two signs before the point, two letters at the very end.
    const auto point = domain.find('.', 2);
    // The size check above keeps these subtractions from wrapping. Without a point, npos is larger
    // than the limit and fails as well.
    return point <= domain.size() - 3 && isLetter(domain[domain.size() - 2]) && isLetter(domain.back());
}

// Gives capital hexadecimal digits; a length of 0 or less gives an empty text.
std::string Utils::generateRandomID(int length) {
    std::string id;
    for (int i = 0; i < length; ++i) id += "0123456789ABCDEF"[randomNumber(0, 15)];
    return id;
}

int Utils::randomNumber(int min, int max) {
    // Both ends can come up: from 0 to 15 the roll is scaled to just below 16, then floored. The
    // span is computed in double because max - min + 1 could overflow an int.
    return toInt32(std::floor(ProcessState::of<Dice>().roll() * (static_cast<double>(max) - min + 1)) + min);
}

// The same seed brings the same rolls again.
void Utils::seedRandomNumbers(std::uint32_t seed) { ProcessState::of<Dice>().engine.seed(seed); }

// Rounds up to a multiple of the step: 11 with step 5 gives 15, and -11 gives -10.
int Utils::roundTo(double value, int step) { return toInt32(std::ceil(value / step) * step); }

Color Utils::getColor(std::uint32_t argb) {
    // Alpha sits in the top byte: 0xFF336699 gives 255, 51, 102, 153.
    const auto channel = [argb](int shift) { return static_cast<int>(argb >> shift & 0xFF); };
    return {channel(24), channel(16), channel(8), channel(0)};
}

Vector2D Utils::twoDToIso(int tileX, int tileY, int halfTileWidth, int halfTileHeight, int offsetX, int offsetY) {
    return {(static_cast<double>(tileX) - tileY) * halfTileWidth + offsetX,
            (static_cast<double>(tileX) + tileY) * halfTileHeight + offsetY};
}

Vector2D Utils::isoToTwoD(double isoX, double isoY, int halfTileWidth, int halfTileHeight, int offsetX, int offsetY) {
    const double x = (isoX - offsetX) / halfTileWidth;
    const double y = (isoY - offsetY) / halfTileHeight;
    // Undoes twoDToIso and rounds up, so a tile owns the points up to and including its own place.
    // With half tiles of 50 by 25 and no offset, (50, 75) and (50, 60) both give tile (2, 1).
    return {std::ceil((x + y) / 2), std::ceil((y - x) / 2)};
}

Vector2D Utils::isoToScreen(Vector2D iso, double cameraX, double cameraY, double zoom, double width, double height) {
    // The camera's place lands in the middle of the view; screenToIso reverses this and needs a
    // zoom other than 0.
    return {(iso.x - cameraX) * zoom + width / 2, (iso.y - cameraY) * zoom + height / 2};
}

Vector2D Utils::screenToIso(Vector2D screen, double cameraX, double cameraY, double zoom, double width, double height) {
    return {(screen.x - width / 2) / zoom + cameraX, (screen.y - height / 2) / zoom + cameraY};
}

// A point is scaled, turned about x, y and z in that order, and moved last, so position itself is
// neither scaled nor turned. Angles are in degrees.
glm::mat4 Utils::sceneMatrix(float scale, const glm::vec3& position, const glm::vec3& rotation) {
    // Written in reverse: the step that stands last acts first.
    glm::mat4 matrix = glm::translate(glm::mat4(1), position);
    matrix = glm::rotate(matrix, glm::radians(rotation.z), {0, 0, 1});
    matrix = glm::rotate(matrix, glm::radians(rotation.y), {0, 1, 0});
    matrix = glm::rotate(matrix, glm::radians(rotation.x), {1, 0, 0});
    return glm::scale(matrix, glm::vec3(scale));
}

// Tests the whole line through both points, not just the stretch between them.
bool Utils::checkLineAndBox(const glm::vec3& point1, const glm::vec3& point2, const glm::vec3& low,
                            const glm::vec3& high, const glm::mat4& model, float modelScale) {
    const glm::vec3 extent = (high - low) / 2.f;
    // Models look the other way along z than their boxes.
    const glm::vec3 middle = (high + low) / 2.f * modelScale * glm::vec3(1, 1, -1);
    // Takes the points into the box's space, where it is centred on 0 and its sides follow the
    // axes. The shift acts after the model, which is why middle needed modelScale by hand.
    const glm::mat4 toBox = glm::inverse(glm::translate(glm::mat4(1), middle) * model);

    const glm::vec3 a = toBox * glm::vec4(point1, 1);
    const glm::vec3 b = toBox * glm::vec4(point2, 1);
    const glm::vec3 centre = (a + b) / 2.f;
    const glm::vec3 half = a - centre;
    const glm::vec3 reach = glm::abs(half);

    // Each row looks along one axis and compares the line's distance from the centre with the
    // box's reach. For extent 1, a line along z through (2, 0, 0) fails the second row, since 2 is
    // more than 1.
    return std::abs(centre.y * half.z - centre.z * half.y) <= extent.y * reach.z + extent.z * reach.y &&
           std::abs(centre.x * half.z - centre.z * half.x) <= extent.x * reach.z + extent.z * reach.x &&
           std::abs(centre.x * half.y - centre.y * half.x) <= extent.x * reach.y + extent.y * reach.x;
}

}  // namespace brinvale
