#include "content/tools/sounds/Effects.h"

#include <array>
#include <cmath>
#include <numbers>

namespace brinvale::tools {

namespace {

// Materials

/// A knock on something wooden; the larger it is, the lower, and the longer it rings.
void wood(Recording& to, double at, double hertz, double level, double side = 0) {
    const double ring = std::min(12 / hertz, 0.045);
    to.tone(at, hertz, level, {0.0006, 0.002, ring}, side);
    to.tone(at, hertz * 2.57, level * 0.40, {0.0005, 0.001, ring * 0.5}, side);
    to.tone(at, hertz * 4.95, level * 0.20, {0.0004, 0.001, ring * 0.25}, side);
    to.noise(at, std::min(hertz * 6, 3600.0), 1.2, level * 0.45, {0.0004, 0.001, 0.004}, side);
}

/// Something soft and heavy is set down.
void thump(Recording& to, double at, double hertz, double level, double side = 0) {
    to.tone(at, hertz, level, {0.002, 0.004, 0.035}, side,
            [](double time) { return 0.75 + 0.5 * std::exp(-60 * time); });
    to.noise(at, hertz * 5, 1.3, level * 0.4, {0.001, 0.003, 0.012}, side);
}

/// A sheet that is unrolled, or rolled up again.
void paper(Recording& to, double at, int way) {
    for (int i = 0; i < 9; ++i) {
        const double part = i / 8.0, place = way > 0 ? part : 1 - part;
        to.noise(at + 0.026 * i + 0.006 * std::sin(i * 2.3), 2200 + 1500 * place, 1.1,
                 0.3 + 0.5 * std::sin(2.6 * part + 0.3), {0.003, 0.006, 0.012}, 0.8 * place - 0.4);
    }
}

/// A bell, a coin, an anvil: partials that don't fit together, the high ones gone first.
void brass(Recording& to, double at, double hertz, double level, double seconds, double side = 0) {
    const struct {
        double ratio, level, length;
    } partials[] = {{0.5, 0.30, 1.0}, {1, 1.0, 0.8},  {1.19, 0.25, 0.6},
                    {1.56, 0.2, 0.5}, {2, 0.35, 0.4}, {2.74, 0.12, 0.2}};
    for (const auto& partial : partials)
        to.tone(at, hertz * partial.ratio, level * partial.level, {0.002, 0.004, seconds * partial.length / 3}, side);
}

/// A small glockenspiel, for good news: none of its partials sours a chord.
void chime(Recording& to, double at, double hertz, double level, double seconds, double side = 0) {
    to.tone(at, hertz, level, {0.001, 0.003, seconds / 3}, side);
    to.tone(at, hertz * 2, level * 0.25, {0.001, 0.003, seconds / 5}, side);
    to.tone(at, hertz * 4, level * 0.16, {0.0006, 0.002, seconds / 12}, side);
    to.noise(at, 3600, 1.0, level * 0.10, {0.0004, 0.001, 0.005}, side);
}

/// One call of a gull: it leaps up, breaks, and sinks, rough all the way.
void gullCall(Recording& to, double at, double hertz, double seconds, double level, double side) {
    const auto throat = [=](double time) {
        const double part = std::min(time / seconds, 1.2);
        return (0.78 + 0.42 * std::sin(std::numbers::pi * std::pow(std::min(part, 1.0), 0.55))) *
               (1 + 0.018 * std::sin(2 * std::numbers::pi * 58 * time));
    };
    const double partials[] = {0.55, 1, 0.7, 0.4, 0.2};
    for (int i = 0; i < 5; ++i)
        to.tone(at, hertz * (i + 1), level * partials[i], {0.02, seconds * 0.55, seconds * 0.16}, side, throat);
    to.noise(at, hertz * 2, 0.5, level * 0.25, {0.02, seconds * 0.5, seconds * 0.15}, side, throat);
}

/// A horn that speaks softly.
void horn(Recording& to, double at, double hertz, double level, double seconds, double side = 0) {
    for (int partial = 1; partial <= 6; ++partial)
        to.tone(at, hertz * partial, level / std::pow(partial, 1.5),
                {0.035 + 0.012 * partial, seconds, 0.12 / std::sqrt(partial)}, side);
}

/// Steam through a brass pipe, and some that misses it.
void steam(Recording& to, double at, double hertz, double level, double seconds, double side = 0) {
    for (int partial = 1; partial <= 8; ++partial)
        to.tone(at, hertz * partial, level / partial, {0.05 + 0.01 * partial, seconds, 0.10 / std::sqrt(partial)}, side,
                [](double time) { return 1 - 0.06 * std::exp(-18 * time); });
    to.noise(at, 2400, 1.4, level * 0.22, {0.03, seconds, 0.09}, side);
}

/// Rope that tightens around wood: many small slips.
void rope(Recording& to, double at, double seconds, double level) {
    for (double time = 0; time < seconds;) {
        const double part = time / seconds;
        to.noise(at + time, 420 + 260 * part, 0.25, level * std::sin(std::numbers::pi * part), {0.002, 0.004, 0.010},
                 0.3 * part);
        time += 0.030 - 0.014 * part + 0.004 * std::sin(time * 170);
    }
}

/// A bubble sings higher as it rises.
void bubble(Recording& to, double at, double hertz, double level, double side = 0) {
    to.tone(at, hertz, level, {0.004, 0.010, 0.028}, side, [](double time) { return 1 + 5 * time; });
}

void splash(Recording& to, double at, double level) {
    to.noise(at, 900, 1.3, level, {0.012, 0.02, 0.07}, -0.1, [](double time) { return std::exp(-3 * time); });
    const double bubbles[][2] = {{0.06, 420}, {0.10, 610}, {0.16, 520}, {0.21, 760}, {0.29, 570}, {0.38, 690}};
    for (const auto& [time, hertz] : bubbles) bubble(to, at + time, hertz, level * (0.6 - time), time * 2 - 0.4);
}

/// Water along a hull.
void wave(Recording& to, double at, double seconds, double level, double side = 0) {
    to.noise(at, 380, 1.4, level, {seconds * 0.35, seconds * 0.2, seconds * 0.2}, side,
             [=](double time) { return 0.8 + 0.6 * std::sin(std::numbers::pi * std::min(time / seconds, 1.0)); });
}

void coins(Recording& to, double at, double level) {
    const double fall[][2] = {{0, 1319}, {0.055, 1568}, {0.105, 1175}, {0.18, 1760}, {0.27, 1047}};
    for (const auto& [time, hertz] : fall) brass(to, at + time, hertz, level * (1 - time * 2), 0.35, time * 3 - 0.4);
}

// The notes that the tunes of town and chart share: C, D, E, G and A. Whatever has a pitch keeps to them.
constexpr double D3 = 146.8, G3 = 196, A3 = 220, D4 = 293.7, D5 = 587.3, A5 = 880, C4 = 261.6, E4 = 329.6, G4 = 392,
                 A4 = 440, C5 = 523.3, E5 = 659.3, G5 = 784;

}  // namespace

const std::vector<Effect>& effects() {
    static const std::vector<Effect> all = {
        // The interface is a wooden board.
        {{"uiClicked", "fleetOverviewClick", "buildingProductionClicked"},
         0.40,
         [](Recording& to) { wood(to, 0, C5, 1); },
         0.055},
        // A door, so that it doesn't double the click that led to it.
        {{"buildingClick"},
         0.40,
         [](Recording& to) {
             wood(to, 0, G4, 0.8, -0.1);
             wood(to, 0.055, D4, 0.5, 0.1);
         },
         0.045},
        {{"uiOpen", "buyGemsOpen"},
         0.50,
         [](Recording& to) {
             wood(to, 0, E4, 0.7, -0.2);
             wood(to, 0.09, A4, 0.9, 0.2);
         },
         0.055},
        {{"uiClose"},
         0.50,
         [](Recording& to) {
             wood(to, 0, A4, 0.7, 0.2);
             wood(to, 0.09, E4, 0.9, -0.2);
         },
         0.055},

        // A place on the chart is a sheet of paper.
        {{"marketOpen", "contractorOpen", "socialContractOpen", "destinationOpen", "scoutingDestinationOpen"},
         0.60,
         [](Recording& to) { paper(to, 0, 1); },
         0.035},
        {{"destinationClose"}, 0.50, [](Recording& to) { paper(to, 0, -1); }, 0.03},

        // Cargo, and houses that find their place.
        {{"buildingPlaced", "buildingMove"},
         0.60,
         [](Recording& to) {
             thump(to, 0, D3, 0.8);
             wood(to, 0.01, G4, 0.5);
             wood(to, 0.08, D4, 0.3, 0.3);
         },
         0.07},
        {{"woodTake"},
         0.60,
         [](Recording& to) {
             wood(to, 0, E4, 0.9, -0.2);
             wood(to, 0.06, A4, 0.7, 0.2);
             wood(to, 0.14, D4, 0.4);
         },
         0.07},
        {{"commodityTake", "shipCargoClick"},
         0.60,
         [](Recording& to) {
             thump(to, 0, A3, 0.7);
             wood(to, 0.005, A4, 0.6, 0.1);
             rope(to, 0.06, 0.16, 0.25);
         },
         0.07},
        // Fish into a tub.
        {{"boatCargoClick"},
         0.70,
         [](Recording& to) {
             for (const double at : {0.0, 0.09, 0.16}) {
                 to.noise(at, 1500, 1.0, 0.6 - at * 2, {0.001, 0.004, 0.018}, at * 4 - 0.3);
                 thump(to, at, G3 + 500 * at, 0.5 - at);
             }
             bubble(to, 0.20, G4, 0.25);
         },
         0.065},
        {{"chestOpen", "chestTake"},
         1.20,
         [](Recording& to) {
             rope(to, 0, 0.3, 0.5);
             wood(to, 0.32, G3, 0.9);
             coins(to, 0.42, 0.4);
         },
         0.09},
        {{"coinsTake", "buyGems"}, 0.90, [](Recording& to) { coins(to, 0, 0.6); }, 0.075},
        {{"stoneTake"},
         0.50,
         [](Recording& to) {
             wood(to, 0, G5, 0.5, -0.2);
             wood(to, 0.05, D5, 0.9);
             wood(to, 0.12, A5, 0.3, 0.2);
         },
         0.08},
        {{"ironTake"},
         0.90,
         [](Recording& to) {
             wood(to, 0, G3, 0.6);
             brass(to, 0, D5, 0.6, 0.6);
         },
         0.09},

        // Workshops.
        {{"productionStartedWood"},
         1.20,
         [](Recording& to) {
             for (int stroke = 0; stroke < 3; ++stroke)
                 to.noise(stroke * 0.34, stroke % 2 ? 900 : 1200, 0.5, 0.5, {0.06, 0.10, 0.05}, stroke * 0.3 - 0.3);
         },
         0.065},
        {{"productionStartedStone", "buildingUpgradeStart"},
         0.90,
         [](Recording& to) {
             for (int blow = 0; blow < 3; ++blow) wood(to, blow * 0.21, std::array{E5, D5, C5}[blow], 0.6 + 0.2 * blow);
         },
         0.075},
        {{"productionStartedSteel"},
         1.80,
         [](Recording& to) {
             brass(to, 0, D5, 0.6, 0.7, -0.1);
             brass(to, 0.32, D5, 0.9, 0.9, 0.1);
         },
         0.08},
        {{"productionStartedMechanical", "speedUp"},
         0.90,
         [](Recording& to) {
             for (int tooth = 0; tooth < 9; ++tooth) wood(to, 0.07 * tooth, 480 + 22 * tooth, 0.5, tooth * 0.1 - 0.4);
         },
         0.06},
        {{"buildingProductionFinished"},
         1.90,
         [](Recording& to) {
             chime(to, 0, C5, 0.6, 1.0, -0.2);
             chime(to, 0.14, E5, 0.6, 1.2, 0.2);
         },
         0.06},
        {{"notificationSound"}, 1.70, [](Recording& to) { chime(to, 0, G5, 0.6, 1.0); }, 0.05},
        // Strangers in the harbour: a handbell.
        {{"shipOffer", "itemOffer"},
         1.60,
         [](Recording& to) {
             for (const double at : {0.0, 0.16, 0.32}) brass(to, at, A5, 0.5, 0.9, at - 0.16);
         },
         0.05},

        // What is worth a tune.
        {{"levelup", "shipBought", "outpostDiscover"},
         2.40,
         [](Recording& to) {
             horn(to, 0, C4, 0.5, 0.14, -0.3);
             horn(to, 0.2, E4, 0.5, 0.14);
             horn(to, 0.4, G4, 0.5, 0.14, 0.3);
             for (const double note : {C4, E4, G4, C5}) horn(to, 0.62, note, 0.35, 0.8);
         },
         0.09},
        {{"buildingUpgradeFinished", "buildingUpgradeClicked", "boatUpgrade", "contractFinish", "contractorFinish"},
         1.60,
         [](Recording& to) {
             horn(to, 0, G3, 0.5, 0.14, -0.2);
             for (const double note : {C4, E4, G4}) horn(to, 0.2, note, 0.4, 0.5);
             brass(to, 0.24, G5, 0.12, 1.0);
         },
         0.08},

        // Ships.
        {{"shipClick", "emptyShipCllick"}, 0.80, [](Recording& to) { rope(to, 0, 0.6, 1); }, 0.055},
        {{"shipDeparture"},
         2.60,
         [](Recording& to) {
             rope(to, 0, 0.5, 0.6);
             brass(to, 0.4, A4, 0.35, 1.5);
             wave(to, 0.5, 1.8, 0.7);
         },
         0.07},
        {{"shipArrival"},
         3.00,
         [](Recording& to) {
             brass(to, 0, C5, 0.6, 2.2);
             brass(to, 0.45, C5, 0.5, 2.2);
         },
         0.05},
        {{"shipWindArrival1"},
         2.60,
         [](Recording& to) {
             wave(to, 0, 2, 0.8, -0.3);
             rope(to, 0.9, 0.5, 0.5);
         },
         0.055},
        {{"shipWindArrival2"},
         2.60,
         [](Recording& to) {
             wave(to, 0, 1.6, 0.8, 0.3);
             wood(to, 1.2, 130, 0.5);
             rope(to, 1.3, 0.4, 0.4);
         },
         0.06},
        {{"shipSteamArrival1"},
         2.20,
         [](Recording& to) {
             steam(to, 0, A3, 0.6, 1.1, -0.2);
             steam(to, 0, E4, 0.4, 1.1, 0.2);
         },
         0.06},
        {{"shipSteamArrival2"},
         2.40,
         [](Recording& to) {
             for (const double at : {0.0, 0.55}) {
                 steam(to, at, G3, 0.6, at ? 0.9 : 0.25, -0.2);
                 steam(to, at, D4, 0.4, at ? 0.9 : 0.25, 0.2);
             }
         },
         0.06},

        // Water, and who lives there.
        {{"waterClick", "barrelClick", "barrel"}, 0.90, [](Recording& to) { splash(to, 0, 1); }, 0.075},
        {{"gull"},
         2.40,
         [](Recording& to) {
             double at = 0;
             for (const double seconds : {0.42, 0.30, 0.26, 0.22}) {
                 gullCall(to, at, 760, seconds, 0.5 + seconds, 0.5 - at * 0.3);
                 at += seconds + 0.14;
             }
         },
         0.022},
        {{"gullPair"},
         2.00,
         [](Recording& to) {
             gullCall(to, 0, 690, 0.55, 0.8, -0.6);
             gullCall(to, 0.85, 840, 0.30, 0.4, 0.3);
         },
         0.018},
        {{"gullFar"},
         2.20,
         [](Recording& to) {
             for (const double at : {0.0, 0.24, 0.45, 0.66, 0.9}) gullCall(to, at, 820 - 60 * at, 0.16, 0.6, -0.3);
             to.soften(1800);
         },
         0.010},

        // What else is heard at a quay, from afar.
        {{"bell"},
         3.60,
         [](Recording& to) {
             brass(to, 0, G4, 0.6, 3.0, 0.4);
             to.soften(1500);
         },
         0.014},
        {{"mooring"},
         2.00,
         [](Recording& to) {
             rope(to, 0, 0.9, 0.6);
             rope(to, 1.1, 0.5, 0.3);
         },
         0.012},
        {{"halyard"},
         2.60,
         [](Recording& to) {
             for (const double at : {0.0, 0.37, 0.49, 1.06, 1.4}) chime(to, at, 1568, 0.5 - 0.2 * at, 0.2, 0.6);
         },
         0.011},
        // A while in which nobody calls.
        {{"calm"},
         4.00,
         [](Recording& to) {
             to.noise(0, 300, 1, 1, {0.5, 1, 0.3});
         },
         0.0002},
    };
    return all;
}

Recording harbour() {
    // Lengths that only meet after a minute; the bed never falls silent between two waves.
    Recording to(67, Recording::Form::ROUND);
    for (int i = 0; i < 67; ++i)
        to.noise(i, 300 + 40 * std::sin(i * 2.1), 1.8, 0.16, {0.7, 0.6, 0.7}, 0.5 * std::sin(i * 1.3));
    double at = 0;
    for (int i = 0; at < 65; ++i) {
        const double seconds = 2.9 + 1.3 * std::sin(i * 2.4);
        wave(to, at, seconds, 0.28 + 0.10 * std::sin(i * 3.7), 0.6 * std::sin(i * 1.7));
        at += seconds * 0.8 + 0.7 + 0.5 * std::sin(i * 5.1);
    }
    for (int i = 0; i < 24; ++i)
        bubble(to, i * 2.75 + std::sin(i * 4.4), 420 + 160 * std::sin(i * 2.9), 0.03 + 0.01 * std::sin(i),
               std::sin(i * 1.9));
    return to;
}

Recording sea() {
    Recording to(71, Recording::Form::ROUND);
    for (int i = 0; i < 71; ++i)
        to.noise(i, 420 + 90 * std::sin(i * 0.53), 1.8, 0.16, {0.8, 0.6, 0.8}, 0.6 * std::sin(i * 1.1));
    double at = 0;
    for (int i = 0; at < 68; ++i) {
        const double seconds = 5.2 + 1.6 * std::sin(i * 2.2);
        wave(to, at, seconds, 0.36 + 0.10 * std::sin(i * 1.9), 0.5 * std::sin(i * 2.1));
        to.noise(at + seconds * 0.5, 1100, 1.6, 0.10, {1.2, 0.8, 0.9}, -0.5 * std::sin(i * 2.1));
        at += seconds * 0.85 + 0.6;
    }
    return to;
}

}  // namespace brinvale::tools
