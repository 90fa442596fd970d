/*
 * Gathers triangles for the parts of a model, and writes the parts as binary glTF. Shapes append
 * three corners a triangle, and the order of those corners agrees with the normals, because
 * whoever draws them tells front from back by that order. Colours stay enum values until the end,
 * when each becomes a place in the shared palette picture, so palette and texelOf must agree on
 * its layout. Placing a mesh changes the corners it holds at that moment, so it comes after the
 * shapes it should move.
 */
#include "content/tools/models/Mesh.h"

#include <algorithm>
#include <cstring>
#include <glm/ext/matrix_transform.hpp>
#include <glm/geometric.hpp>
#include <map>

#include "platform/Json.h"

namespace brinvale::tools {

namespace {

// Red, green and blue from the highest byte down, in the order of the Colour enum. A new colour
// needs its entry at the same position, since a missing last one would silently be black.
constexpr std::uint32_t HUES[COLOURS] = {
    0xB4773F, 0x7A4A28, 0xD09A5C, 0xDDB67C, 0xC79B62, 0x24476B, 0x4C6A92, 0xD9603B, 0xF2603C, 0xD9A441,
    0x3F7A5B, 0x1F9AA3, 0xF6E8CF, 0xFFFAF0, 0xFFF8E8, 0xEBDDC0, 0xD8A546, 0xB9B4A8, 0x55606B, 0x9C7B50,
    0x8E3B2A, 0xA9CBD6, 0x5B4636, 0xDDF3F7, 0x2E3442, 0xCF3A30, 0xC25A32, 0x96452C, 0xF3CF94, 0xFFD866,
};

// Columns of 8 in a width of 256 leave room for 32 colours; more would run over the end of a row.
constexpr int COLUMN = 8, SHADES = 64, WIDTH = 256;

/// The middle of a colour's column, so that neighbours never mix.
glm::vec2 texelOf(const Mesh::Corner& corner) {
    // Colour 5 lands at (5.5 * 8) / 256 = 0.172 across. Light from 0 to 1 runs from the middle of
    // the first row to the middle of the last, matching the rows that palette fills.
    return {(float(corner.colour) + 0.5f) * COLUMN / WIDTH, (0.5f + corner.light * (SHADES - 1)) / SHADES};
}

// Corners that lie on one line have no normal; they give zero, which callers test for before they
// use the triangle.
glm::vec3 normalOf(glm::vec3 a, glm::vec3 b, glm::vec3 c) {
    const glm::vec3 across = glm::cross(b - a, c - a);
    const float length = glm::length(across);
    return length > 0 ? across / length : glm::vec3(0);
}

/// The corners of a tube's two ends.
Mesh::Grid rims(glm::vec3 from, glm::vec3 to, float radius, float endRadius, int sides) {
    // The two points must differ, or there is no direction to normalize.
    const glm::vec3 way = glm::normalize(to - from);
    // Any axis not parallel to the tube will do for a start. Near the vertical z would give a
    // cross product close to zero, so y takes its place.
    const glm::vec3 side =
        glm::normalize(glm::cross(way, std::abs(way.z) < 0.9f ? glm::vec3(0, 0, 1) : glm::vec3(0, 1, 0)));
    const glm::vec3 other = glm::cross(way, side);
    Mesh::Grid ends(2);
    // Both rings use the same angles, so equal indices lie opposite each other and tube can join
    // them.
    for (int i = 0; i < sides; ++i) {
        const float angle = 6.2831853f * float(i) / float(sides);
        const glm::vec3 out = side * std::cos(angle) + other * std::sin(angle);
        ends[0].push_back(from + out * radius);
        ends[1].push_back(to + out * endRadius);
    }
    return ends;
}

template <class T>
void append(Bytes& bytes, const T& value) {
    // Copies the bytes as they lie in memory. glTF is little-endian, so this relies on a machine
    // that is too.
    const auto* start = reinterpret_cast<const std::uint8_t*>(&value);
    bytes.insert(bytes.end(), start, start + sizeof value);
}

}  // namespace

// Light isn't clamped: 0 gives the hue times SHADOW, 1 the hue itself, and more than 1 goes beyond
// it, perhaps past 255. A red of 200 becomes 84 at light 0.
glm::vec3 shadeOf(Colour colour, float light) {
    constexpr glm::vec3 SHADOW{0.42f, 0.46f, 0.60f};  // shadows by the sea are blue
    const glm::vec3 hue(HUES[colour] >> 16, HUES[colour] >> 8 & 255, HUES[colour] & 255);
    return hue * (SHADOW + (1.f - SHADOW) * light);
}

Pixels palette() {
    // Filling with 255 makes the picture opaque; the loops write just the three colour channels,
    // and the columns past the last colour stay white.
    Pixels pixels{WIDTH, SHADES, Bytes(WIDTH * SHADES * 4, 255)};
    for (int y = 0; y < SHADES; ++y)
        for (int x = 0; x < COLOURS * COLUMN; ++x) {
            const glm::vec3 shade = shadeOf(Colour(x / COLUMN), float(y) / (SHADES - 1));
            for (int channel = 0; channel < 3; ++channel)
                pixels.rgba[std::size_t((y * WIDTH + x) * 4 + channel)] = std::uint8_t(shade[channel] + 0.5f);
        }
    return pixels;
}

// Cuts the face into a fan around its first point, so the outline must be convex. Fewer than three
// points add nothing.
void Mesh::face(const std::vector<glm::vec3>& points, Colour colour, glm::vec3 inside) {
    glm::vec3 middle(0);
    for (const auto& point : points) middle += point / float(points.size());
    for (std::size_t i = 2; i < points.size(); ++i) {
        glm::vec3 normal = normalOf(points[0], points[i - 1], points[i]);
        if (normal == glm::vec3(0)) continue;
        // Turning swaps the last two corners along with the normal, which keeps their order in
        // step with it. When the test gives exactly 0, the order of the points decides.
        const bool isTurned = glm::dot(normal, middle - inside) < 0;
        if (isTurned) normal = -normal;
        corners.push_back({points[0], normal, colour});
        corners.push_back({points[isTurned ? i : i - 1], normal, colour});
        corners.push_back({points[isTurned ? i - 1 : i], normal, colour});
    }
}

// Needs at least one row, and all rows as long as the first. The colour is asked once for each
// cell between four points, not for each point.
void Mesh::surface(const Grid& points, const std::function<Colour(int, int)>& colour, glm::vec3 inside) {
    const int rows = int(points.size()), columns = int(points[0].size());
    const auto at = [&](int row, int column) {
        // Clamping lets the normals at the border use the border point itself in place of a
        // missing neighbour.
        return points[std::size_t(std::clamp(row, 0, rows - 1))][std::size_t(std::clamp(column, 0, columns - 1))];
    };
    const auto normal = [&](int row, int column) {
        const glm::vec3 across =
            glm::cross(at(row + 1, column) - at(row - 1, column), at(row, column + 1) - at(row, column - 1));
        // Zero where neighbouring points coincide, as at a tip; the triangle's own flat normal
        // steps in later.
        return glm::length(across) > 0 ? glm::normalize(across) : glm::vec3(0);
    };
    glm::vec3 middle(0), facing(0);
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) middle += at(row, column) / float(rows * columns);
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) facing += normal(row, column);
    // Decided once for the whole surface from the sum of its normals, so that a strongly bent one
    // can't have cells facing opposite ways.
    const bool isTurned = glm::dot(facing, middle - inside) < 0;

    for (int row = 0; row + 1 < rows; ++row)
        for (int column = 0; column + 1 < columns; ++column) {
            const Colour own = colour(row, column);
            const auto add = [&](std::initializer_list<std::pair<int, int>> places) {
                std::vector<Corner> triangle;
                for (const auto& [down, right] : places) {
                    // Normals come from the grid and not from the cell, so cells share them and
                    // the surface looks smooth, while each cell keeps a colour of its own.
                    const glm::vec3 up = normal(row + down, column + right);
                    triangle.push_back({at(row + down, column + right), isTurned ? -up : up, own});
                }
                const glm::vec3 flat = normalOf(triangle[0].position, triangle[1].position, triangle[2].position);
                // A cell with two corners in one place yields a triangle without area, which is
                // dropped.
                if (flat == glm::vec3(0)) return;
                for (Corner& corner : triangle)
                    if (corner.normal == glm::vec3(0)) corner.normal = isTurned ? -flat : flat;
                if (isTurned) std::swap(triangle[1], triangle[2]);
                corners.insert(corners.end(), triangle.begin(), triangle.end());
            };
            add({{0, 0}, {1, 0}, {1, 1}});
            add({{0, 0}, {1, 1}, {0, 1}});
        }
}

// The inside point matters little here, as every triangle gets a twin that looks the other way.
void Mesh::cloth(const Grid& points, const std::function<Colour(int, int)>& colour) {
    // The range is fixed before the twins are appended, or the loop would go on to copy the
    // copies.
    const std::size_t start = corners.size();
    surface(points, colour, glm::vec3(1e4f, 1.1e4f, 1.2e4f));
    const std::size_t end = corners.size();
    for (std::size_t i = start; i < end; i += 3)
        for (const int corner : {0, 2, 1}) {
            // A copy and not a reference, because push_back may move the corners elsewhere.
            Corner back = corners[i + std::size_t(corner)];
            back.normal = -back.normal;
            corners.push_back(back);
        }
}

// The middle serves as the inside, so all six faces look outwards whatever order their corners
// have. The top colour goes to the face at high.z.
void Mesh::box(glm::vec3 low, glm::vec3 high, Colour sides, Colour top) {
    const glm::vec3 inside = (low + high) / 2.f;
    const auto corner = [&](int x, int y, int z) {
        return glm::vec3(x ? high.x : low.x, y ? high.y : low.y, z ? high.z : low.z);
    };
    for (const int side : {0, 1}) {
        face({corner(side, 0, 0), corner(side, 1, 0), corner(side, 1, 1), corner(side, 0, 1)}, sides, inside);
        face({corner(0, side, 0), corner(1, side, 0), corner(1, side, 1), corner(0, side, 1)}, sides, inside);
        face({corner(0, 0, side), corner(1, 0, side), corner(1, 1, side), corner(0, 1, side)}, side ? top : sides,
             inside);
    }
}

void Mesh::tube(glm::vec3 from, glm::vec3 to, float radius, float endRadius, Colour colour, int sides) {
    const Grid ends = rims(from, to, radius, endRadius, sides);
    const glm::vec3 way = glm::normalize(to - from);
    // `next` wraps to 0 at the last corner, which closes the ring.
    for (std::size_t i = 0, next = 1; i < ends[0].size(); ++i, next = (i + 1) % ends[0].size()) {
        const std::size_t begin = corners.size();
        face({ends[0][i], ends[0][next], ends[1][next], ends[1][i]}, colour, (from + to) / 2.f);
        // Round, not edged.
        for (std::size_t j = begin; j < corners.size(); ++j) {
            const glm::vec3 out = corners[j].position - from;
            // Takes the part along the tube out of the offset, leaving the direction away from the
            // axis. The tiny share of `way` keeps the vector from being zero at a pointed end,
            // where a corner lies on the axis.
            corners[j].normal = glm::normalize(out - way * glm::dot(out, way) + way * 1e-4f);
        }
    }
}

void Mesh::beam(glm::vec3 from, glm::vec3 to, float radius, float endRadius, Colour colour, int sides) {
    tube(from, to, radius, endRadius, colour, sides);
    // The same arguments give the same rims, so the caps fit the tube exactly. An end of radius 0
    // has no area, and face adds nothing for it.
    for (const auto& end : rims(from, to, radius, endRadius, sides)) face(end, colour, (from + to) / 2.f);
}

// `sides` should be even, since the rings reach the lower pole after half of it: 8 sides make 4
// bands of 45 degrees each, 48 triangles in all. No radius may be 0, as the normals divide by
// them.
void Mesh::ball(glm::vec3 middle, glm::vec3 radii, Colour colour, int sides) {
    const auto out = [sides](int ring, int side) {
        const float down = 6.2831853f * float(ring) / float(sides), round = 6.2831853f * float(side) / float(sides);
        return glm::vec3(std::sin(down) * std::cos(round), std::sin(down) * std::sin(round), std::cos(down));
    };
    const auto add = [&](std::initializer_list<glm::vec3> ways) {
        // Dividing by the radii gives the true normal of a stretched ball; the direction from its
        // middle would be right just for an even one.
        for (const glm::vec3& way : ways)
            corners.push_back({middle + way * radii, glm::normalize(way / radii), colour});
    };
    for (int ring = 0; ring < sides / 2; ++ring)
        for (int side = 0; side < sides; ++side) {
            // At the two poles one edge of a cell shrinks to a point, so the first and last bands
            // get a single triangle a side.
            if (ring + 1 < sides / 2) add({out(ring, side), out(ring + 1, side), out(ring + 1, side + 1)});
            if (ring > 0) add({out(ring, side), out(ring + 1, side + 1), out(ring, side + 1)});
        }
}

// Resizes, then turns, then moves, so the move itself is neither scaled nor turned. With a move of
// (5, 0, 0), a turn of 90 and a size of 2, the point (1, 0, 0) goes to (5, 2, 0).
void Mesh::place(glm::vec3 move, float turn, float size) {
    const glm::mat4 rotation = glm::rotate(glm::mat4(1), glm::radians(turn), glm::vec3(0, 0, 1));
    for (Corner& corner : corners) {
        corner.position = glm::vec3(rotation * glm::vec4(corner.position * size, 1)) + move;
        corner.normal = rotation * glm::vec4(corner.normal, 0);
    }
}

Mesh Model::joined(std::initializer_list<std::string_view> without) const {
    Mesh whole("whole");
    for (const Mesh& mesh : meshes)
        if (std::ranges::none_of(without, [&](std::string_view start) { return mesh.name.starts_with(start); }))
            whole.add(mesh);
    return whole;
}

Bytes Model::toFile(const std::string& picture) const {
    Bytes data;
    Json views, accessors, gltfMeshes, nodes, roots;
    // Covers everything from `start` to the present end of the data, so it must be called right
    // after the values are appended. It returns the index by which the mesh refers to them.
    const auto addAccessor = [&](std::size_t start, Json::Members accessor) {
        views.push(Json::Members{{"buffer", 0}, {"byteOffset", start}, {"byteLength", data.size() - start}});
        accessor.emplace_back("bufferView", views.items().size() - 1);
        accessors.push(std::move(accessor));
        return accessors.items().size() - 1;
    };
    constexpr int FLOAT = 5126, WHOLE = 5125;

    for (const Mesh& mesh : meshes) {
        // Finding the least and most values below needs at least one corner.
        if (mesh.corners.empty()) continue;
        // Corners that are alike are written once.
        std::map<std::array<float, 8>, std::uint32_t> known;
        std::vector<std::array<float, 8>> distinct;
        std::vector<std::uint32_t> triangles;
        for (const Mesh::Corner& corner : mesh.corners) {
            const glm::vec3 &p = corner.position, &n = corner.normal;
            // With `repeat` the place on the ground picks the texel: at 50, the point (100, 25)
            // gives (2, 0.5). The picture then has to be one that tiles.
            const glm::vec2 texel = repeat > 0 ? glm::vec2(p) / repeat : texelOf(corner);
            // glTF has y up, so z becomes y and y becomes -z: (1, 2, 3) is written as (1, 3, -2).
            // This is a pure turn, so the order of the corners stays valid.
            const std::array<float, 8> values{p.x, p.z, -p.y, n.x, n.z, -n.y, texel.x, texel.y};
            // Corners merge when all eight numbers are equal. Those that differ in normal or texel
            // stay apart, which preserves hard edges and borders between colours.
            const auto [place, isNew] = known.try_emplace(values, std::uint32_t(distinct.size()));
            if (isNew) distinct.push_back(values);
            triangles.push_back(place->second);
        }

        const auto addFloats = [&](std::size_t first, std::size_t size, const char* type) {
            const std::size_t start = data.size();
            Json::List low, high;
            for (const auto& values : distinct)
                for (std::size_t i = first; i < first + size; ++i) append(data, values[i]);
            for (std::size_t i = first; i < first + size; ++i) {
                // minmax returns whole corners, of which just component i counts, so the bounds
                // are found for one component at a time. glTF demands them for positions.
                const auto [least, most] =
                    std::ranges::minmax(distinct, {}, [i](const auto& values) { return values[i]; });
                low.push_back(least[i]);
                high.push_back(most[i]);
            }
            return addAccessor(
                start,
                {{"componentType", FLOAT}, {"count", distinct.size()}, {"type", type}, {"min", low}, {"max", high}});
        };
        const auto positions = addFloats(0, 3, "VEC3"), normals = addFloats(3, 3, "VEC3"),
                   texels = addFloats(6, 2, "VEC2");
        const std::size_t start = data.size();
        for (const std::uint32_t corner : triangles) append(data, corner);
        const auto indices =
            addAccessor(start, {{"componentType", WHOLE}, {"count", triangles.size()}, {"type", "SCALAR"}});

        gltfMeshes.push(Json::Members{
            {"primitives",
             Json::List{Json::Members{
                 {"attributes", Json::Members{{"POSITION", positions}, {"NORMAL", normals}, {"TEXCOORD_0", texels}}},
                 {"indices", indices},
                 {"material", 0}}}}});
        roots.push(nodes.items().size());
        nodes.push(Json::Members{{"name", mesh.name}, {"mesh", gltfMeshes.items().size() - 1}});
    }

    // All meshes share this one material and its picture, which the file merely names; whoever
    // loads the model must find it under that name.
    const Json::Members material{
        {"pbrMetallicRoughness", Json::Members{{"baseColorTexture", Json::Members{{"index", 0}}}}}};
    std::string text = Json(Json::Members{{"asset", Json::Members{{"version", "2.0"}}},
                                          {"scene", 0},
                                          {"scenes", Json::List{Json::Members{{"nodes", roots}}}},
                                          {"nodes", nodes},
                                          {"meshes", gltfMeshes},
                                          {"materials", Json::List{material}},
                                          {"textures", Json::List{Json::Members{{"source", 0}}}},
                                          {"images", Json::List{Json::Members{{"uri", picture}}}},
                                          {"accessors", accessors},
                                          {"bufferViews", views},
                                          {"buffers", Json::List{Json::Members{{"byteLength", data.size()}}}}})
                           .write();
    // Chunks must be a multiple of four long, and JSON may be padded with spaces: 1001 bytes get
    // 3, and 1004 get none. The data needs no padding, being made of four-byte values.
    text.append((4 - text.size() % 4) % 4, ' ');

    Bytes file = toBytes("glTF");
    const auto number = [&](std::size_t value) { append(file, std::uint32_t(value)); };
    number(2);
    // The header's 12 bytes, and 8 before each chunk for its length and type. A text of 1004 and
    // data of 2000 give 3032.
    number(12 + 8 + text.size() + 8 + data.size());
    number(text.size());
    number(0x4E4F534A);
    file.insert(file.end(), text.begin(), text.end());
    number(data.size());
    number(0x004E4942);
    file.insert(file.end(), data.begin(), data.end());
    return file;
}

}  // namespace brinvale::tools
