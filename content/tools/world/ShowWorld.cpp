// Puts the packed world together as the game does, to be looked at: show-world CONTENT PACKED MEASURES FOLDER

#include <pugixml.hpp>
#include <set>
#include <sstream>

#include "../Files.h"
#include "../Tool.h"
#include "../XmlSource.h"
#include "../flat/Surface.h"
#include "packing/Themes.h"

namespace brinvale::tools {

namespace {

namespace fs = std::filesystem;

/// A town at level 8: picture, column and row. Those that aren't on the grid know their place.
const struct {
    const char* texture;
    // Column 0 marks a building off the grid, whose place is then looked up in the measures.
    double column, row;
} TOWN[] = {{"quarry_2", 11, 11},      {"house_2", 10, 15},    {"sawmill_1", 15, 11}, {"house_1", 12, 15},
            {"house_3", 15, 14},       {"refinery_1", 19, 11}, {"museum_1", 12, 19},  {"house_1", 15, 18},
            {"foundry_1", 24, 11},     {"storage_2", 11, 24},  {"house_3", 18, 18},   {"house_2", 20, 18},
            {"fish_market_2", 15, 24}, {"storage_1", 24, 15},  {"sawmill_2", 24, 19}, {"townhall_3", 20, 24},
            {"fish_market_1", 24, 22}, {"tavern_1", 24, 24},   {"boat_shed_2", 0, 0}, {"shipyard_2", 0, 0},
            {"lighthouse_1", 0, 0}};

// An empty list gives no values, and a comma at the end adds none: "a,b," gives two. Between two
// commas there is an empty value, so that the later ones keep their positions.
std::vector<std::string> split(const std::string& list) {
    std::vector<std::string> values;
    std::istringstream stream(list);
    for (std::string value; std::getline(stream, value, ',');) values.push_back(value);
    return values;
}

// Takes the x at the index and the y after it. A list that is too short throws, as does a value
// that doesn't begin with a number.
Point pointAt(const std::vector<std::string>& values, std::size_t index) {
    return {std::stod(values.at(index)), std::stod(values.at(index + 1))};
}

// A canvas on which pieces of the packed atlases are laid over one another, in the order of the
// calls. Each atlas is loaded when a piece of it is first drawn, and kept for the later ones.
class Easel {
public:
    // Only the right and bottom edges count for the size, so the area must begin at (0, 0).
    Easel(fs::path packed, const Area& size, Colour ground)
        : _packed(std::move(packed)), _surface(makeSurface(int(size.right), int(size.bottom))), _pen(penOn(_surface)) {
        cairo_set_source_rgb(_pen.get(), ground.r / 255, ground.g / 255, ground.b / 255);
        cairo_paint(_pen.get());
    }

    /// The anchor is a share of the piece's frame: (0, 0) is its upper left corner.
    void draw(const std::string& atlas, const std::string& name, Point at, Point anchor = {}, Point scale = {1, 1},
              double alpha = 1) {
        // The atlas may include a folder: "building/house_2" is loaded from
        // atlas/building/house_2.xml and house_2.pngq.
        auto [entry, isNew] = _atlases.try_emplace(atlas);
        auto& [picture, descriptor] = entry->second;
        if (isNew) {
            const fs::path path = _packed / "atlas" / atlas;
            descriptor = readXml(path.string() + ".xml");
            picture = {cairo_image_surface_create_from_png((path.string() + ".pngq").c_str()), cairo_surface_destroy};
        }
        const pugi::xml_node piece = descriptor.document_element().find_child_by_attribute("name", name.c_str());
        if (!piece) throw SourceError(atlas + " has no piece " + name);
        // Fields that a piece lacks get the other value, so a piece without a frame counts as its
        // own frame.
        const auto number = [&](const char* field, double otherwise = 0) {
            return piece.attribute(field).as_double(otherwise);
        };
        cairo_t* pen = _pen.get();
        cairo_save(pen);
        cairo_translate(pen, at.x, at.y);
        cairo_scale(pen, scale.x, scale.y);
        // Cairo applies these steps to the piece from the last to the first, so the anchor lands
        // on the given point at any scale, and a negative scale mirrors about it. With frameX -5,
        // frameWidth 50 and an anchor of .5, the piece begins at 5 - 25 = -20, inside a frame from
        // -25 to 25.
        cairo_translate(pen, -number("frameX") - anchor.x * number("frameWidth", number("width")),
                        -number("frameY") - anchor.y * number("frameHeight", number("height")));
        // Without the clip the piece's neighbours in the atlas would be painted too.
        cairo_rectangle(pen, 0, 0, number("width"), number("height"));
        cairo_clip(pen);
        cairo_set_source_surface(pen, picture.get(), -number("x"), -number("y"));
        cairo_paint_with_alpha(pen, alpha);
        cairo_restore(pen);
    }

    // The pieces are one flat list: name, x and y, and with five values also the scale both ways.
    // "tree,100,40,-1,1" is a mirrored tree at (100, 40). A last group that is cut short throws in
    // pointAt.
    void drawBatch(pugi::xml_node batch, std::size_t valuesEach) {
        const std::vector<std::string> values = split(batch.child_value("pieces"));
        for (std::size_t i = 0; i < values.size(); i += valuesEach)
            draw(batch.child_value("atlas"), values[i], pointAt(values, i + 1), {},
                 valuesEach == 5 ? pointAt(values, i + 3) : Point{1, 1});
    }

    void label(const std::string& text, Point middle) {
        cairo_text_extents_t size;
        cairo_select_font_face(_pen.get(), "Quicksand", CAIRO_FONT_SLANT_NORMAL, CAIRO_FONT_WEIGHT_BOLD);
        cairo_set_font_size(_pen.get(), 21);
        cairo_text_extents(_pen.get(), text.c_str(), &size);
        cairo_set_source_rgb(_pen.get(), .09, .2, .3);
        // The text is centred across, but the height given is that of its baseline.
        cairo_move_to(_pen.get(), middle.x - size.width / 2, middle.y);
        cairo_show_text(_pen.get(), text.c_str());
        // Showing text leaves a current point behind, which would otherwise become part of the
        // next path; saving and restoring the pen doesn't cover the path.
        cairo_new_path(_pen.get());
    }

    void save(const fs::path& file) const {
        if (cairo_surface_write_to_png(_surface.get(), file.c_str()) != CAIRO_STATUS_SUCCESS)
            throw SourceError(file.string() + ": can't be written");
    }

private:
    fs::path _packed;
    // Must stand before _pen, which is made from it.
    Surface _surface;
    Pen _pen;
    std::map<std::string, std::pair<Surface, pugi::xml_document>> _atlases;
};

// Reads the definitions and measures once; each picture is then painted on a new easel. The pieces
// come from the packed atlases, their places from the packed layouts, the definitions and the
// measures.
class Show {
public:
    Show(const fs::path& content, fs::path packed, const fs::path& measures)
        : _world(content), _packed(std::move(packed)), _measures(readXml(measures)) {}

    Easel buildings() const {
        constexpr double WIDTH = 3000, ROW = 440;
        Easel easel(_packed, {0, 0, WIDTH, 4 * ROW + 40}, 0xCFE3E0);
        std::set<std::string> shown;
        // The lower left corner of the next building. The picture has room for four rows, with
        // their feet at 400, 840, 1280 and 1720 and the names 30 below; a fifth would fall outside
        // its height of 1800.
        Point at{20, ROW - 40};
        const auto add = [&](const std::string& folder, const std::string& texture, Point tiles) {
            if (!shown.insert(texture).second) return;
            // Columns and rows both add to the width of a footprint seen aslant, so 2 by 3 tiles
            // take five times TILE, and 16 more as a gap.
            const double width = (tiles.x + tiles.y) * TILE + 16;
            if (at.x + width > WIDTH) at = {20, at.y + ROW};
            easel.draw(folder + texture, "main", at, {0, 1});
            easel.label(texture, at + Point{width / 2, 30});
            at.x += width;
        };
        for (const auto& building : _world.definitions.buildings)
            for (const auto& level : building.levels) add("building/", level.texture, building.tiles);
        for (const auto& building : _world.definitions.buildings)
            add("construction_sites/", building.site.texture, building.tiles);
        return easel;
    }

    /// With the first build areas bought; all of the first four are built on.
    Easel town(const std::string& suffix, int bought) const {
        // What the layout leaves bare keeps this glaring ground and is easy to spot.
        Easel easel(_packed, sizeOf(_world.town), 0xFF00FF);
        const pugi::xml_document layout = readXml(_packed / "xml" / ("cityRender" + suffix + ".xml"));
        for (const auto& batch : layout.select_nodes("//batch")) easel.drawBatch(batch.node(), 5);
        std::multimap<int, std::vector<std::string>> areas;
        for (const auto& item : layout.select_nodes("//buildarea/item")) {
            const std::vector<std::string> values = split(item.node().child_value());
            // The first value is the area's number and also the name of its piece; the sixth is
            // its place in the painting order. With two bought, areas 1 and 2 are left out and 3
            // is painted.
            if (std::stoi(values[0]) > bought) areas.emplace(std::stoi(values[5]), values);
        }
        // The multimap hands out the lowest order first, so areas with a higher one cover them.
        for (const auto& [order, values] : areas) easel.draw("buildarea1" + suffix, values[0], pointAt(values, 1));
        for (const auto& [texture, column, row] : TOWN) {
            // With fewer than four areas bought, a building on the grid needs both column and row
            // from 17 on: (18, 18) stays, (15, 18) goes. Those off the grid always stay.
            if (bought < 4 && column > 0 && (column < 17 || row < 17)) continue;
            // A texture that the measures don't know gives an empty node, whose attributes all
            // read as 0.
            const pugi::xml_node look = _measures.document_element().find_child_by_attribute("texture", texture);
            const auto pair = [&](const char* x, const char* y) {
                return Point{look.attribute(x).as_double(), look.attribute(y).as_double()};
            };
            // The pivot is the point of the picture that has to lie on the position, so the upper
            // left corner goes that much further left and up.
            const Point position = column > 0 ? _world.definitions.corner(column, row) : pair("iso_x", "iso_y");
            easel.draw(std::string("building/") + texture, "main", position - pair("pivot_x", "pivot_y"));
        }
        return easel;
    }

    /// With the fog that is left when the first so many outposts are manned.
    Easel chart(const std::string& suffix, int manned) const {
        constexpr Point MIDDLE{.5, .5};
        const std::string atlas = "mapGround1" + suffix;
        const std::vector<Definitions::Place>& places = _world.definitions.places;
        Easel easel(_packed, sizeOf(_world.chart), PLAIN_SEA);
        // The node points into the document, a temporary that lives until drawBatch has returned.
        easel.drawBatch(readXml(_packed / "xml" / ("mapRender" + suffix + ".xml")).select_node("//batch").node(), 3);
        for (const auto& place : places)
            if (place.isOnChart) easel.draw(atlas, place.texture, place.middle, MIDDLE, {.9, .9});
        const Archipelago sea(_world);
        // Dots on an island or less than 60 from its edge are left out: with a radius of 100, one
        // at 159 from the middle goes and one at 160 stays.
        for (const Point& dot : sea.routes)
            if (std::ranges::none_of(sea.islands, [&](const Island& i) { return apart(dot, i.middle) < i.r + 60; }))
                easel.draw(atlas, "path_dot", dot, MIDDLE);
        // Commas on both sides of each entry keep "1_2" from being found within "11_2".
        std::string lifted = ",";
        // The count goes down for outposts alone, as the kind is tested first; they are manned in
        // the order of the definitions.
        for (const auto& place : places)
            if (place.kind == "outpost" && manned-- > 0) lifted += place.liftedFog + ",";
        Picture chances("fog");
        // Clouds stand in a chequered pattern: even rows use even columns, odd rows odd ones. Two
        // rows share a number in the fog's names, but the column tells them apart. Row 5, column 3
        // is "3_2", with its middle at (640, 384).
        for (int row = 0; row < 23; ++row)
            for (int column = row % 2; column < 14; column += 2)
                if (lifted.find("," + std::to_string(column) + "_" + std::to_string(row / 2) + ",") == lifted.npos)
                    easel.draw("mapFog1", "cloud", {256. * column - 128, 128. * row - 256}, MIDDLE,
                               {chances.pick<double>({-1, 1}), 1}, .8);
        return easel;
    }

private:
    const World _world;
    const fs::path _packed;
    const pugi::xml_document _measures;
};

}  // namespace

}  // namespace brinvale::tools

int main(int count, char** arguments) {
    using namespace brinvale::tools;
    return runTool(count == 5, "show-world CONTENT PACKED MEASURES FOLDER", [&] {
        const Show show(arguments[1], arguments[2], arguments[3]);
        const fs::path folder = arguments[4];
        fs::create_directories(folder);
        show.buildings().save(folder / "buildings.png");
        show.town("Default", 1).save(folder / "town-young.png");
        for (const int manned : {1, 2, 3})
            show.chart("Default", manned).save(folder / ("chart-fogged-" + std::to_string(manned) + ".png"));
        for (const Theme& theme : THEMES) {
            const std::string suffix(theme.suffix);
            show.town(suffix, 4).save(folder / ("town-" + suffix + ".png"));
            // So high a count lifts the fog of up to a thousand outposts.
            show.chart(suffix, 1000).save(folder / ("chart-" + suffix + ".png"));
        }
    });
}
