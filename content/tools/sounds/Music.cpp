#include "content/tools/sounds/Music.h"

#include <cmath>
#include <cstdlib>
#include <numbers>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

namespace brinvale::tools {

namespace {

constexpr int BEATS = 3;

/// A bar: the chord's notes from the bass up, and the tune as notes with their beats, "d5/2 b4/1"; "-" is a rest.
struct Bar {
    const char* chord;
    const char* tune;
};
using Score = std::vector<Bar>;

Score operator+(Score first, const Score& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

/// "f#4" as its pitch.
double hertz(const std::string& note) {
    static const std::string STEPS = "c d ef g a b";
    const std::size_t step = STEPS.find(note.at(0));
    if (step == std::string::npos || note[0] == ' ') throw std::invalid_argument("there is no note " + note);
    const int sharp = note.at(1) == '#' ? 1 : note[1] == 'b' ? -1 : 0;
    const int octave = note.back() - '0';
    return 440 * std::exp2((static_cast<int>(step) + sharp - 9) / 12.0 + octave - 4);
}

void pluck(Recording& to, double at, double pitch, double level, double seconds, double side) {
    for (int partial = 1; partial <= 5; ++partial)
        to.tone(at, pitch * partial, level / std::pow(partial, 1.8), {0.006, 0.004, seconds / (2 + partial)}, side);
}

/// Two reeds, a little apart in pitch.
void concertina(Recording& to, double at, double pitch, double level, double seconds) {
    for (const double reed : {0.9985, 1.0015})
        for (int partial = 1; partial <= 5; ++partial)
            to.tone(at, pitch * reed * partial, level / 2 / std::pow(partial, partial % 2 ? 1.4 : 2.0),
                    {0.07, seconds - 0.1, 0.09}, reed > 1 ? 0.25 : -0.05);
}

void flute(Recording& to, double at, double pitch, double level, double seconds) {
    const auto breath = [](double time) {
        return 1 + 0.004 * std::min(time, 1.0) * std::sin(2 * std::numbers::pi * 4.6 * time);
    };
    const double partials[] = {1, 0.22, 0.10, 0.03};
    for (int i = 0; i < 4; ++i)
        to.tone(at, pitch * (i + 1), level * partials[i], {0.09, seconds - 0.12, 0.12}, 0.1, breath);
    to.noise(at, pitch * 2, 0.3, level * 0.03, {0.05, seconds - 0.15, 0.08}, 0.1);
}

using Instrument = void (*)(Recording&, double at, double pitch, double level, double seconds);

Recording play(const Score& score, double beat, Instrument instrument) {
    Recording to(static_cast<double>(score.size()) * BEATS * beat, Recording::Form::ROUND);
    for (std::size_t bar = 0; bar < score.size(); ++bar) {
        const double start = static_cast<double>(bar) * BEATS * beat;
        // Hands are never quite even.
        const double swing = 0.012 * std::sin(static_cast<double>(bar) * 2.3), lean = 1 + 0.12 * std::sin(bar * 0.8);

        std::istringstream chord(score[bar].chord);
        std::vector<double> notes;
        for (std::string note; chord >> note;) notes.push_back(hertz(note));
        pluck(to, start, notes.at(0), 0.40 * lean, 1.6, -0.15);
        for (int after = 1; after < BEATS; ++after)
            for (std::size_t i = 1; i < notes.size(); ++i)
                pluck(to, start + after * beat + swing + 0.016 * i + 0.02, notes[i], 0.16 * lean / after + 0.04, 1.1,
                      -0.45 + 0.2 * static_cast<double>(i));

        std::istringstream tune(score[bar].tune);
        double at = 0;
        for (std::string note; tune >> note;) {
            const std::size_t slash = note.find('/');
            const double beats = std::atof(note.c_str() + slash + 1);
            if (note[0] != '-')
                instrument(to, start + at * beat + 0.01 + swing / 2, hertz(note.substr(0, slash)), 0.42 * lean,
                           beats * beat);
            at += beats;
        }
        if (at != BEATS) throw std::invalid_argument("bar " + std::to_string(bar + 1) + " has another length");
    }
    to.addRoom(0.35, 1.8);
    to.soften(5200);
    to.level(0.10);
    return to;
}

// Chords
constexpr const char *G = "g2 b3 d4 g4", *Em = "e2 b3 e4 g4", *C = "c3 c4 e4 g4", *D = "d3 a3 d4 f#4",
                     *D7 = "d3 c4 d4 f#4", *Am = "a2 a3 c4 e4", *Bm = "b2 b3 d4 f#4", *GonB = "b2 b3 d4 g4";
constexpr const char *Dm = "d3 a3 d4 f4", *F = "f2 a3 c4 f4", *Bb = "bb2 bb3 d4 f4", *Gm = "g2 bb3 d4 g4",
                     *A = "a2 a3 c#4 e4", *Csea = "c3 g3 c4 e4";

}  // namespace

Recording cityWaltz() {
    const Score question = {{G, "b4/2 d5/1"}, {Em, "g5/2 e5/1"}, {C, "e5/2 c5/1"},       {D, "d5/3"},
                            {G, "b4/2 d5/1"}, {Em, "e5/2 b4/1"}, {Am, "c5/1 b4/1 a4/1"}, {D, "a4/3"}};
    const Score answer = {{G, "b4/2 d5/1"},  {Em, "g5/2 e5/1"},       {C, "e5/1 d5/1 c5/1"}, {GonB, "b4/2 g4/1"},
                          {Am, "a4/2 c5/1"}, {D7, "b4/1 a4/1 f#4/1"}, {G, "g4/3"},           {G, "-/3"}};
    const Score stroll = {{Em, "g4/2 b4/1"}, {Bm, "d5/2 f#4/1"}, {C, "e5/2 g4/1"},       {G, "d5/3"},
                          {Am, "c5/2 e5/1"}, {Em, "b4/2 g4/1"},  {Am, "a4/1 b4/1 c5/1"}, {D7, "d5/3"}};
    const Score rest = {{G, "-/3"},  {C, "-/3"}, {G, "-/2 d5/1"},  {D, "a4/3"},
                        {Em, "-/3"}, {C, "-/3"}, {D7, "-/2 a4/1"}, {G, "b4/3"}};
    return play(question + answer + stroll + answer + rest + stroll + answer, 0.64, concertina);
}

Recording mapWaltz() {
    const Score swell = {{Dm, "a4/3"},      {Bb, "-/1 f4/1 g4/1"}, {F, "a4/2 c5/1"},      {Csea, "g4/3"},
                         {Dm, "f4/2 a4/1"}, {Gm, "bb4/2 a4/1"},    {A, "g4/1 f4/1 e4/1"}, {Dm, "d4/3"}};
    const Score horizon = {{F, "c5/3"},        {Csea, "-/1 g4/1 c5/1"}, {Bb, "d5/2 c5/1"}, {F, "a4/3"},
                           {Gm, "bb4/2 g4/1"}, {Dm, "a4/2 f4/1"},       {A, "e4/2 g4/1"},  {Dm, "f4/3"}};
    const Score calm = {{Dm, "-/3"}, {Bb, "-/3"}, {F, "-/2 a4/1"}, {Csea, "g4/3"},
                        {Dm, "-/3"}, {Gm, "-/3"}, {A, "-/2 e4/1"}, {Dm, "d4/3"}};
    return play(swell + horizon + swell + calm + horizon + calm, 0.74, flute);
}

}  // namespace brinvale::tools
