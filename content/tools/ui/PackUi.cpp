// Packs a UI package: pack-ui SOURCES TEXTS TARGET.zip CACHE [KIT]
// With a KIT it is the package of the screens before a session: it knows only the embedded texts, and takes from the
// kit's sources what its own views name.

#include <optional>

#include "../Tool.h"
#include "../texts/TextShelf.h"
#include "CheckViews.h"
#include "Description.h"
#include "Gallery.h"

namespace brinvale::tools {

namespace fs = std::filesystem;

namespace {

/// A feature's folder only keeps order, and is no part of its views' names; those of the insignia, the kit and the
/// guide are.
std::string nameOfView(const fs::path& views, const fs::path& file) {
    // A file harbour/dock.txt below the views is named dock, while kit/button.txt stays
    // kit/button. Two features can't both have a dock.txt therefore; read refuses the second.
    const std::string name = nameBelow(views, file);
    for (const char* family : {"achievement/", "example/", "kit/", "scene/", "tutorial/"})
        if (name.starts_with(family)) return name;
    return file.stem().string();
}

// Gathers the descriptions of one or two folders, works out which pictures and views are needed,
// and builds the archive from these. All the gathering happens in the constructor; pack and
// inSources only look things up. A package must stay where it was made, since its gallery holds a
// reference to its own palette.
class Package {
public:
    Package(const fs::path& sources, const TextShelf& texts, const std::optional<fs::path>& kit)
        : _sources(sources), _palette(kit.value_or(sources) / "palette.css"), _gallery(_palette) {
        // The kit comes first, so that a view of the sources takes the place of a kit's view with
        // the same name. Of the kit's stock, nothing but the flags is wanted at this point.
        if (kit) {
            const Needs ofKit = read(*kit);
            for (const std::string& language : texts.languages()) wantFlag("loca_" + language, ofKit, *kit);
        }
        // All views and pictures that the sources have themselves are wanted, and with them what
        // they name, from the kit too. The kit must have been read by now, or want would pass over
        // its views.
        want(read(sources));
        _gallery.readFonts(sources / "fonts.txt");
    }

    const Gallery& gallery() const { return _gallery; }

    ArchiveWriter pack(Cache& cache) const {
        ArchiveWriter archive;
        archive.add("metadata/config.xml", readFile(_sources / "config.xml"));
        archive.add("metadata/propertyMap.json", propertyMap());
        _gallery.pack(_wanted.pictures, cache, archive);
        // Style sheets go in whole, whether or not a view names their styles; a view goes in when
        // it is wanted. The entry model/kit/button.txt is looked up as kit/button.
        for (const auto& [path, source] : _descriptions)
            if (path.starts_with("style/") || _wanted.views.contains(nameBelow("model", path)))
                archive.add(path, source.description.text());
        for (const auto& [folder, path, ending] :
             {std::tuple("skeletons", "animation/spine/", ".json"), std::tuple("animations", "animation/", ".xml")})
            for (const fs::path& file : filesBelow(_sources / folder, ending))
                archive.add(path + nameBelow(_sources / folder, file) + ending, _palette.fill(readFile(file)));
        for (const fs::path& file : filesBelow(_sources / "views", ".sample"))
            archive.add("sample/" + nameOfView(_sources / "views", file) + ".sample", _palette.fill(readFile(file)));
        return archive;
    }

    /// Tells a fault's places by the files and lines that people edit.
    std::string inSources(std::string fault) const {
        for (const auto& [path, source] : _descriptions) {
            const std::size_t at = fault.find(path + ":");
            // The path has to begin a word, so that a longer path with the same ending isn't cut
            // in two.
            if (at == std::string::npos || (at > 0 && fault[at - 1] != ' ')) continue;
            const char* const number = fault.c_str() + at + path.size() + 1;
            char* end = nullptr;
            // When no number follows the colon, strtol leaves end at number, and the line is left
            // out of the new text.
            const int line = source.description.sourceLine(static_cast<int>(std::strtol(number, &end, 10)));
            // With 12 in "model/dock.txt:12: text", end points at ": text". It points into the old
            // fault, so the whole new text must be put together before it is assigned.
            fault =
                fault.substr(0, at) + source.file.string() + ":" + (end == number ? "" : std::to_string(line)) + end;
        }
        return fault;
    }

private:
    struct Source {
        fs::path file;
        Description description;
    };

    /// Answers what the folder itself has.
    Needs read(const fs::path& folder) {
        const auto readPart = [&](const std::string& name) {
            return _palette.fill(readFile(folder / "parts" / (name + ".txt")));
        };
        const auto describe = [&](const std::string& path, const fs::path& file) -> const Description& {
            const std::string text = _palette.fill(readFile(file));
            try {
                const Source source{file, Description(text, readPart)};
                // A folder that is read later replaces the description of the same path. The
                // answered reference stays good, because a map doesn't move its entries.
                return _descriptions.insert_or_assign(path, source).first->second.description;
            } catch (const SourceError& error) {
                throw SourceError(file.string() + ": " + error.what());
            }
        };
        Needs own{.pictures = _gallery.read(folder / "pictures")};
        for (const fs::path& file : filesBelow(folder / "views", ".txt")) {
            const std::string name = nameOfView(folder / "views", file);
            // The set belongs to this one folder, so harbour/dock.txt and market/dock.txt clash
            // here, but a view that the kit has too doesn't.
            if (!own.views.insert(name).second)
                throw SourceError(file.string() + ": there is a view of the name " + name + " already");
            describe("model/" + name + ".txt", file);
        }
        for (const fs::path& file : filesBelow(folder / "styles", ".txt")) {
            const std::string path = "style/" + folder.filename().string() + "/" + nameBelow(folder / "styles", file);
            for (const auto& style : describe(path + ".txt", file).styles()) {
                const std::string place = file.string() + ":" + std::to_string(style.sourceLine);
                // Unlike views, styles must be unique over both folders, by id and condition
                // together. One id may stand there under several conditions, and each adds its own
                // needs to _styles.
                const auto [first, isFirst] = _placesOfStyles.try_emplace({style.id, style.condition}, place);
                if (!isFirst)
                    throw SourceError(place + ": the style " + style.id + " stands in " + first->second + " already");
                _styles.emplace(style.id, style.needs);
            }
        }
        return own;
    }

    /// No view names the flags: the lists of languages ask for them.
    void wantFlag(const std::string& flag, const Needs& ofKit, const fs::path& kit) {
        // This has to be checked here, since the packing leaves out wanted pictures that aren't
        // there without a word.
        if (!ofKit.pictures.contains(flag))
            throw SourceError((kit / "pictures" / flag).string() + ".svg: this language's flag is missing");
        _wanted.pictures.insert(flag);
    }

    /// What isn't there is passed over here; trying the views tells where it is named.
    void want(const Needs& needs) {
        _wanted.pictures.insert(needs.pictures.begin(), needs.pictures.end());
        for (const std::string& view : needs.views) {
            const auto source = _descriptions.find("model/" + view + ".txt");
            // Inserting before going deeper ends the recursion when two views name each other. If
            // dock names kit/button, dock goes in first, then kit/button, then whatever that one
            // names.
            if (_wanted.views.insert(view).second && source != _descriptions.end())
                want(source->second.description.needs());
        }
        // The needs that read answers hold no styles, so a style is reached through a description
        // that names it. Which condition will hold isn't known here, so the needs of all styles
        // with that id are followed.
        for (const std::string& style : needs.styles) {
            if (!_wanted.styles.insert(style).second) continue;
            for (auto [each, end] = _styles.equal_range(style); each != end; ++each) want(each->second);
        }
    }

    fs::path _sources;
    // Stands before _gallery, so that it is ready when the gallery gets its reference and outlives
    // it.
    Palette _palette;
    Gallery _gallery;
    std::map<std::string, Source> _descriptions;  ///< by their paths in the package
    std::multimap<std::string, Needs> _styles;    ///< a style may stand in the sheets of several languages
    std::map<std::pair<std::string, std::string>, std::string> _placesOfStyles;  ///< by id and condition
    Needs _wanted;
};

// The target is touched last: a fault in the letters or the views throws before that, and leaves
// an earlier package as it was.
void packUi(const fs::path& sources, const TextShelf& texts, const fs::path& target, const fs::path& cacheFolder,
            const std::optional<fs::path>& kit) {
    const Package package(sources, texts, kit);
    package.gallery().checkLetters(texts);
    Cache cache(cacheFolder);
    const fs::path unchecked = cacheFolder / "unchecked.zip";
    package.pack(cache).write(unchecked);
    cache.tidy();

    auto faults = checkViews(readFile(unchecked), kit ? texts.book(TextShelf::Book::EMBEDDED) : texts.english());
    for (std::string& fault : faults) fault = package.inSources(fault);
    throwIfAny(faults);
    fs::create_directories(target.parent_path());
    // Renaming can't cross file systems, so the cache folder and the target must lie on the same
    // one.
    fs::rename(unchecked, target);
}

}  // namespace

}  // namespace brinvale::tools

int main(int count, char** arguments) {
    using namespace brinvale::tools;
    // The count includes the program's own name, so 6 means that a KIT was given.
    return runTool(count == 5 || count == 6, "pack-ui SOURCES TEXTS TARGET.zip CACHE [KIT]", [&] {
        packUi(arguments[1], TextShelf(arguments[2]), arguments[3], arguments[4],
               count == 6 ? std::optional<fs::path>(arguments[5]) : std::nullopt);
    });
}
