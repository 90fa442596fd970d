#include "content/tools/sounds/Recording.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace brinvale::tools {

namespace {

constexpr double TURN = 2 * std::numbers::pi;
constexpr int BEND_STEP = 32;  // samples between two looks at a course

/// How far something comes in one sample that needs that many seconds for two thirds of its way.
double stepOf(double seconds) { return 1 - std::exp(-1 / (std::max(seconds, 1e-4) * Recording::RATE)); }

/// An echo that comes again and again, duller each time.
class Echo {
public:
    Echo(double delay, double roomSeconds)
        : _line(static_cast<std::size_t>(delay * Recording::RATE)), _keeps(std::pow(0.001, delay / roomSeconds)) {}

    double operator()(double sample) {
        float& slot = _line[_at];
        _at = (_at + 1) % _line.size();
        const double heard = slot;
        _dull += (heard - _dull) * 0.4;
        slot = static_cast<float>(sample + _dull * _keeps);
        return heard;
    }

private:
    std::vector<float> _line;
    std::size_t _at = 0;
    double _keeps, _dull = 0;
};

}  // namespace

Recording::Recording(double seconds, Form form)
    : _left(static_cast<std::size_t>(seconds * RATE)), _right(_left.size()), _form(form) {}

double Recording::random() {
    _seed = _seed * 1'664'525 + 1'013'904'223;
    return static_cast<double>(_seed >> 8) / (1 << 23) - 1;
}

template <class Voice>
void Recording::lay(double at, double level, const Shape& shape, double side, Voice voice) {
    const double angle = (side + 1) * std::numbers::pi / 4;
    const double left = level * std::cos(angle), right = level * std::sin(angle);
    const double rise = stepOf(shape.attack), fall = stepOf(shape.release);
    const auto held = static_cast<std::size_t>((shape.attack + shape.hold) * RATE);
    const std::size_t length = held + static_cast<std::size_t>(shape.release * 7 * RATE);

    std::size_t place = static_cast<std::size_t>(std::max(at, 0.0) * RATE);
    double loudness = 0;
    for (std::size_t i = 0; i < length; ++i, ++place) {
        if (place >= _left.size()) {
            if (_form == Form::STRAIGHT) return;
            place %= _left.size();
        }
        loudness += i < held ? (1 - loudness) * rise : -loudness * fall;
        const double sample = voice(i) * loudness;
        _left[place] += static_cast<float>(sample * left);
        _right[place] += static_cast<float>(sample * right);
    }
}

void Recording::tone(double at, double hertz, double level, const Shape& shape, double side, const Course& bend) {
    double sine = 0, cosine = 1, turnSine = 0, turnCosine = 1;
    lay(at, level, shape, side, [&](std::size_t i) {
        if (i == 0 || (bend && i % BEND_STEP == 0)) {
            const double pitch = hertz * (bend ? bend(static_cast<double>(i) / RATE) : 1);
            turnSine = std::sin(TURN * pitch / RATE);
            turnCosine = std::cos(TURN * pitch / RATE);
        }
        const double next = sine * turnCosine + cosine * turnSine;
        cosine = cosine * turnCosine - sine * turnSine;
        return sine = next;
    });
}

void Recording::noise(double at, double hertz, double band, double level, const Shape& shape, double side,
                      const Course& bend) {
    double low = 0, middle = 0, pull = 0;
    lay(at, level, shape, side, [&](std::size_t i) {
        if (i % BEND_STEP == 0) {
            const double pitch = hertz * (bend ? bend(static_cast<double>(i) / RATE) : 1);
            pull = 2 * std::sin(std::numbers::pi * std::min(pitch, RATE / 8.0) / RATE);
        }
        low += pull * middle;
        middle += pull * (random() - low - band * middle);
        return middle * std::sqrt(band);
    });
}

template <class Filter>
void Recording::pass(Filter filter) {
    for (int round = _form == Form::ROUND ? 0 : 1; round < 2; ++round)
        for (std::size_t i = 0; i < _left.size(); ++i) {
            double left = _left[i], right = _right[i];
            filter(left, right);
            if (round == 0) continue;  // only warms it up
            _left[i] = static_cast<float>(left);
            _right[i] = static_cast<float>(right);
        }
}

void Recording::addRoom(double amount, double seconds) {
    // Lengths without a common measure, so that no pitch stands out.
    std::array<Echo, 4> onLeft = {Echo{0.0297, seconds}, {0.0371, seconds}, {0.0411, seconds}, {0.0437, seconds}};
    std::array<Echo, 4> onRight = {Echo{0.0307, seconds}, {0.0359, seconds}, {0.0419, seconds}, {0.0449, seconds}};
    pass([&](double& left, double& right) {
        const double dry = (left + right) / 2;
        double wetLeft = 0, wetRight = 0;
        for (Echo& echo : onLeft) wetLeft += echo(dry);
        for (Echo& echo : onRight) wetRight += echo(dry);
        left += wetLeft * amount / 4;
        right += wetRight * amount / 4;
    });
}

void Recording::soften(double hertz) {
    const double step = 1 - std::exp(-TURN * hertz / RATE);
    std::array<double, 4> sides{};
    pass([&](double& left, double& right) {
        left = sides[1] += ((sides[0] += (left - sides[0]) * step) - sides[1]) * step;
        right = sides[3] += ((sides[2] += (right - sides[2]) * step) - sides[3]) * step;
    });
}

double Recording::loudness() const {
    const std::size_t window = std::min<std::size_t>(RATE / 10, _left.size());
    double sum = 0, loudest = 0;
    for (std::size_t i = 0; i < _left.size(); ++i) {
        sum += _left[i] * _left[i] + _right[i] * _right[i];
        if (i >= window) sum -= _left[i - window] * _left[i - window] + _right[i - window] * _right[i - window];
        loudest = std::max(loudest, sum);
    }
    return std::sqrt(loudest / static_cast<double>(2 * window));
}

double Recording::peak() const {
    float peak = 0;
    for (const auto* side : {&_left, &_right})
        for (const float sample : *side) peak = std::max(peak, std::abs(sample));
    return peak;
}

void Recording::level(double loudness, double peak) {
    const auto factor = static_cast<float>(std::min(loudness / this->loudness(), peak / this->peak()));
    for (auto* side : {&_left, &_right})
        for (float& sample : *side) sample *= factor;

    if (_form == Form::ROUND) return;
    const std::size_t fade = std::min<std::size_t>(RATE / 20, _left.size());
    for (std::size_t i = 0; i < fade; ++i) {
        const float rest = static_cast<float>(i) / static_cast<float>(fade);
        _left[_left.size() - 1 - i] *= rest;
        _right[_right.size() - 1 - i] *= rest;
    }
}

}  // namespace brinvale::tools
