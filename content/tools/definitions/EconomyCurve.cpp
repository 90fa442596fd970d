// Shows how fast the demo's economy is played: economy-curve DEMO-FOLDER

#include <cstdio>
#include <iostream>

#include "../Files.h"
#include "Playthrough.h"
#include "platform/Zip.h"

using namespace brinvale;

// Puts the packed definitions and the starting state through playThrough and prints each milestone
// that it answers as a row of a Markdown table.
int main(int count, char** arguments) {
    if (count != 2) {
        std::cerr << "economy-curve DEMO-FOLDER\n";
        return 2;
    }
    const std::filesystem::path demo = arguments[1];
    const std::string bytes = tools::readFile(demo / "definitions.zip");
    const ZipArchive archive(Bytes(bytes.begin(), bytes.end()), "definitions.zip");
    const auto definitions = make<DefinitionsDatabase>();
    definitions->readArchive(archive);
    // Three files are needed as plain XML besides the database, so they come from the same archive
    // and can't differ from the definitions read above.
    const auto read = [&](const char* name) {
        const Bytes file = archive.content(name);
        return XmlDocument::parse({reinterpret_cast<const char*>(file.data()), file.size()}, name);
    };
    const XmlDocument boats = read("boat.xml"), ships = read("ship.xml"), sites = read("upgradeable.xml");
    const XmlDocument newGame = XmlDocument::parse(tools::readFile(demo / "harbour/starts/newgame.xml"), "newgame.xml");

    std::puts(
        "| level | minutes | things bought | longest wait | coins a minute | next town hall, in coins |\n"
        "|---|---|---|---|---|---|");
    // The six values follow the order of the header's columns above, so a column has to change in
    // both places.
    for (const tools::Milestone& m : tools::playThrough(*definitions, boats, ships, sites, newGame, 300))
        std::printf("| %d | %.0f | %d | %.1f | %.0f | %.0f |\n", m.level, m.minutes, m.bought, m.longestWait,
                    m.coinsPerMinute, m.townHallPrice);
}
