#include <cstdio>
#include <exception>
#include <filesystem>
#include <fstream>

#include "content/tools/models/Ships.h"
#include "content/tools/models/Things.h"
#include "platform/Images.h"

using namespace brinvale;
using namespace brinvale::tools;

namespace {

void write(const std::filesystem::path& file, const Bytes& bytes) {
    std::filesystem::create_directories(file.parent_path());
    std::ofstream out(file, std::ios::binary);
    out.write(reinterpret_cast<const char*>(bytes.data()), std::ptrdiff_t(bytes.size()));
    if (!out.flush()) throw std::runtime_error("can't write " + file.string());
}

/// The game looks for each kind in a folder of its own, with the pictures beside the models.
void build(const std::filesystem::path& folder) {
    const Bytes colours = Images::toPng(palette());
    for (const char* kind : {"", "cityShip", "mapShip", "boat"}) write(folder / kind / "colours.pngq", colours);
    write(folder / "glitter_R.pngq", Images::toPng(glitter()));

    const auto add = [&](const std::string& name, const Model& model, const char* picture = "colours.png") {
        write(folder / (name + ".g3d"), model.toFile(picture));
        std::size_t triangles = 0;
        for (const Mesh& mesh : model.meshes) triangles += mesh.corners.size() / 3;
        std::printf("%s: %zu triangles\n", name.c_str(), triangles);
    };
    for (const ShipPlan& plan : fleet()) {
        add("cityShip/" + plan.name, cityShip(plan));
        add("mapShip/" + plan.name + "_MINI", mapShip(plan));
    }
    add("boat/fishing_boat", fishingBoat());
    add("barrel", barrel());
    add("crate", crate());
    add("shipwreckCrate", shipwreckCrate());
    add("itemsOfferCrate", itemsOfferCrate());
    add("lostTreasure", lostTreasure());
    add("fish", fishCrate());
    add("waterModel", water(), "glitter_R.png");
}

}  // namespace

/// build-models FOLDER
int main(int count, char** arguments) {
    if (count != 2) return std::fputs("build-models FOLDER\n", stderr), 2;
    try {
        build(arguments[1]);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "build-models: %s\n", error.what());
        return 1;
    }
}
