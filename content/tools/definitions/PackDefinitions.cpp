// Checks the demo's definitions and packs them: pack-definitions SOURCES MEASURES TARGET-FOLDER

#include "../Files.h"
#include "../Tool.h"
#include "../texts/TextShelf.h"
#include "Faults.h"
#include "Sources.h"
#include "platform/Zip.h"

namespace brinvale::tools {

namespace fs = std::filesystem;

namespace {

// Only what english() gives is gathered, in the ordered map that faultsOf() takes.
OrderedMap<std::string, std::string> readTexts(const fs::path& folder) {
    OrderedMap<std::string, std::string> texts;
    for (const auto& [key, text] : TextShelf(folder).english()) texts.set(key, text);
    return texts;
}

/// A start that is `like` another has that one's elements wherever it has none of their name.
std::string spellOutStart(const fs::path& file) {
    // Elements are taken whole and not merged: a start with its own "ship" gets none of the
    // other's ships. If it has "like" and "ship", and the other has "ship" and "boat", the result
    // holds its own "ship" and the other's "boat". A "like" in the other start is not followed.
    const XmlDocument start = XmlDocument::parse(spellOut(file), file.string());
    std::string text;
    for (const XmlNode part : start.children())
        if (part.name() != "like") text += part.write();
    if (const std::string like(start.root().textOf("like")); !like.empty()) {
        const XmlDocument other = XmlDocument::parse(spellOut(file.parent_path() / (like + ".xml")), like);
        for (const XmlNode part : other.children()) {
            if (!start.child(part.name())) text += part.write();
        }
    }
    return "<start>" + text + "</start>";
}

void pack(const fs::path& sources, const std::string& measures, const fs::path& target) {
    ArchiveWriter archive;
    OrderedMap<std::string, XmlDocument> files;
    std::vector<fs::path> sourceFiles;
    // The harbour file is no part of the archive; it is written on its own at the end.
    for (const auto& entry : fs::directory_iterator(sources))
        if (entry.path().extension() == ".xml" && entry.path().stem() != "harbour") sourceFiles.push_back(entry.path());
    // A directory is listed in no particular order. Sorting keeps the order of the archive's
    // entries the same from run to run.
    std::ranges::sort(sourceFiles);
    for (const fs::path& file : sourceFiles) {
        const std::string text = spellOut(file, measures);
        files.set(file.stem().string(), XmlDocument::parse(text, file.filename().string()));
        archive.add(file.filename().string(), text);
    }
    const fs::path packed = target / "definitions.zip";
    archive.write(packed);

    // What the game will read is what is checked.
    const std::string bytes = readFile(packed);
    const auto definitions = make<DefinitionsDatabase>();
    definitions->readArchive(ZipArchive(Bytes(bytes.begin(), bytes.end()), "definitions.zip"));
    std::vector<std::string> faults = faultsOf(files, *definitions, readTexts(sources / "../texts"));

    for (const auto& entry : fs::directory_iterator(sources / "starts")) {
        const std::string name = entry.path().filename().string(), start = spellOutStart(entry.path());
        for (const std::string& fault : faultsOfNewGame(XmlDocument::parse(start, name), *definitions))
            faults.push_back(name + ": " + fault);
        writeFile(target / "harbour/starts" / name, start);
    }
    // The archive had to be written to be checked, so it is taken away again before the faults are
    // thrown. The starts are already written by then, while harbour.xml follows only when there
    // are no faults.
    if (!faults.empty()) fs::remove(packed);
    throwIfAny(faults);
    writeFile(target / "harbour/harbour.xml", spellOut(sources / "harbour.xml"));
}

}  // namespace

}  // namespace brinvale::tools

// The count includes the program's own name, hence 4 for three arguments. The second is a path
// whose content is passed on; the other two are passed as paths.
int main(int count, char** arguments) {
    using namespace brinvale::tools;
    return runTool(count == 4, "pack-definitions SOURCES MEASURES TARGET-FOLDER",
                   [&] { pack(arguments[1], readFile(arguments[2]), arguments[3]); });
}
