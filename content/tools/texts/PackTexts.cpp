// Joins the features' texts to the files that the game reads: pack-texts SOURCES SERVED-FOLDER EMBEDDED.zip

#include <iostream>

#include "../Files.h"
#include "TextShelf.h"

namespace brinvale::tools {

namespace {

void packTexts(const TextShelf& shelf, const std::filesystem::path& served, const std::filesystem::path& embedded) {
    using Book = TextShelf::Book;
    ArchiveWriter archive;
    for (const std::string language : LANGUAGES) {
        writeFile(served / language / "localization2.csv", asLines(shelf.book(Book::MAIN, language)));
        writeFile(served / language / "museum.csv", asLines(shelf.book(Book::MUSEUM, language)));
        archive.add(language + "/localization.csv", asLines(shelf.book(Book::EMBEDDED, language)));
    }
    archive.write(embedded);
}

}  // namespace

}  // namespace brinvale::tools

int main(int count, char** arguments) {
    if (count != 4) {
        std::cerr << "pack-texts SOURCES SERVED-FOLDER EMBEDDED.zip\n";
        return 2;
    }
    try {
        brinvale::tools::packTexts(brinvale::tools::TextShelf(arguments[1]), arguments[2], arguments[3]);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
