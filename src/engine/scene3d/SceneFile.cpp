/*
 * Turns the bytes of a binary glTF file into a Scene3D. The bytes are first checked and parsed
 * into the library's model; a reader then walks the node tree from the root, multiplying matrices
 * on the way down, and turns the triangles of every mesh it meets into parts whose corners already
 * stand in the scene's axes. Indices, sizes and ranges are checked before they are used, since the
 * later loops index without checks of their own. A check that fails throws, and the entry point
 * catches it and adds the file's name.
 */
#include "engine/scene3d/SceneFile.h"

#include <tiny_gltf.h>

#include <cstring>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/gtc/type_ptr.hpp>

#include "base/Error.h"
#include "platform/Json.h"
#include "platform/Limits.h"

namespace brinvale {

namespace {

// Carries only the reason. readScene catches it as a std::exception, together with those of the
// standard library, and puts the file's name in front.
struct Fault : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The condition is worked out before the call, so a subtraction inside it needs an earlier require
// or an && to keep it from wrapping below zero.
void require(bool holds, const char* otherwise) {
    if (!holds) throw Fault(otherwise);
}

/// What the library doesn't guard itself against: texts that are nested too deeply and copies of the same bytes.
void checkText(const Bytes& file, std::string_view name) {
    std::uint32_t length = 0;
    // 12 bytes of file header and 8 of the first chunk's header come before the text. Later lines
    // rely on these 20 bytes: they read the length at byte 12 and subtract 20 from the size.
    require(file.size() >= 20 && asText(file).starts_with("glTF"), "it is not a binary glTF file");
    std::memcpy(&length, &file[12], sizeof length);
    require(length <= file.size() - 20, "it ends too early");
    // This runs before the library sees the file, so a text that makes parseJson throw never
    // reaches it.
    const Json text = parseJson(asText(file).substr(20, length), name);
    require(text["buffers"].items().size() <= 1, "it has more than one buffer");
    require(text["extensionsRequired"].items().empty(), "it asks for an extension of the format");
}

tinygltf::Model parse(const Bytes& file, std::string_view name) {
    // Comes first, so that no work is spent on a file beyond the limit.
    require(file.size() <= limits::SCENE_BYTES, "it is too large");
    checkText(file, name);

    tinygltf::TinyGLTF reader;
    // A file from outside opens no other files, and its pictures are loaded by whoever finalises the scene.
    reader.SetFsCallbacks(
        {[](const std::string&, void*) { return false; }, [](const std::string&, void*) { return std::string(); },
         [](std::vector<unsigned char>*, std::string*, const std::string&, void*) { return false; }, nullptr, nullptr});
    // Reports success without decoding anything, because the library gives up on the whole file
    // when a picture fails to load.
    reader.SetImageLoader([](tinygltf::Image*, int, std::string*, std::string*, int, int, const unsigned char*, int,
                             void*) { return true; },
                          nullptr);
    tinygltf::Model model;
    std::string error, warning;
    if (!reader.LoadBinaryFromMemory(&model, &error, &warning, file.data(), unsigned(file.size()))) throw Fault(error);
    return model;
}

/// The numbers of one accessor, whatever they are packed in.
class Numbers {
public:
    // Follows accessor, view and buffer, and checks all that the reading methods rely on. They do
    // no bounds checks of their own, so an index below count() is all they need to stay inside the
    // buffer.
    Numbers(const tinygltf::Model& model, int index) {
        const auto& accessor = at(model.accessors, index);
        const auto& view = at(model.bufferViews, accessor.bufferView);
        const auto& bytes = at(model.buffers, view.buffer).data;
        _kind = accessor.componentType;
        _isNormalized = accessor.normalized;
        _width = tinygltf::GetNumComponentsInType(std::uint32_t(accessor.type));
        const int size = tinygltf::GetComponentSizeInBytes(std::uint32_t(_kind)), step = accessor.ByteStride(view);
        // The library gives a step of -1 for a layout it finds invalid, which the last comparison
        // also refuses.
        require(!accessor.sparse.isSparse && _width > 0 && size > 0 && step >= size * _width,
                "it packs its numbers in an unknown way");
        require(accessor.count <= limits::SCENE_CORNERS, "it has too many corners");
        _count = accessor.count;
        _size = std::size_t(size);
        _step = std::size_t(step);

        // The last element needs only its own bytes, not a whole step. Three positions of three
        // floats, 16 bytes apart, need 2 * 16 + 4 * 3 = 44 bytes, not 48. An empty accessor needs
        // none, and the case apart keeps _count - 1 from wrapping.
        const std::size_t needed = _count ? (_count - 1) * _step + _size * std::size_t(_width) : 0;
        // Each subtraction stands behind the comparison that keeps it from wrapping, so the order
        // of these conditions matters. Sums of offsets and lengths could overflow and pass.
        require(view.byteOffset <= bytes.size() && view.byteLength <= bytes.size() - view.byteOffset &&
                    accessor.byteOffset <= view.byteLength && needed <= view.byteLength - accessor.byteOffset,
                "some of its numbers lie outside of the file");
        _start = bytes.data() + view.byteOffset + accessor.byteOffset;
    }

    std::size_t count() const { return _count; }

    template <class Vector>
    std::vector<Vector> vectors() const {
        // The loop below writes _width numbers into each vector, so a wider accessor would write
        // past its end.
        require(_width == Vector::length(), "its corners have the wrong number of dimensions");
        std::vector<Vector> all(_count);
        for (std::size_t i = 0; i < _count; ++i)
            for (int axis = 0; axis < _width; ++axis) all[i][axis] = real(i, std::size_t(axis));
        return all;
    }

    // Reads the first number of element i as a corner's index. Signed and floating kinds are
    // refused.
    std::uint32_t whole(std::size_t i) const {
        switch (_kind) {
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
                return read<std::uint8_t>(i, 0);
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
                return read<std::uint16_t>(i, 0);
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT:
                return read<std::uint32_t>(i, 0);
        }
        throw Fault("its triangles count in an unknown way");
    }

private:
    // A negative index, the library's sign for something not given, is refused too. That is how a
    // mesh without positions or an accessor without a view ends the reading.
    template <class T>
    static const T& at(const std::vector<T>& list, int index) {
        require(index >= 0 && std::size_t(index) < list.size(), "it names something that isn't there");
        return list[std::size_t(index)];
    }

    template <class T>
    T read(std::size_t i, std::size_t axis) const {
        // Copied byte by byte, since nothing here makes sure that the address is aligned for T.
        T value;
        std::memcpy(&value, _start + i * _step + axis * _size, sizeof value);
        return value;
    }

    // Normalized whole numbers are spread over 0 to 1, so a byte of 51 becomes 51 / 255 = 0.2.
    float real(std::size_t i, std::size_t axis) const {
        float value = 0;
        if (_kind == TINYGLTF_COMPONENT_TYPE_FLOAT)
            value = read<float>(i, axis);
        else if (_isNormalized && _kind == TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE)
            value = read<std::uint8_t>(i, axis) / 255.f;
        else if (_isNormalized && _kind == TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT)
            value = read<std::uint16_t>(i, axis) / 65535.f;
        else
            throw Fault("its corners are packed in an unknown way");
        // Written so that NaN fails as well: no comparison with it holds.
        require(std::abs(value) < 1e7f, "a corner lies out of all bounds");
        return value;
    }

    // Points into the model's buffer, so the model must outlive this object and keep its buffers
    // unchanged.
    const std::uint8_t* _start;
    std::size_t _count, _size, _step;
    int _kind, _width;
    bool _isNormalized;
};

// A node gives either a full matrix, column by column as glm stores it, or a move, a turn and a
// size. Parts that are missing fall back to values that change nothing.
glm::mat4 matrixOf(const tinygltf::Node& node) {
    if (node.matrix.size() == 16) return glm::make_mat4(node.matrix.data());
    const auto read = [](const std::vector<double>& values, glm::dvec4 otherwise) {
        for (std::size_t i = 0; i < std::min<std::size_t>(values.size(), 4); ++i) otherwise[int(i)] = values[i];
        return otherwise;
    };
    const glm::dvec4 move = read(node.translation, {0, 0, 0, 0}), turn = read(node.rotation, {0, 0, 0, 1}),
                     size = read(node.scale, {1, 1, 1, 0});
    const glm::dmat4 moved = glm::translate(glm::dmat4(1), glm::dvec3(move));
    // The product applies from right to left: a point is scaled, then turned, then moved. The file
    // stores a rotation as x, y, z, w, while the constructor takes w first.
    return glm::scale(moved * glm::mat4_cast(glm::dquat(turn.w, turn.x, turn.y, turn.z)), glm::dvec3(size));
}

/// Turns the format's axes into the scene's.
const glm::mat4 UPRIGHT(1, 0, 0, 0, 0, 0, 1, 0, 0, -1, 0, 0, 0, 0, 0, 1);

class SceneReader {
public:
    explicit SceneReader(const tinygltf::Model& file) : _file(file) {}

    // Hands its list of models over to the scene, so one reader serves for one call.
    Ref<Scene3D> read() {
        std::vector<Scene3D::TextureNode> textures;
        // Keeps the file's order, because each model names its texture by its index in this list.
        for (const auto& texture : _file.textures) textures.push_back({pathOf(texture)});
        readNodes();
        return make<Scene3D>(std::move(_models), std::move(textures));
    }

private:
    std::string pathOf(const tinygltf::Texture& texture) const {
        require(texture.source >= 0 && std::size_t(texture.source) < _file.images.size(), "a texture has no picture");
        const auto& image = _file.images[std::size_t(texture.source)];
        // A picture inside the file has no uri, so one that is named "sail" is asked for as
        // "sail.png".
        return image.uri.empty() ? image.name + ".png" : image.uri;
    }

    void readNodes() {
        struct Place {
            int node;
            glm::mat4 parent;
        };
        std::vector<Place> open;
        const auto add = [&](const std::vector<int>& nodes, const glm::mat4& parent) {
            // Pushed backwards, so that the stack gives the nodes back in the file's order, each
            // followed by all its descendants. The order of the models follows from it.
            for (auto node = nodes.rbegin(); node != nodes.rend(); ++node) open.push_back({*node, parent});
        };
        // The library leaves -1 when the file names no default scene; the first one is taken then.
        const int scene = std::max(_file.defaultScene, 0);
        require(std::size_t(scene) < _file.scenes.size(), "it has no scene");
        // Starting from UPRIGHT turns every node below: a point (1, 2, 3) of the file ends up at
        // (1, -3, 2).
        add(_file.scenes[std::size_t(scene)].nodes, UPRIGHT);

        std::vector<bool> seen(_file.nodes.size());
        while (!open.empty()) {
            const Place place = open.back();
            open.pop_back();
            require(place.node >= 0 && std::size_t(place.node) < seen.size(), "it names a node that isn't there");
            // Also ends the walk when nodes form a ring, which would otherwise go on forever.
            require(!seen[std::size_t(place.node)], "a node has two parents");
            seen[std::size_t(place.node)] = true;
            const tinygltf::Node& node = _file.nodes[std::size_t(place.node)];
            const glm::mat4 matrix = place.parent * matrixOf(node);
            if (node.mesh >= 0) readMesh(node, matrix);
            add(node.children, matrix);
        }
    }

    void readMesh(const tinygltf::Node& node, const glm::mat4& matrix) {
        require(std::size_t(node.mesh) < _file.meshes.size(), "it names a mesh that isn't there");
        const tinygltf::Mesh& mesh = _file.meshes[std::size_t(node.mesh)];
        for (const auto& piece : mesh.primitives) {
            if (piece.mode != TINYGLTF_MODE_TRIANGLES && piece.mode != -1) continue;  // lines and points don't show
            // The size is cast to int because -1, no material, would turn into a huge number in an
            // unsigned comparison. The same holds for the texture below.
            require(piece.material < int(_file.materials.size()), "it names a material that isn't there");
            static const tinygltf::Material PLAIN;
            const auto& material = piece.material < 0 ? PLAIN : _file.materials[std::size_t(piece.material)];
            const int texture = material.pbrMetallicRoughness.baseColorTexture.index;
            require(texture < int(_file.textures.size()), "it names a texture that isn't there");

            Model3D::Shape shape = readShape(piece);
            place(shape, matrix);
            // Done after placing, so that the backs copy the final positions, the unit normals and
            // the corrected order of corners.
            if (material.doubleSided) addBacks(shape);
            // Added up over the whole scene, since many nodes may share one mesh and a small file
            // could unfold into a huge scene. A square with 4 positions and 6 triangle corners
            // counts 10, or 20 with its backs.
            _corners += shape.positions.size() + shape.triangles.size();
            require(_corners <= limits::SCENE_CORNERS, "it has too many corners");
            _models.push_back(make<Model3D>(node.name.empty() ? mesh.name : node.name, std::move(shape),
                                            std::max(texture, -1), material.alphaMode == "BLEND"));
        }
    }

    Model3D::Shape readShape(const tinygltf::Primitive& piece) const {
        const auto accessor = [&](const char* name) {
            const auto found = piece.attributes.find(name);
            return found == piece.attributes.end() ? -1 : found->second;
        };
        Model3D::Shape shape;
        shape.positions = Numbers(_file, accessor("POSITION")).vectors<glm::vec3>();
        const std::size_t count = shape.positions.size();

        if (piece.indices >= 0) {
            const Numbers corners(_file, piece.indices);
            for (std::size_t i = 0; i < corners.count(); ++i) shape.triangles.push_back(corners.whole(i));
        } else {
            // Without indices, each three positions in a row make a triangle.
            for (std::uint32_t i = 0; i < count; ++i) shape.triangles.push_back(i);
        }
        // Later loops take three corners at a time and look positions up by them unchecked, so
        // this and the next check must come before normalsOf.
        require(shape.triangles.size() % 3 == 0, "a triangle lacks a corner");
        for (const std::uint32_t corner : shape.triangles) require(corner < count, "a triangle has an unknown corner");

        if (const int texels = accessor("TEXCOORD_0"); texels >= 0)
            shape.texels = Numbers(_file, texels).vectors<glm::vec2>();
        else
            shape.texels.resize(count);
        if (const int normals = accessor("NORMAL"); normals >= 0)
            shape.normals = Numbers(_file, normals).vectors<glm::vec3>();
        else
            shape.normals = normalsOf(shape);
        require(shape.texels.size() == count && shape.normals.size() == count, "a corner lacks its normal or texel");
        return shape;
    }

    // Adds to each corner the cross products of the triangles that share it. Their length is twice
    // the triangle's area, so large triangles weigh more. The sums aren't of unit length; place()
    // sees to that.
    static std::vector<glm::vec3> normalsOf(const Model3D::Shape& shape) {
        std::vector<glm::vec3> normals(shape.positions.size());
        for (std::size_t i = 0; i < shape.triangles.size(); i += 3) {
            const std::uint32_t* corner = &shape.triangles[i];
            const glm::vec3 first = shape.positions[corner[0]];
            const glm::vec3 across = glm::cross(shape.positions[corner[1]] - first, shape.positions[corner[2]] - first);
            for (int j = 0; j < 3; ++j) normals[corner[j]] += across;
        }
        return normals;
    }

    static void place(Model3D::Shape& shape, const glm::mat4& matrix) {
        const glm::mat3 linear(matrix);
        // How much the matrix scales volumes: negative when it mirrors, 0 when it flattens.
        // UPRIGHT itself has 1, so it never counts as mirroring.
        const float volume = glm::determinant(linear);
        // The transposed inverse keeps normals upright on surfaces that are stretched unevenly.
        // Doubling x turns the slope (1, -1, 0) into (2, -1, 0) and its normal (1, 1, 0) into
        // (0.5, 1, 0), which is still perpendicular. A flattening matrix has no inverse, so it is
        // used as it is.
        const glm::mat3 turn = volume != 0 ? glm::transpose(glm::inverse(linear)) : linear;
        for (auto& position : shape.positions) {
            position = matrix * glm::vec4(position, 1);
            // The square of the 1e7 that real() allows for a single number. It is checked again
            // because matrices may carry a corner far away; NaN fails here too.
            require(glm::dot(position, position) < 1e14f, "a corner lies out of all bounds");
        }
        for (auto& normal : shape.normals) {
            const glm::vec3 turned = turn * normal;
            const float length = glm::length(turned);
            // A normal without length, as that of a corner in no triangle, points up instead of
            // being divided by 0.
            normal = length > 0 ? turned / length : glm::vec3(0, 0, 1);
        }
        if (volume < 0)  // mirrored, so the corners run the other way round
            for (std::size_t i = 0; i < shape.triangles.size(); i += 3)
                std::swap(shape.triangles[i], shape.triangles[i + 1]);
    }

    /// Sails and flags are seen from both sides.
    static void addBacks(Model3D::Shape& shape) {
        // Both numbers are taken before the lists grow, as they mark where the fronts end.
        const auto count = std::uint32_t(shape.positions.size());
        const std::size_t corners = shape.triangles.size();
        for (std::uint32_t i = 0; i < count; ++i) {
            shape.positions.push_back(glm::vec3(shape.positions[i]));
            shape.normals.push_back(-shape.normals[i]);
            shape.texels.push_back(glm::vec2(shape.texels[i]));
        }
        // The backs run the other way round and use the copied corners: with 4 positions, the
        // triangle 0, 1, 2 gets the back 4, 6, 5.
        for (std::size_t i = 0; i < corners; i += 3)
            for (const int corner : {0, 2, 1})
                shape.triangles.push_back(count + std::uint32_t(shape.triangles[i + std::size_t(corner)]));
    }

    // Only borrowed: readScene keeps the model alive until read() has returned.
    const tinygltf::Model& _file;
    std::vector<Ref<Model3D>> _models;
    std::size_t _corners = 0;
};

}  // namespace

Ref<Scene3D> readScene(const Bytes& file, std::string_view name) {
    try {
        const tinygltf::Model model = parse(file, name);
        return SceneReader(model).read();
    } catch (const std::exception& fault) {
        throw Error("The 3D scene \"" + std::string(name) + "\" can't be read: " + fault.what());
    }
}

}  // namespace brinvale
