#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "ControlFinder.h"
#include "RoamDice.h"

namespace brinvale {

class Game;
class OwnHarbour;

/// A restless player, the author of `roam SEED STEPS`. It only looks at the game, and says in a rehearsal's lines what
/// it does next; so the lines alone lead to the same place again.
class Roamer {
public:
    /// Only the server inside the program can be told to go wrong.
    Roamer(Ref<Game> game, Ref<OwnHarbour> harbour) : _game(std::move(game)), _harbour(std::move(harbour)) {}

    /// The lines of the next step, or none after the last. Throws when the screen has no way on.
    std::string operator()(const std::string& seedAndSteps, int times);

private:
    /// What lasts for one line.
    struct Walk {
        RoamDice dice;
        int steps = 0;
        int stepsShutIn = 0;  // since the world was last in reach
        int stepsOfBadWeather = 0;
        std::int64_t calmAt = 0,
                     paidFor = 0;  // on the clock: when the last bad weather, and the last payment, are over
        bool isExcusing = false;
        bool wantsReload = false, isSettling = false;
        std::string aim;  // the thing that the camera has been brought to
        std::map<std::string, int> presses;
        std::set<std::string> offered, fresh;  // the controls of the last look, and those that came with it
        std::set<std::string> windowsSeen;
    };

    std::string begin(const std::string& seedAndSteps);
    void lookAround();
    bool isWorldInReach() const;
    std::string nextStep();
    std::string excuses();
    void tellWindows() const;

    // Each gives the lines of a step, or none when it can't be done now.
    std::string pressControl();
    std::string aimAtThing();
    std::string pressThing();
    std::string pressAnywhere();
    std::string drag();
    std::string turnWheel();
    std::string pressKey();
    std::string useConsole();
    std::string wait();
    std::string skip();
    std::string resize();
    std::string paint();
    std::string leaveForAWhile();
    std::string spoilWeather();
    std::string planReload();
    std::string reload();
    std::string restart();

    double appealOf(const std::string& control) const;
    std::string press(const Point& pixel);
    std::string pause();
    std::string anyPixel();

    Ref<Game> _game;
    Ref<OwnHarbour> _harbour;
    Walk _walk;
    std::vector<Pressable> _controls;  // during a step's choice
};

}  // namespace brinvale
