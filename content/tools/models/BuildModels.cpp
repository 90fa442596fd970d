#include <cstdio>
#include <exception>
#include <pugixml.hpp>
#include <set>

#include "content/tools/Files.h"
#include "content/tools/Tool.h"
#include "content/tools/models/Portrait.h"
#include "content/tools/models/Ships.h"
#include "content/tools/models/Things.h"
#include "platform/Images.h"

using namespace brinvale;
using namespace brinvale::tools;

namespace fs = std::filesystem;

namespace {

/// The demo's folder, and what has been put into it.
class Yard {
public:
    explicit Yard(fs::path demo) : _demo(std::move(demo)) {}

    void add(const std::string& name, const Pixels& picture) { write(name + ".pngq", Images::toPng(picture)); }
    void add(const std::string& name, const Model& model, const char* picture = "colours.png") {
        write("model/" + name + ".g3d", model.toFile(picture));
        std::printf("%s: %zu triangles\n", name.c_str(), model.joined({}).corners.size() / 3);
    }
    bool has(const std::string& file) const { return _files.contains(file); }

private:
    void write(const std::string& file, const Bytes& bytes) {
        writeFile(_demo / file, asText(bytes));
        _files.insert(file);
    }

    fs::path _demo;
    std::set<std::string> _files;
};

/// Braced so that its sails are broad where the painter stands.
Mesh sitter(const ShipPlan& plan, bool isUnderWay) { return posedShip(plan, cityShip(plan, true, 34), isUnderWay); }

void buildVessels(Yard& yard) {
    for (const ShipPlan& plan : fleet()) {
        const Model ship = cityShip(plan);
        yard.add("cityShip/" + plan.name, ship);
        yard.add("mapShip/" + plan.name + "_MINI", mapShip(plan, ship));
        // Side by side in the shop, a small ship shall look smaller.
        const float fill = std::min(0.68f + plan.lines.length / 500, 1.f);
        yard.add("texture/ship/" + plan.name + "_SHOP", portraitOf(sitter(plan, true), fill));
        if (plan.name == "BRIG") yard.add("texture/ship/harbour_ship_SHOP", portraitOf(sitter(plan, false), fill));
    }
    const Model boat = cityShip(fishingBoat(), false);
    yard.add("boat/fishing_boat", boat);
    yard.add("texture/boat/fishing_boat", portraitOf(posedShip(fishingBoat(), boat, true), 0.85f));
}

/// Large pictures of the ships that the splash shows.
void paintPosters(const fs::path& folder) {
    for (const ShipPlan& plan : fleet())
        if (plan.name == "BRIG" || plan.name == "SLOOP")
            writeFile(folder / (plan.name + ".png"), asText(Images::toPng(portraitOf(sitter(plan, true), 1, 2))));
}

/// The game looks for each kind in a folder of its own, with the pictures beside the models.
void build(Yard& yard) {
    for (const std::string kind : {"", "cityShip/", "mapShip/", "boat/"})
        yard.add("model/" + kind + "colours", palette());
    yard.add("model/clear_R", clearWater());
    buildVessels(yard);
    yard.add("barrel", barrel());
    yard.add("crate", crate());
    yard.add("shipwreckCrate", shipwreckCrate());
    yard.add("itemsOfferCrate", itemsOfferCrate());
    yard.add("lostTreasure", lostTreasure());
    yard.add("fish", fishCrate());
    yard.add("waterModel", water(), "clear_R.png");
}

std::vector<std::string> missingVessels(const fs::path& definitions, const Yard& yard) {
    // A field that names a vessel, and what stands before and after that name in the path of its picture.
    constexpr struct {
        const char *file, *field, *before, *after;
    } NAMED[] = {
        {"ship.xml", "texture", "texture/ship/", "_SHOP.pngq"},
        {"boat.xml", "texture", "texture/boat/", ".pngq"},
        {"boat.xml", "model_name", "texture/boat/", ".pngq"},
    };
    std::vector<std::string> faults;
    for (const auto& [file, field, before, after] : NAMED) {
        const fs::path source = definitions / file;
        pugi::xml_document document;
        document.load_file(source.c_str());  // what is wrong with the file itself is told by its own packer
        for (const pugi::xml_node item : document.document_element().children("item"))
            for (const auto& found : item.select_nodes((std::string(".//@") + field).c_str()))
                if (const std::string name = found.attribute().value(); !yard.has(before + name + after))
                    faults.push_back(source.string() + ": item " + item.attribute("def_id").value() + ": " + field +
                                     " names " + name + ", but content/tools/models builds no such vessel");
    }
    return faults;
}

}  // namespace

int main(int count, char** arguments) {
    return runTool(count == 4, "build-models DEFINITIONS DEMO-FOLDER POSTER-FOLDER", [&] {
        Yard yard(arguments[2]);
        build(yard);
        paintPosters(arguments[3]);
        throwIfAny(missingVessels(arguments[1], yard));
    });
}
