// Joins the features' texts to the files that the game reads: pack-texts SOURCES SERVED-FOLDER EMBEDDED.zip

#include "../Files.h"
#include "../Tool.h"
#include "TextShelf.h"

namespace brinvale::tools {

namespace {

void packTexts(const TextShelf& shelf, const std::filesystem::path& served, const std::filesystem::path& embedded) {
    using Book = TextShelf::Book;
    ArchiveWriter archive;
    for (const std::string& language : shelf.languages()) {
        writeFile(served / language / "localization2.csv", asLines(shelf.book(Book::MAIN, language)));
        writeFile(served / language / "museum.csv", asLines(shelf.book(Book::MUSEUM, language)));
        archive.add(language + "/localization.csv", asLines(shelf.book(Book::EMBEDDED, language)));
    }
    archive.write(embedded);
}

}  // namespace

}  // namespace brinvale::tools

int main(int count, char** arguments) {
    using namespace brinvale::tools;
    return runTool(count == 4, "pack-texts SOURCES SERVED-FOLDER EMBEDDED.zip",
                   [&] { packTexts(TextShelf(arguments[1]), arguments[2], arguments[3]); });
}
