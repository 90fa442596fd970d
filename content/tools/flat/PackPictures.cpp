// Draws the pictures that windows load one by one: pack-pictures CONTENT TARGET-FOLDER CACHE

#include <pugixml.hpp>

#include "../Files.h"
#include "../Tool.h"
#include "Drawing.h"

namespace brinvale::tools {

namespace fs = std::filesystem;

namespace {

/// A field of the definitions that names a picture, and where that picture's source must be.
constexpr struct {
    // The definitions' file without ".xml", which is added when it is read.
    const char* file;
    const char* field;
    const char* folder;
    // Stands between the name and ".svg". The second row for treasures uses it to demand a
    // "_closed" picture besides the plain one.
    const char* suffix = "";
} NAMED_PICTURES[] = {
    {"material", "texture", "ui/pictures"},
    {"captain", "texture", "pictures/texture/captain/mobile"},
    {"contractor", "picture", "pictures/texture/contractor"},
    {"treasure", "ui_texture", "pictures/texture/ui/mobile"},
    {"treasure", "ui_texture", "pictures/texture/ui/mobile", "_closed"},
    {"global_contractor", "chest", "pictures/texture/ui/mobile"},
    {"items_offer", "chest", "pictures/texture/ui/mobile"},
    {"quest_line", "chest", "pictures/texture/ui/mobile"},
    {"lost_treasure", "thumbnail", "pictures/texture/ui/mobile"},
    {"personal_guide", "guide_texture", "pictures/texture/ui/mobile"},
    {"product", "picture", "pictures/texture/product"},
    {"pack", "picture", "pictures/texture/product"},
    {"gift", "picture", "pictures/texture/product"},
    {"dealer", "dealer_texture", "pictures/texture/ui/mobile"},
};

// Collects all faults instead of stopping at the first, so that one run shows everything that is
// missing.
std::vector<std::string> missingPictures(const fs::path& content) {
    std::vector<std::string> faults;
    for (const auto& [file, field, folder, suffix] : NAMED_PICTURES) {
        const fs::path source = content / "definitions" / (std::string(file) + ".xml");
        pugi::xml_document definitions;
        // After a failed load there are no items to visit, so such a file adds no faults here.
        definitions.load_file(source.c_str());  // what is wrong with the file itself is told by its own packer
        for (const pugi::xml_node item : definitions.document_element().children("item")) {
            // The path finds the attribute on the item itself and on elements at any depth below
            // it.
            for (const auto& found : item.select_nodes((std::string(".//@") + field).c_str())) {
                const std::string name = found.attribute().value();
                const fs::path picture = fs::path(folder) / (name + suffix + ".svg");
                // An empty name means no picture and is no fault. For a treasure named "gold" the
                // second row looks for pictures/texture/ui/mobile/gold_closed.svg.
                if (!name.empty() && !fs::exists(content / picture))
                    faults.push_back(source.string() + ": item " + item.attribute("def_id").value() + ": " + field +
                                     " names " + name + ", but there is no content/" + picture.string());
            }
        }
    }
    return faults;
}

void packPictures(const fs::path& content, const fs::path& target, Cache cache) {
    const Palette palette(content / "ui/palette.css");
    const fs::path sources = content / "pictures";
    for (const fs::path& file : filesBelow(sources, ".svg")) {
        const std::string name = nameBelow(sources, file);
        // Drawings in this folder get no packed file of their own.
        if (name.starts_with("parts/")) continue;
        const fs::path packed = target / (name + ".pngq");
        const std::string png = Drawing(file, palette).png(cache);
        // A file whose content is unchanged isn't written again, so it keeps its modification
        // time.
        if (!fs::exists(packed) || readFile(packed) != png) writeFile(packed, png);
    }
    cache.tidy();
    // This comes last, so the pictures are already written when missing ones are reported.
    throwIfAny(missingPictures(content));
}

}  // namespace

}  // namespace brinvale::tools

// The count includes the program's own name, so 4 stands for three arguments.
int main(int count, char** arguments) {
    using namespace brinvale::tools;
    return runTool(count == 4, "pack-pictures CONTENT TARGET-FOLDER CACHE",
                   [&] { packPictures(arguments[1], arguments[2], Cache(arguments[3])); });
}
