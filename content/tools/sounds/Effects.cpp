#include "content/tools/sounds/Effects.h"

#include <cmath>
#include <numbers>

namespace brinvale::tools {

namespace {

// Materials

/// A knock on something wooden; the larger it is, the lower.
void wood(Recording& to, double at, double hertz, double level, double side = 0) {
    to.tone(at, hertz, level, {0.001, 0.003, 0.060}, side);
    to.tone(at, hertz * 2.57, level * 0.35, {0.001, 0.002, 0.028}, side);
    to.tone(at, hertz * 4.21, level * 0.12, {0.001, 0.001, 0.014}, side);
    to.noise(at, hertz * 3, 1.2, level * 0.25, {0.001, 0.002, 0.008}, side);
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

/// A horn that speaks softly.
void horn(Recording& to, double at, double hertz, double level, double seconds, double side = 0) {
    for (int partial = 1; partial <= 6; ++partial)
        to.tone(at, hertz * partial, level / std::pow(partial, 1.5),
                {0.035 + 0.012 * partial, seconds, 0.12 / std::sqrt(partial)}, side);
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
    const double fall[][2] = {{0, 1320}, {0.055, 1568}, {0.105, 1175}, {0.18, 1760}, {0.27, 1397}};
    for (const auto& [time, hertz] : fall) brass(to, at + time, hertz, level * (1 - time * 2), 0.35, time * 3 - 0.4);
}

constexpr double G3 = 196, C4 = 261.6, E4 = 329.6, G4 = 392, A4 = 440, C5 = 523.3, E5 = 659.3, G5 = 784;

}  // namespace

const std::vector<Effect>& effects() {
    static const std::vector<Effect> all = {
        // The interface is a wooden board.
        {{"uiClicked", "buildingClick", "fleetOverviewClick", "buildingProductionClicked"},
         0.30,
         [](Recording& to) { wood(to, 0, 520, 1); },
         0.08},
        {{"uiOpen", "marketOpen", "contractorOpen", "socialContractOpen", "destinationOpen", "scoutingDestinationOpen",
          "buyGemsOpen"},
         0.50,
         [](Recording& to) {
             wood(to, 0, 330, 0.7, -0.2);
             wood(to, 0.09, 440, 0.9, 0.2);
         },
         0.08},
        {{"uiClose", "destinationClose"},
         0.50,
         [](Recording& to) {
             wood(to, 0, 440, 0.7, 0.2);
             wood(to, 0.09, 300, 0.9, -0.2);
         },
         0.08},

        // Cargo, and houses that find their place.
        {{"buildingPlaced", "buildingMove", "woodTake", "commodityTake", "boatCargoClick", "shipCargoClick"},
         0.60,
         [](Recording& to) {
             wood(to, 0, 150, 1);
             wood(to, 0.07, 235, 0.5, 0.3);
         }},
        {{"chestOpen", "chestTake"},
         1.20,
         [](Recording& to) {
             rope(to, 0, 0.3, 0.5);
             wood(to, 0.32, 190, 0.9);
             coins(to, 0.42, 0.4);
         }},
        {{"coinsTake", "buyGems"}, 0.90, [](Recording& to) { coins(to, 0, 0.6); }, 0.09},
        {{"stoneTake"},
         0.50,
         [](Recording& to) {
             wood(to, 0, 700, 0.5, -0.2);
             wood(to, 0.05, 560, 0.9);
             wood(to, 0.12, 830, 0.3, 0.2);
         }},
        {{"ironTake"},
         0.90,
         [](Recording& to) {
             wood(to, 0, 210, 0.6);
             brass(to, 0, 620, 0.6, 0.6);
         }},

        // Workshops.
        {{"productionStartedWood"},
         1.20,
         [](Recording& to) {
             for (int stroke = 0; stroke < 3; ++stroke)
                 to.noise(stroke * 0.34, stroke % 2 ? 900 : 1200, 0.5, 0.5, {0.06, 0.10, 0.05}, stroke * 0.3 - 0.3);
         },
         0.08},
        {{"productionStartedStone", "buildingUpgradeStart"},
         0.90,
         [](Recording& to) {
             for (int blow = 0; blow < 3; ++blow) wood(to, blow * 0.21, 640 - 40 * blow, 0.6 + 0.2 * blow);
         }},
        {{"productionStartedSteel"},
         1.30,
         [](Recording& to) {
             brass(to, 0, 560, 0.6, 0.7, -0.1);
             brass(to, 0.32, 560, 0.9, 0.9, 0.1);
         },
         0.10},
        {{"productionStartedMechanical", "speedUp"},
         0.90,
         [](Recording& to) {
             for (int tooth = 0; tooth < 9; ++tooth) wood(to, 0.07 * tooth, 480 + 22 * tooth, 0.5, tooth * 0.1 - 0.4);
         },
         0.08},
        {{"buildingProductionFinished", "notificationSound", "shipOffer", "itemOffer"},
         1.40,
         [](Recording& to) {
             brass(to, 0, C5, 0.6, 1.0, -0.2);
             brass(to, 0.14, E5, 0.6, 1.2, 0.2);
         },
         0.09},

        // What is worth a tune.
        {{"levelup", "shipBought", "outpostDiscover"},
         2.40,
         [](Recording& to) {
             horn(to, 0, C4, 0.5, 0.14, -0.3);
             horn(to, 0.2, E4, 0.5, 0.14);
             horn(to, 0.4, G4, 0.5, 0.14, 0.3);
             for (const double note : {C4, E4, G4, C5}) horn(to, 0.62, note, 0.35, 0.8);
         }},
        {{"buildingUpgradeFinished", "buildingUpgradeClicked", "boatUpgrade", "contractFinish", "contractorFinish"},
         1.60,
         [](Recording& to) {
             horn(to, 0, G3, 0.5, 0.14, -0.2);
             for (const double note : {C4, E4, G4}) horn(to, 0.2, note, 0.4, 0.5);
             brass(to, 0.24, G5, 0.12, 1.0);
         }},

        // Ships.
        {{"shipClick", "emptyShipCllick"}, 0.80, [](Recording& to) { rope(to, 0, 0.6, 1); }, 0.08},
        {{"shipDeparture"},
         2.60,
         [](Recording& to) {
             rope(to, 0, 0.5, 0.6);
             brass(to, 0.4, A4, 0.35, 1.5);
             wave(to, 0.5, 1.8, 0.7);
         }},
        {{"shipArrival", "bell"},
         3.00,
         [](Recording& to) {
             brass(to, 0, C5, 0.6, 2.2);
             brass(to, 0.45, C5, 0.5, 2.2);
         },
         0.10},
        {{"shipWindArrival1"},
         2.60,
         [](Recording& to) {
             wave(to, 0, 2, 0.8, -0.3);
             rope(to, 0.9, 0.5, 0.5);
         }},
        {{"shipWindArrival2"},
         2.60,
         [](Recording& to) {
             wave(to, 0, 1.6, 0.8, 0.3);
             wood(to, 1.2, 130, 0.5);
             rope(to, 1.3, 0.4, 0.4);
         }},
        {{"shipSteamArrival1"},
         2.20,
         [](Recording& to) {
             horn(to, 0, 110, 0.6, 1.1, -0.2);
             horn(to, 0, 164.8, 0.4, 1.1, 0.2);
         },
         0.10},
        {{"shipSteamArrival2"},
         2.40,
         [](Recording& to) {
             for (const double at : {0.0, 0.55}) {
                 horn(to, at, 123.5, 0.6, at ? 0.9 : 0.25, -0.2);
                 horn(to, at, 185, 0.4, at ? 0.9 : 0.25, 0.2);
             }
         },
         0.10},

        // Water, and who lives there.
        {{"waterClick", "barrelClick", "barrel"}, 0.90, [](Recording& to) { splash(to, 0, 1); }},
        {{"gull"},
         2.20,
         [](Recording& to) {
             for (const double at : {0.0, 0.5, 0.9}) {
                 const auto call = [](double time) { return 1 + 0.35 * std::sin(std::min(time * 9, 3.1)); };
                 to.tone(at, 620, 0.6, {0.04, 0.14, 0.06}, 0.4 - at, call);
                 to.tone(at, 1240, 0.25, {0.05, 0.12, 0.05}, 0.4 - at, call);
             }
         },
         0.05},
    };
    return all;
}

Recording harbour() {
    Recording to(24, Recording::Form::ROUND);
    for (int i = 0; i < 8; ++i) wave(to, i * 3 + 0.4 * std::sin(i * 2.4), 2.8, 0.5, 0.6 * std::sin(i * 1.7));
    for (const double at : {2.2, 7.9, 8.3, 13.6, 19.1, 21.7}) bubble(to, at, 380 + 20 * at, 0.05, std::sin(at));
    for (const double at : {5.1, 16.4}) wood(to, at, 170, 0.10, std::cos(at));
    return to;
}

Recording sea() {
    Recording to(30, Recording::Form::ROUND);
    for (int i = 0; i < 6; ++i) {
        wave(to, i * 5, 5.5, 0.6, 0.5 * std::sin(i * 2.1));
        to.noise(i * 5 + 2.5, 700, 1.6, 0.12, {1.2, 0.8, 0.9}, -0.5 * std::sin(i * 2.1));
    }
    return to;
}

}  // namespace brinvale::tools
