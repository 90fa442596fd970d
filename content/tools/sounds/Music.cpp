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

// Instruments

void pluck(Recording& to, double at, double pitch, double level, double seconds, double side) {
    for (int partial = 1; partial <= 7; ++partial)
        to.tone(at, pitch * partial, level / std::pow(partial, 1.5), {0.003, 0.004, seconds / (1 + partial)}, side);
    to.noise(at, pitch * 5, 0.8, level * 0.10, {0.001, 0.002, 0.008}, side);
}

/// Two reeds, a little apart in pitch.
void concertina(Recording& to, double at, double pitch, double level, double seconds) {
    for (const double reed : {0.9988, 1.0012})
        for (int partial = 1; partial <= 9; ++partial)
            to.tone(at, pitch * reed * partial, level / 2 / std::pow(partial, partial % 2 ? 1.25 : 1.7),
                    {0.045, seconds - 0.1, 0.07}, reed > 1 ? 0.25 : -0.05);
}

double sway(double time, double depth, double speed) {
    return 1 + depth * std::min(time, 1.0) * std::sin(2 * std::numbers::pi * speed * time);
}

void flute(Recording& to, double at, double pitch, double level, double seconds) {
    const auto breath = [](double time) { return sway(time, 0.004, 4.6); };
    const double partials[] = {1, 0.30, 0.14, 0.05, 0.02};
    for (int i = 0; i < 5; ++i)
        to.tone(at, pitch * (i + 1), level * partials[i], {0.07, seconds - 0.12, 0.10}, 0.1, breath);
    to.noise(at, pitch * 2, 0.3, level * 0.05, {0.04, seconds - 0.15, 0.08}, 0.1);
}

void fiddle(Recording& to, double at, double pitch, double level, double seconds) {
    const auto finger = [](double time) { return sway(time, 0.005, 5.4); };
    for (int partial = 1; partial <= 10; ++partial)
        to.tone(at, pitch * partial, 0.75 * level / std::pow(partial, 1.15) * (partial == 2 || partial == 3 ? 1.3 : 1),
                {0.06, seconds - 0.10, 0.08}, -0.2, finger);
}

using Instrument = void (*)(Recording&, double at, double pitch, double level, double seconds);

// What goes with the tune

/// One bass note and two chords; a harp that rocks; a single chord that is left to ring.
enum class Company { WALTZ, ROCKING, RINGING };

struct Section {
    Score score;
    Instrument tune;
    Company company = Company::WALTZ;
    Instrument second = nullptr;  ///< plays along, a chord's note below the tune
    double level = 1;
};

void accompany(Recording& to, Company company, double start, double beat, const std::vector<double>& notes, double lean,
               double swing) {
    pluck(to, start, notes.at(0), (company == Company::WALTZ ? 0.36 : 0.30) * lean, 1.6, -0.15);
    const std::size_t upper = notes.size() - 1;
    switch (company) {
        case Company::WALTZ:
            for (int after = 1; after < BEATS; ++after)
                for (std::size_t i = 1; i <= upper; ++i)
                    pluck(to, start + after * beat + swing + 0.014 * i + 0.02, notes[i], 0.13 * lean / after + 0.03,
                          0.7, -0.45 + 0.2 * static_cast<double>(i));
            break;
        case Company::ROCKING: {
            const std::size_t way[] = {1, 2, 3, 2, 1};
            for (int half = 1; half < BEATS * 2; ++half)
                pluck(to, start + half * beat / 2 + swing * (half % 2), notes[1 + (way[half - 1] - 1) % upper],
                      (half % 2 ? 0.13 : 0.17) * lean, 1.0, -0.5 + 0.2 * half);
            break;
        }
        case Company::RINGING:
            for (std::size_t i = 1; i <= upper; ++i)
                pluck(to, start + beat + 0.05 * i + swing, notes[i], 0.15 * lean, 1.8,
                      -0.45 + 0.3 * static_cast<double>(i));
    }
}

/// The chord's note that lies at least a third below.
double below(double pitch, const std::vector<double>& chord) {
    double best = 0;
    for (std::size_t i = 1; i < chord.size(); ++i)
        for (double note = chord[i] / 2; note < pitch / 1.18; note *= 2) best = std::max(best, note);
    return best;
}

Recording play(const std::vector<Section>& sections, double beat) {
    std::size_t bars = 0;
    for (const Section& section : sections) bars += section.score.size();
    Recording to(static_cast<double>(bars) * BEATS * beat, Recording::Form::ROUND);

    std::size_t bar = 0;
    for (const Section& section : sections)
        for (std::size_t place = 0; place < section.score.size(); ++place, ++bar) {
            const auto& [chord, tune] = section.score[place];
            const double start = static_cast<double>(bar) * BEATS * beat;
            // Hands are never quite even, and a phrase swells and sinks.
            const double swing = 0.012 * std::sin(static_cast<double>(bar) * 2.3);
            const double lean =
                section.level * (0.92 + 0.16 * std::sin(std::numbers::pi * (static_cast<double>(place % 8) + 1) / 9));

            std::istringstream names(chord);
            std::vector<double> notes;
            for (std::string note; names >> note;) notes.push_back(hertz(note));
            accompany(to, section.company, start, beat, notes, lean, swing);

            std::istringstream melody(tune);
            double at = 0;
            for (std::string note; melody >> note;) {
                const std::size_t slash = note.find('/');
                const double beats = std::atof(note.c_str() + slash + 1);
                if (note[0] != '-') {
                    const double pitch = hertz(note.substr(0, slash)), when = start + at * beat + 0.01 + swing / 2;
                    section.tune(to, when, pitch, 0.36 * lean, beats * beat);
                    if (section.second)
                        section.second(to, when + 0.015, below(pitch, notes), 0.17 * lean, beats * beat);
                }
                at += beats;
            }
            if (at != BEATS) throw std::invalid_argument("bar " + std::to_string(bar + 1) + " has another length");
        }
    to.addRoom(0.35, 1.8);
    to.soften(7000);
    to.level(0.085);
    return to;
}

// Chords
constexpr const char *G = "g2 b3 d4 g4", *Em = "e2 b3 e4 g4", *C = "c3 c4 e4 g4", *D = "d3 a3 d4 f#4",
                     *D7 = "d3 c4 d4 f#4", *Am = "a2 a3 c4 e4", *Bm = "b2 b3 d4 f#4", *GonB = "b2 b3 d4 g4";
constexpr const char *Dm = "d3 a3 d4 f4", *F = "f2 a3 c4 f4", *Bb = "bb2 bb3 d4 f4", *Gm = "g2 bb3 d4 g4",
                     *A = "a2 a3 c#4 e4", *Csea = "c3 g3 c4 e4", *Am7 = "a2 g3 c4 e4";

}  // namespace

Recording cityWaltz() {
    // A homecoming would always be greeted by the same tune, so the harp begins alone.
    const Score gate = {{G, "-/3"}, {Em, "-/3"}, {C, "-/3"}, {D, "-/3"}};
    const Score question = {{G, "b4/2 d5/1"}, {Em, "g5/2 e5/1"}, {C, "e5/2 c5/1"},       {D, "d5/3"},
                            {G, "b4/2 d5/1"}, {Em, "e5/2 b4/1"}, {Am, "c5/1 b4/1 a4/1"}, {D, "a4/3"}};
    const Score answer = {{G, "b4/2 d5/1"},  {Em, "g5/2 e5/1"},       {C, "e5/1 d5/1 c5/1"}, {GonB, "b4/2 g4/1"},
                          {Am, "a4/2 c5/1"}, {D7, "b4/1 a4/1 f#4/1"}, {G, "g4/3"},           {G, "-/3"}};
    const Score stroll = {{Em, "g4/2 b4/1"}, {Bm, "d5/2 f#4/1"}, {C, "e5/2 g4/1"},       {G, "d5/3"},
                          {Am, "c5/2 e5/1"}, {Em, "b4/2 g4/1"},  {Am, "a4/1 b4/1 c5/1"}, {D7, "d5/3"}};
    const Score home = {{Em, "g4/1 a4/1 b4/1"},     {Bm, "d5/3"},       {C, "e5/1 d5/1 b4/1"}, {G, "d5/3"},
                        {Am, "c5/1.5 b4/0.5 a4/1"}, {D7, "f#4/2 a4/1"}, {G, "g4/3"},           {G, "-/3"}};
    const Score view = {
        {C, "g5/3"},       {G, "d5/2 b4/1"},       {Am, "c5/1 d5/1 e5/1"}, {Em, "b4/3"},       {C, "e5/2 g5/1"},
        {GonB, "d5/3"},    {Am, "e5/1 d5/1 c5/1"}, {D, "d5/2 -/1"},        {C, "g5/2 e5/1"},   {G, "d5/1 e5/1 d5/1"},
        {Am, "c5/2 a4/1"}, {Em, "b4/3"},           {C, "e5/1 d5/1 c5/1"},  {D7, "a4/2 f#4/1"}, {G, "g4/3"},
        {G, "-/3"}};
    const Score nap = {{Em, "-/3"},  {C, "-/2 g4/1"}, {G, "d5/3"},      {D, "-/2 a4/1"},
                       {Em, "b4/3"}, {C, "-/3"},      {D7, "-/2 a4/1"}, {G, "b4/3"}};
    const Score dance = {{G, "b4/1 d5/0.5 b4/0.5 d5/1"},  {Em, "g5/1.5 f#5/0.5 e5/1"},
                         {C, "e5/1 g5/0.5 e5/0.5 c5/1"},  {D, "d5/2 a4/1"},
                         {G, "b4/0.5 c5/0.5 d5/1 b4/1"},  {Em, "e5/1 d5/0.5 b4/0.5 g4/1"},
                         {Am, "c5/0.5 b4/0.5 a4/1 c5/1"}, {D, "a4/3"}};
    const Score down = {{C, "-/3"}, {G, "-/3"}, {Am, "-/3"}, {D, "-/3"}};
    return play({{gate, concertina, Company::ROCKING, nullptr, 0.75},
                 {question + answer, concertina},
                 {stroll + home, fiddle, Company::ROCKING},
                 {view, flute, Company::RINGING, nullptr, 0.9},
                 {nap, fiddle, Company::ROCKING, nullptr, 0.75},
                 {dance + answer, concertina, Company::WALTZ, fiddle},
                 {stroll + home, flute, Company::RINGING, fiddle, 0.9},
                 {down, concertina, Company::RINGING, nullptr, 0.7}},
                0.64);
}

Recording mapWaltz() {
    const Score gate = {{Dm, "-/3"}, {Bb, "-/3"}, {F, "-/3"}, {Csea, "-/3"}};
    const Score swell = {{Dm, "a4/3"},      {Bb, "-/1 f4/1 g4/1"}, {F, "a4/2 c5/1"},      {Csea, "g4/3"},
                         {Dm, "f4/2 a4/1"}, {Gm, "bb4/2 a4/1"},    {A, "g4/1 f4/1 e4/1"}, {Dm, "d4/3"}};
    const Score horizon = {{F, "c5/3"},        {Csea, "-/1 g4/1 c5/1"}, {Bb, "d5/2 c5/1"}, {F, "a4/3"},
                           {Gm, "bb4/2 g4/1"}, {Dm, "a4/2 f4/1"},       {A, "e4/2 g4/1"},  {Dm, "f4/3"}};
    const Score calm = {{Dm, "-/3"}, {Bb, "-/3"}, {F, "-/2 a4/1"}, {Csea, "g4/3"},
                        {Dm, "-/3"}, {Gm, "-/3"}, {A, "-/2 e4/1"}, {Dm, "d4/3"}};
    const Score wind = {{F, "a4/1 c5/1 f5/1"},
                        {Csea, "e5/2 c5/1"},
                        {Dm, "d5/1 a4/1 d5/1"},
                        {Am7, "c5/3"},
                        {Bb, "d5/2 f5/1"},
                        {F, "c5/2 a4/1"},
                        {Gm, "bb4/1 a4/1 g4/1"},
                        {Csea, "g4/3"},
                        {F, "a4/1 c5/1 f5/1"},
                        {Csea, "g5/2 e5/1"},
                        {Dm, "f5/1 e5/1 d5/1"},
                        {Am7, "c5/2 a4/1"},
                        {Bb, "bb4/2 d5/1"},
                        {Csea, "c5/1 bb4/1 g4/1"},
                        {F, "f4/3"},
                        {F, "-/3"}};
    return play({{gate, flute, Company::RINGING, nullptr, 0.75},
                 {swell + horizon, flute, Company::ROCKING},
                 {wind, fiddle, Company::WALTZ},
                 {calm, flute, Company::RINGING, nullptr, 0.85},
                 {swell, concertina, Company::RINGING, flute},
                 {horizon, flute, Company::ROCKING, fiddle},
                 {calm, concertina, Company::RINGING, nullptr, 0.75}},
                0.74);
}

}  // namespace brinvale::tools
