#pragma once

#include "client/service/screens/IGame.h"
#include "client/start/RunCycle.h"

namespace brinvale {

class ExtFB;
class Node;
class SplashScreen;
class Sprite;
class Stage;
struct ErrorMessage;
struct KeyEvent;

/// The whole game, for as long as the process lives: what is on the stage between runs, what a run begins with, the
/// screens that it ends in, and what the player sees when it fails. Its runs hold it, so it ends with dispose().
class Game : public RunCycle, public IGame {
public:
    explicit Game(Ref<Stage> stage) : _stage(std::move(stage)) {}
    void init() override;

    void start() override { RunCycle::start(); }
    void logout(const std::string& message = {}, bool swappingAccounts = false) override;
    void cancelSwappingAccounts() override;
    void showErrorScreen(const Error* cause, const std::string& errorInfo) override;
    void showErrorScreenWithData(const std::string& title, const std::string& text, bool reloadApp = true) override;

    /// The current run has built its screens.
    bool isPlaying() const { return _isPlaying; }
    /// How many runs have come that far.
    int completedRuns() const { return _completedRuns; }

protected:
    void addSteps(Sequence& sequence) override;
    void onInitComplete() override;
    void onNetworkLost() override;
    void endRun() override;
    void onDispose() override;

private:
    void keepPace();
    void helpTester(Node& world);
    void inspectDrawCalls(KeyEvent& key);
    void onStopped(const Error& cause, const std::string& reportKey);
    void showPlainError(const ErrorMessage& message);

    Ref<Stage> _stage;
    Ref<SplashScreen> _splash;
    Ref<Sprite> _uiRoot, _loginRoot;  // of the game's windows, and of the screens before the game
    Ref<ExtFB> _facebook;
    bool _isPlaying = false;
    int _completedRuns = 0;
};

}  // namespace brinvale
