#pragma once

#include <cstdint>
#include <functional>
#include <vector>

namespace brinvale::tools {

/// How loud a tone is over time: it rises, stays for a while and dies away. The times are seconds.
struct Shape {
    double attack = 0.002;
    double hold = 0.006;
    double release = 0.2;  ///< to a third
};

/// Something that changes while a tone sounds, told by the seconds since its start.
using Course = std::function<double(double)>;

/// Stereo samples that tones and noises are laid onto. What sounds beyond the end of a round recording goes on at its
/// start, so that it can be repeated without a seam.
class Recording {
public:
    enum class Form { STRAIGHT, ROUND };
    static constexpr int RATE = 44'100;

    explicit Recording(double seconds, Form form = Form::STRAIGHT);

    /// A pure tone. Real instruments are made of several. The side runs from -1, left, to 1.
    void tone(double at, double hertz, double level, const Shape& shape, double side = 0, const Course& bend = {});
    /// Breath, water, friction: noise around a pitch; a narrow band whistles, a wide one rushes.
    void noise(double at, double hertz, double band, double level, const Shape& shape, double side = 0,
               const Course& bend = {});

    /// The room that everything stands in.
    void addRoom(double amount, double seconds);
    /// Takes the edge off everything above this pitch.
    void soften(double hertz);
    /// Makes it as loud as the others: the level is that of its loudest tenth of a second, 0 to 1. No sample passes
    /// the peak.
    void level(double loudness, double peak = 0.7);

    bool isRound() const { return _form == Form::ROUND; }
    double seconds() const { return static_cast<double>(_left.size()) / RATE; }
    double loudness() const;
    double peak() const;
    const std::vector<float>& left() const { return _left; }
    const std::vector<float>& right() const { return _right; }

private:
    /// Lays the samples of a voice down, one after another, until its shape has died away.
    template <class Voice>
    void lay(double at, double level, const Shape& shape, double side, Voice voice);
    /// Runs every sample through the filter; twice around a round recording, so that its start hears its end.
    template <class Filter>
    void pass(Filter filter);
    double random();

    std::vector<float> _left, _right;
    Form _form;
    std::uint32_t _seed = 1;
};

}  // namespace brinvale::tools
