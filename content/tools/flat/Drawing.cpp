/*
 * Turns an SVG file into one self-contained text and draws that as PNG. On construction, Speller
 * walks down the elements and puts in the colours, the other files that are used and the painted
 * posters, while a Scope carries what holds at each place. Only png draws, and only if the cache
 * has nothing for the text. As the text contains all that was put in, a change in a used file, a
 * poster or a used colour leads to a new picture.
 */
#include "Drawing.h"

#include <librsvg/rsvg.h>

#include <cmath>
#include <cstdio>
#include <pugixml.hpp>
#include <sstream>

#include "../Files.h"
#include "../XmlSource.h"
#include "Surface.h"

namespace brinvale::tools {

namespace fs = std::filesystem;

namespace {

/// What holds for an element because of where it stands.
struct Scope {
    // Names the culprit in messages, and is where relative paths of used files start.
    fs::path file;
    // A copy for each scope, so that what an element declares doesn't reach its siblings.
    Palette::Colors colors;
    std::string idPrefix;  ///< keeps the ids of used files apart
    int depth = 0;

    [[noreturn]] void fail(const std::string& reason) const { throw SourceError(file.string() + ": " + reason); }

    unsigned rgbOf(const std::string& color) const {
        if (color == "white" || color == "black") return color == "white" ? 0xFFFFFF : 0;
        if (color.size() != 7 || color[0] != '#') fail("only white, black and #rrggbb can be mixed, not " + color);
        return static_cast<unsigned>(std::strtoul(color.c_str() + 1, nullptr, 16));
    }

    /// Of "in srgb, A, B 25%".
    std::string mixed(const std::string& arguments) const {
        char first[16], second[16], color[16];
        double percent = 0;
        // The widths leave room for the closing zero in the arrays of 16.
        if (std::sscanf(arguments.c_str(), "in srgb, %15[^,], %15s %lf", first, second, &percent) != 3)
            fail("colours are mixed as color-mix(in srgb, A, B 25%)");
        // The percentage is the share of the second colour: black with 25% white gives 63.75,
        // rounded to 64, in each channel, thus #404040.
        const auto channel = [&, from = rgbOf(first), to = rgbOf(second)](int shift) {
            return static_cast<unsigned char>(
                std::lround(std::lerp(double(from >> shift & 255), double(to >> shift & 255), percent / 100)));
        };
        std::snprintf(color, sizeof color, "#%02X%02X%02X", channel(16), channel(8), channel(0));
        return color;
    }

    std::string resolved(std::string value) const {
        // From the last to the first, so that the inner ones come before those around them.
        const auto replaceCalls = [&](std::string_view opening, const auto& result) {
            for (std::size_t at; (at = value.rfind(opening)) != std::string::npos;) {
                const std::size_t begin = at + opening.size(), end = value.find(')', begin);
                if (end == std::string::npos) fail("a bracket isn't closed in " + value);
                value.replace(at, end + 1 - at, result(value.substr(begin, end - begin)));
            }
        };
        // Variables come first, because mixing needs plain colours and the bracket of an inner
        // var() would end the color-mix() too early. With --a as #000000, "color-mix(in srgb,
        // var(--a), white 50%)" becomes "color-mix(in srgb, #000000, white 50%)" and then
        // "#808080".
        replaceCalls("var(--", [&](const std::string& name) {
            if (!colors.contains(name)) fail("there is no colour --" + name);
            return colors.at(name);
        });
        replaceCalls("color-mix(", [&](const std::string& arguments) { return mixed(arguments); });
        return value;
    }

    /// Learns the colours that a style names; answers what else it says.
    std::string declare(const std::string& style) {
        std::string rest;
        std::istringstream declarations(style);
        for (std::string one; std::getline(declarations >> std::ws, one, ';');) {
            // A value is resolved at once, so it can use only colours known before it. "--edge:
            // #112233; fill: var(--edge)" stores "edge" and leaves "fill: var(--edge);", which is
            // resolved later with the other attributes. The space after the colon is needed for a
            // declaration to be recognised.
            if (const std::size_t colon = one.find(": "); one.starts_with("--") && colon != std::string::npos)
                colors[one.substr(2, colon - 2)] = resolved(one.substr(colon + 2));
            else
                rest += one + ";";
        }
        return rest;
    }
};

class Speller {
public:
    static constexpr std::string_view POSTER = "poster:";

    void spellOut(pugi::xml_node element, const Scope& outer) {
        if (pugi::xml_attribute style = element.attribute("style")) {
            Scope scope = outer;
            // The declarations must be learned before the attributes are resolved, as the element
            // itself may use them.
            style.set_value(scope.declare(style.value()).c_str());
            return spellOutIn(element, scope);
        }
        spellOutIn(element, outer);
    }

private:
    void spellOutIn(pugi::xml_node element, const Scope& scope) {
        for (pugi::xml_attribute attribute : element.attributes()) {
            const std::string_view name = attribute.name();
            std::string value = scope.resolved(attribute.value());
            if (name == "id") value.insert(0, scope.idPrefix);
            // References get the same prefix as the ids, or they would point nowhere: with
            // "use3-", the id "glow" and "url(#glow)" become "use3-glow" and "url(#use3-glow)".
            if ((name == "href" && value.starts_with('#')) || value.starts_with("url(#"))
                value.insert(value.find('#') + 1, scope.idPrefix);
            attribute.set_value(value.c_str());
        }
        const std::string href = element.attribute("href").value();
        // A use within the same file stays as it is. For another file, take walks through the copy
        // itself with the scope of that file, so the loop over the children below must not run.
        if (std::string_view(element.name()) == "use" && !href.starts_with('#')) return take(element, href, scope);
        if (href.starts_with(POSTER)) element.attribute("href").set_value(posterAsData(href, scope).c_str());
        for (pugi::xml_node child : element.children()) spellOut(child, scope);
    }

    /// "poster:NAME" is a picture that the build has painted, in the folder that $POSTERS names.
    static std::string posterAsData(const std::string& href, const Scope& scope) {
        const char* folder = std::getenv("POSTERS");
        const fs::path file = fs::path(folder ? folder : "") / (href.substr(POSTER.size()) + ".png");
        if (!fs::is_regular_file(file)) scope.fail("there is no " + href);
        const std::string png = readFile(file);
        const std::unique_ptr<gchar, decltype(&g_free)> text(
            g_base64_encode(reinterpret_cast<const guchar*>(png.data()), png.size()), g_free);
        return std::string("data:image/png;base64,") + text.get();
    }

    /// Turns a `use` of "file.svg" or "file.svg#id" into a group that holds what it names.
    void take(pugi::xml_node use, const std::string& href, const Scope& outer) {
        constexpr int DEEPEST = 16;
        // Files that use each other in a circle would never end. Seventeen uses within each other
        // are allowed; the next one fails.
        if (outer.depth > DEEPEST) outer.fail("it uses itself");
        const std::size_t mark = href.find('#');
        // The used file starts with the colours that hold at the use, so a style on the use can
        // recolour it unless the file declares the same name again. The counter gives each use its
        // own prefix, even when one file is used twice.
        const Scope scope{(outer.file.parent_path() / href.substr(0, mark)).lexically_normal(), outer.colors,
                          "use" + std::to_string(++_uses) + "-", outer.depth + 1};
        if (!fs::is_regular_file(scope.file)) outer.fail("there is no " + href);
        const pugi::xml_document document = readXml(scope.file);
        const auto isNamed = [&](pugi::xml_node node) { return href.substr(mark + 1) == node.attribute("id").value(); };
        const pugi::xml_node used =
            mark == std::string::npos ? document.document_element() : document.find_node(isNamed);
        if (!used) outer.fail("there is no " + href);

        // The element stays as a group around the copy, so its transform and other remaining
        // attributes still apply.
        use.set_name("g");
        use.remove_attribute("href");
        pugi::xml_node copy = use.append_copy(used);
        // A group has no place or size, so these move to the root of the used file and replace its
        // own. A single element out of a file can't take them in this way.
        for (const char* side : {"x", "y", "width", "height"}) {
            if (!use.attribute(side)) continue;
            if (mark != std::string::npos) outer.fail("a part of a file is placed by transform: " + href);
            copy.remove_attribute(side);
            copy.append_copy(use.attribute(side));
            use.remove_attribute(side);
        }
        spellOut(copy, scope);
    }

    int _uses = 0;
};

Surface render(const std::string& text, const fs::path& file) {
    GError* error = nullptr;
    const auto check = [&](bool done) {
        // Some failures come without an error from the library, hence the words of our own.
        if (!done) throw SourceError(file.string() + ": " + (error ? error->message : "can't be drawn"));
    };
    const auto* bytes = reinterpret_cast<const guint8*>(text.data());
    const std::unique_ptr<RsvgHandle, decltype(&g_object_unref)> svg(
        rsvg_handle_new_from_data(bytes, text.size(), &error), g_object_unref);
    check(svg != nullptr);

    double width = 0, height = 0;
    check(rsvg_handle_get_intrinsic_size_in_pixels(svg.get(), &width, &height));
    // Rounded up so that a broken last pixel isn't cut off: 100.2 gives 101. The drawing keeps its
    // exact size below and isn't stretched.
    const Surface surface = makeSurface(static_cast<int>(std::ceil(width)), static_cast<int>(std::ceil(height)));
    const RsvgRectangle place{0, 0, width, height};
    check(rsvg_handle_render_document(svg.get(), penOn(surface).get(), &place, &error));
    return surface;
}

}  // namespace

Drawing::Drawing(fs::path file, const Palette& palette) : _file(std::move(file)) {
    const pugi::xml_document document = readXml(_file);
    // The file itself starts with the palette and without a prefix, so its own ids stay as
    // written.
    Speller().spellOut(document.document_element(), {_file, palette.colors()});
    // 0 when the root has no width; a fraction is dropped.
    _width = document.document_element().attribute("width").as_int();
    std::ostringstream text;
    document.save(text, "", pugi::format_raw);
    _svg = text.str();
}

std::string Drawing::png(Cache& cache) const {
    return cache.keep(_svg, [&] { return toPng(render(_svg, _file)); });
}

}  // namespace brinvale::tools
