#include <cstdio>
#include <fstream>
#include <iterator>

#include "Options.h"
#include "ViewShow.h"
#include "base/Error.h"
#include "base/ProcessState.h"
#include "engine/Engine.h"
#include "engine/Rehearsal.h"
#include "engine/display/Stage.h"
#include "engine/display/TextField.h"
#include "platform/Platform.h"
#include "tween/Tweens.h"

using namespace brinvale;

namespace {

std::string readScript(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw Error("the script can't be read: " + path.string());
    return {std::istreambuf_iterator<char>(file), {}};
}

/// Stands on the stage until there is a game to play.
Ref<TextField> notice(const Stage& stage) {
    auto text = make<TextField>();
    text->setDefaultFormat({.font = "Quicksand Bold", .size = 32, .color = 0xFFF6E3, .align = TextAlign::CENTER});
    text->setText("The harbour isn't open yet.");
    text->setWidth(stage.width());
    text->setY(stage.height() / 2 - 30);
    return text;
}

/// Nothing opens outside the game while it is rehearsed; scripts may ask what was `opened` last.
void keepAddresses(Platform& machine) {
    const auto last = std::make_shared<std::string>("none");
    machine.setAddressOpener([last](const std::string& address) {
        *last = address;
        return true;
    });
    RehearsalWords::instance().add("opened", [last](RehearsalWords::Words) { return Value(*last); });
}

int play(const Options& options) {
    Platform::Options machineOptions;
    if (options.offscreen) machineOptions.clock = Clock::Kind::STEPPED;
    if (options.data) machineOptions.application = *options.data;
    Platform machine(machineOptions);
    machine.loop().onTweens.add(unowned([](int millis) { tweens().advance(millis); }));

    if (options.rehearsal) keepAddresses(machine);

    const auto window =
        make<Window>(Window::Options{.width = options.width, .height = options.height, .offscreen = options.offscreen});
    const auto stage = make<Stage>(window);
    Engine::instance().initialize(window);
    if (!Engine::instance().isInitialized()) return 1;  // the engine has said why
    Engine::instance().setBackground(0x1E7FA8);
    Engine::instance().setPainting(!options.offscreen);
    Ref<ViewShow> view;
    if (options.view)
        view = make<ViewShow>(*options.view, options.displayList);
    else
        stage->addChild(notice(*stage));
    if (!options.server.empty())
        std::fprintf(stderr, "brinvale: there is no game yet to play on %s\n", options.server.c_str());

    if (options.rehearsal)
        return make<Rehearsal>(options.rehearsal->string(), readScript(*options.rehearsal), window)->play();
    machine.loop().run();
    return 0;
}

}  // namespace

int main(int count, char** words) {
    Options options;
    try {
        options = Options::read(count, words);
    } catch (const Error& error) {
        std::fprintf(stderr, "brinvale: %s\nSee brinvale --help.\n", error.what());
        return 2;
    }
    if (options.help) return std::fputs(Options::HELP, stdout), 0;
    if (options.version) return std::puts("Brinvale " BRINVALE_VERSION), 0;
    int exitCode = 1;
    try {
        exitCode = play(options);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "brinvale: %s\n", error.what());
    }
    ProcessState::reset();
    return exitCode;
}
