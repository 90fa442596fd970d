#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/Object.h"

namespace brinvale {

class Game;
class OwnHarbour;

/// Teaches rehearsals the game; docs/rehearsals.md lists the words.
class GameWords : public Object {
public:
    /// Without a harbour the game plays on a server elsewhere.
    GameWords(Ref<Game> game, Ref<OwnHarbour> harbour) : _game(std::move(game)), _harbour(std::move(harbour)) {}
    void init() override;

private:
    static void teachWindows();
    void teachPlayer();
    void teachServer();

    // Lines that last.
    bool enter(int frames);
    bool skip(const std::string& seconds, int frames);
    bool reload(int frames);

    /// The line fails when it has waited for too long.
    void bePatient(int frames, const std::string& awaited);
    OwnHarbour& harbour() const;

    Ref<Game> _game;
    Ref<OwnHarbour> _harbour;
    std::int64_t _until = 0;  // of the line that is being played
    int _runsBefore = 0;
    std::vector<std::string> _gameBefore;
};

}  // namespace brinvale
