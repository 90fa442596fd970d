/*
 * Turns the words of the command line into one Options value, or throws an Error whose text shows
 * how the option is written. Options::read passes the words to readWords, which walks them once
 * and gives each value to a small reader that checks it. If a script is named, the options in its
 * first line are applied to a fresh Options, and the command line is applied again on top. Rules
 * that tie two options together are tested last, when both sources have been merged.
 */
#include "Options.h"

#include <charconv>
#include <fstream>
#include <iterator>
#include <sstream>
#include <vector>

#include "base/Error.h"
#include "client/service/app/Languages.h"
#include "platform/Limits.h"

namespace brinvale {

namespace {

// from_chars stops at the first character that doesn't belong to the number, so "768px" ends
// before the text does and fails, and an empty text yields an error code. A minus sign gets
// through here; readSize catches it with its lower limit.
bool readWhole(std::string_view text, int& number) {
    const auto end = text.data() + text.size();
    const auto read = std::from_chars(text.data(), end, number);
    return read.ec == std::errc() && read.ptr == end;
}

void readSize(const std::string& text, Options& options) {
    const std::size_t cross = text.find('x');
    // "1366x768" has its x at 4, which leaves "1366" before it and "768" from 5 on. A missing x
    // must be ruled out first, since npos + 1 wraps to 0 and the whole text would be taken for the
    // height.
    const bool isSize = cross != std::string::npos &&
                        readWhole(std::string_view(text).substr(0, cross), options.width) &&
                        readWhole(std::string_view(text).substr(cross + 1), options.height);
    // The shorter side is held against the lower limit and the longer one against the upper, which
    // bounds both sides with two tests. One of the fields may have been overwritten by then, but
    // the throw abandons these options.
    if (!isSize || std::min(options.width, options.height) < 32 ||
        std::max(options.width, options.height) > limits::PICTURE_SIDE)
        throw Error("--size reads WIDTHxHEIGHT in pixels, from 32x32 up, as in --size 1366x768");
}

std::string serverAddress(std::string address) {
    const bool isWeb = address.starts_with("http://") || address.starts_with("https://");
    if (!isWeb || address.find_first_of("\"\\ ") != address.npos)
        throw Error("--server reads an ADDRESS, as in --server http://127.0.0.1:8099");
    return address.ends_with('/') ? address : address + "/";
}

// Used by both the help and the error of languageCode, so they name the same codes. The first two
// characters of each supported language stand for it.
std::string languageCodes() {
    std::string codes;
    for (const std::string& language : Languages::supportedLanguages())
        codes += (codes.empty() ? "" : ", ") + language.substr(0, 2);
    return codes;
}

std::string languageCode(const std::string& code) {
    if (code.size() != 2 || !Languages::code2Language(code)) throw Error("--language reads one of " + languageCodes());
    return code;
}

// Words are applied in order, so the last of several equal options wins. The switches can only be
// turned on: what a script's first line has switched on can't be switched off on the command line.
void readWords(const std::vector<std::string>& words, Options& options) {
    for (std::size_t i = 0; i < words.size(); ++i) {
        const std::string& word = words[i];
        // Moves i on to the value, so that the loop doesn't read it as an option next. A following
        // word with two dashes counts as a missing value: "--home --verbose" fails with "--home
        // needs a FOLDER".
        const auto value = [&](const char* what) -> std::string {
            if (i + 1 >= words.size() || words[i + 1].starts_with("--")) throw Error(word + " needs " + what);
            return words[++i];
        };
        if (word == "--help" || word == "-h")
            options.help = true;
        else if (word == "--version")
            options.version = true;
        else if (word == "--offscreen")
            options.offscreen = true;
        else if (word == "--size")
            readSize(value("a size, as in --size 1366x768"), options);
        else if (word == "--language")
            options.language = languageCode(value("a CODE, as in --language DE"));
        else if (word == "--rehearse")
            options.rehearsal = value("the FILE with the script");
        else if (word == "--view")
            options.view = value("the NAME of a view");
        else if (word == "--display-list")
            options.displayList = true;
        else if (word == "--server")
            options.server = serverAddress(value("the server's ADDRESS"));
        else if (word == "--home")
            options.home = value("a FOLDER");
        else if (word == "--start")
            options.start = value("the NAME of a start, as in --start veteran");
        else if (word == "--verbose")
            options.verbose = true;
        else if (word == "--data")
            options.data = std::filesystem::absolute(value("a FOLDER"));
        else
            throw Error("there is no option " + word);
    }
}

std::string readScript(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    // A folder is tested for by itself, because on some systems it can be opened like a file and
    // would then pass for an empty script.
    if (!file || is_directory(path)) throw Error("--rehearse names no file: " + path.string());
    return {std::istreambuf_iterator<char>(file), {}};
}

/// "# --start veteran" in the first line.
std::vector<std::string> optionsIn(const std::string& script) {
    // With "# --start veteran" the line break is at 17, and the 15 characters from 2 on are
    // "--start veteran". If the script has no line break, the count stays huge and takes in all
    // the rest. The words are split at white space, so a value here can't contain a blank.
    if (!script.starts_with("# --")) return {};
    std::istringstream line(script.substr(2, script.find('\n') - 2));
    return {std::istream_iterator<std::string>(line), {}};
}

}  // namespace

std::string Options::usage() {
    return R"(Brinvale: build a harbour town, man your ships, and sail.

  brinvale [OPTION ...]

To play
  --home FOLDER         where your harbour and the downloaded files are kept
  --start NAME          what a new player begins with: newgame, unguided, veteran …
  --server ADDRESS      play on that harbour server, as in http://127.0.0.1:8099,
                        and not on the one inside the program
  --data FOLDER         the folder with the game's own files
  --size WIDTHxHEIGHT   size of the window in pixels (1366x768)
  --language CODE       )" +
           languageCodes() + R"(

To work on the game
  --rehearse FILE       play a script of taps, keys and expectations, and end;
                        the exit code is 1 when one of its lines fails
  --offscreen           open no window; a rehearsal then takes no real time
                        and always runs the same way
  --view NAME[:STATE]   show one view of the interface by itself
  --display-list        draw the windows, or that view, as the screens before the game are drawn

  --verbose             print the whole log, not only what goes wrong
  --version             tell the version
  --help                tell all this
)";
}

Options Options::read(int count, char** words) {
    Options options;
    // The first word is the program itself.
    const std::vector<std::string> given(words + 1, words + count);
    readWords(given, options);
    if (options.rehearsal) {
        const std::string script = readScript(*options.rehearsal);
        // The first pass served to find the script. Its results are dropped, or they would mix
        // with the script's own options and spoil the written size below.
        options = {};
        options.script = script;
        readWords(optionsIn(script), options);
        // Noted between the two passes: with 800x600 in the script and 1024x768 on the command
        // line, 800x600 is the written size and 1024x768 the one in force. A script without a size
        // has the default as its written one.
        options.writtenWidth = options.width;
        options.writtenHeight = options.height;
        readWords(given, options);
    }
    // The path is absolute by now. It was resolved against the working folder, even if it stood in
    // the script.
    if (options.data && !std::filesystem::is_directory(*options.data))
        throw Error("--data names no folder: " + options.data->string());
    if (!options.server.empty() && !options.start.empty())
        throw Error("--start is for the built-in server; give it to the one at " + options.server);
    if (options.offscreen && !options.rehearsal)
        throw Error("--offscreen shows nothing and would never end: add --rehearse FILE");
    return options;
}

}  // namespace brinvale
