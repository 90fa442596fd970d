/*
 * Draws the parts of a 3D scene with OpenGL on the batcher's stage. finalise() must run first: it
 * finds the textures and sorts the parts into opaque and transparent ones, and draw() returns at
 * once while both lists are empty. draw() builds the Geometry for the current window if needed,
 * sets up the shared Shading program, then has drawModels() draw the opaque parts before the
 * transparent ones. Building the Geometry notes in each model where its corners and indices start,
 * which updates and draw calls rely on.
 */
#include "engine/scene3d/Scene3D.h"

#include <epoxy/gl.h>

#include <glm/gtc/matrix_inverse.hpp>
#include <glm/gtc/type_ptr.hpp>

#include "base/ProcessState.h"
#include "engine/Engine.h"
#include "engine/Graphics.h"
#include "engine/TextureStorage.h"

namespace brinvale {

namespace {

// These are the locations written in the vertex shader, so both must change together.
enum CornerAttribute { CORNER_POSITION, CORNER_NORMAL, CORNER_TEXEL };

// Kept apart from the positions, so a part whose corners move sends its positions alone.
struct Surface {
    glm::vec3 normal;
    glm::vec2 texel;
};

// The parts are flat or softly round, so light falls on their corners. A picture shares its page with others and is
// never left.
constexpr std::string_view MODEL_VERTEX_SHADER = R"(
    uniform mat4 place;
    uniform vec3 direction, light;
    uniform vec4 ambient, area, reach;
    layout(location = 0) in vec3 position;
    layout(location = 1) in vec3 normal;
    layout(location = 2) in vec2 texel;
    EVEN out vec2 uv;
    EVEN out vec4 shade;
    void main() {
        gl_Position = place * vec4(position, 1);
        uv = area.xy + clamp(texel, reach.xy, reach.zw) * area.zw;
        shade = ambient + vec4(max(0.0, -dot(normal, direction)) * light, 0);
    })";

constexpr std::string_view MODEL_FRAGMENT_SHADER = R"(
    uniform sampler2D picture;
    uniform float leastAlpha;
    EVEN in vec2 uv;
    EVEN in vec4 shade;
    out vec4 result;
    void main() {
        result = texture(picture, uv) * shade;
        result.a = max(result.a, leastAlpha);
    })";

/// The one program for all scenes, in the window that the engine draws on.
class Shading {
public:
    ~Shading() { release(); }

    // A program belongs to the context of its window. For another window the old one is released
    // and everything is linked and looked up again; otherwise this just selects it.
    void use(const Ref<Window>& window) {
        if (window != _window.lock()) {
            release();
            _window = window;
            _program = linkProgram(MODEL_VERTEX_SHADER, MODEL_FRAGMENT_SHADER);
            const auto find = [this](const char* name) { return glGetUniformLocation(_program, name); };
            place = find("place"), direction = find("direction"), ambient = find("ambient");
            light = find("light"), area = find("area"), reach = find("reach"), leastAlpha = find("leastAlpha");
        }
        glUseProgram(_program);
    }

    int place = -1, direction = -1, ambient = -1, light = -1, area = -1, reach = -1, leastAlpha = -1;

private:
    void release() {
        if (_program && enterContext(_window)) glDeleteProgram(_program);
    }

    Weak<Window> _window;
    unsigned _program = 0;
};

/// From the camera's world to OpenGL's cube, whose y points up.
glm::mat4 projection(const Batcher& batcher, double farPlane) {
    const Transform& view = batcher.view();
    // With a plain view and a width of 800, x from 0 to 800 goes onto -1 to 1, while y goes from 1
    // down to -1. Depth 0 becomes -1 and farPlane 1, so a smaller z is nearer.
    const double x = 2.0 / batcher.width(), y = -2.0 / batcher.height();
    glm::dmat4 matrix(1);
    matrix[0] = {view.a * x, view.b * y, 0, 0};
    matrix[1] = {view.c * x, view.d * y, 0, 0};
    matrix[2] = {0, 0, 2 / farPlane, 0};
    matrix[3] = {view.tx * x - 1, view.ty * y + 1, -1, 1};
    return matrix;
}

/// The light as a placed part sees it, which saves turning all of its normals. Exact for what is scaled evenly, and for
/// the top of what is not.
glm::vec3 turnedBack(const glm::vec3& direction, const glm::mat3& place) {
    // A vector times a matrix is the transposed matrix times the vector, so the shader's dot
    // product comes out as if the normal had been turned. The division undoes the scaling: at
    // twice the size, turn halves the direction and its z column is 0.5 long.
    const glm::mat3 turn = glm::inverseTranspose(place);
    return direction * turn / glm::length(turn[2]);
}

void setTexture(const Texture& texture, const Shading& shading) {
    const TextureStorage& storage = *texture.storage();
    const double width = storage.page->width(), height = storage.page->height();
    const Rect& region = texture.region();
    storage.page->bind(storage.filtering);
    // Shares of the page: a region 128 wide that starts at 256 on a page of 1024 gives 0.25 and
    // 0.125, so texel 0.5 reads at 0.3125.
    glUniform4f(shading.area, float((storage.x + region.x) / width), float((storage.y + region.y) / height),
                float(region.width / width), float(region.height / height));
    const float low = storage.repeats ? -1e6f : 0, high = storage.repeats ? 1e6f : 1;
    glUniform4f(shading.reach, low, low, high, high);
}

}  // namespace

/// The corners of all parts, one after another, in the graphics processor's memory.
class Scene3D::Geometry {
public:
    Geometry(const Ref<Window>& window, const std::vector<Ref<Model3D>>& models) : _window(window) {
        std::vector<glm::vec3> positions;
        std::vector<Surface> surfaces;
        std::vector<std::uint32_t> indices;
        for (const auto& model : models) {
            const auto& shape = model->_shape;
            model->_firstCorner = std::uint32_t(positions.size());
            model->_firstIndex = std::uint32_t(indices.size());
            model->_hasChanged = false;
            positions.insert(positions.end(), shape.positions.begin(), shape.positions.end());
            // The position, normal and texel of the same number make one corner, so the three
            // lists must be equally long.
            for (std::size_t i = 0; i < shape.normals.size(); ++i)
                surfaces.push_back({shape.normals[i], shape.texels[i]});
            // Indices count over the whole scene, so one call can draw neighbouring parts: after a
            // part of 4 corners, 0 1 2 becomes 4 5 6.
            for (const std::uint32_t corner : shape.triangles) indices.push_back(model->_firstCorner + corner);
        }

        glGenVertexArrays(1, &_layout);
        glGenBuffers(3, _buffers);
        // The layout must be bound before the rest, as it records the attributes and the index
        // buffer for bind() to bring back. attribute() refers to the array buffer bound at that
        // moment, so it follows the fill() of its own buffer.
        glBindVertexArray(_layout);
        fill(GL_ARRAY_BUFFER, _buffers[0], positions);
        attribute(CORNER_POSITION, 3, sizeof(glm::vec3), 0);
        fill(GL_ARRAY_BUFFER, _buffers[1], surfaces);
        attribute(CORNER_NORMAL, 3, sizeof(Surface), offsetof(Surface, normal));
        attribute(CORNER_TEXEL, 2, sizeof(Surface), offsetof(Surface, texel));
        fill(GL_ELEMENT_ARRAY_BUFFER, _buffers[2], indices);
    }

    ~Geometry() {
        if (!enterContext(_window)) return;
        glDeleteBuffers(3, _buffers);
        glDeleteVertexArrays(1, &_layout);
    }

    bool isIn(const Ref<Window>& window) const { return _window.lock() == window; }

    void bind() const { glBindVertexArray(_layout); }

    void update(Model3D& model) const {
        // Positions overwrite the same bytes as before, so their number must not change: first
        // corner 100 starts at byte 1200. Normals aren't sent again, so the shading keeps to the
        // old ones.
        if (!std::exchange(model._hasChanged, false)) return;
        const auto& positions = model._shape.positions;
        glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
        glBufferSubData(GL_ARRAY_BUFFER, std::ptrdiff_t(model._firstCorner * sizeof(glm::vec3)),
                        std::ptrdiff_t(positions.size() * sizeof(glm::vec3)), positions.data());
    }

private:
    template <class T>
    static void fill(unsigned kind, unsigned buffer, const std::vector<T>& values) {
        glBindBuffer(kind, buffer);
        glBufferData(kind, std::ptrdiff_t(values.size() * sizeof(T)), values.data(), GL_STATIC_DRAW);
    }
    static void attribute(CornerAttribute place, int size, std::size_t step, std::size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, size, GL_FLOAT, false, int(step), reinterpret_cast<const void*>(offset));
    }

    const Weak<Window> _window;
    unsigned _layout = 0, _buffers[3] = {};
};

Scene3D::Scene3D(std::vector<Ref<Model3D>> models, std::vector<TextureNode> textures)
    : _models(std::move(models)), _textures(std::move(textures)) {}
Scene3D::~Scene3D() = default;

void Scene3D::finalise() {
    TextureManager& known = Engine::instance().textures();
    _opaque.clear();
    _transparent.clear();
    for (const auto& model : _models) {
        const int node = model->_textureNode;
        // A place beyond the list makes at() throw. No texture, or one that isn't found, becomes
        // the white one, so drawModels() can use the pointer unchecked.
        model->_texture = node < 0 ? nullptr : known.find(_textures.at(std::size_t(node)).path);
        if (!model->_texture) model->_texture = known.white();
        (model->isTransparent() ? _transparent : _opaque).push_back(model);
    }
}

Ref<Model3D> Scene3D::find(std::string_view name) const {
    const auto found = std::ranges::find(_opaque, name, &Model3D::name);
    return found == _opaque.end() ? nullptr : *found;
}

void Scene3D::draw(Batcher& batcher, const glm::mat4& camera, Mode mode) {
    if ((_opaque.empty() && _transparent.empty()) || batcher.clip().isEmpty() || !batcher.isPainting()) return;
    batcher.beginScene();
    Engine& engine = Engine::instance();
    const Ref<Window>& window = engine.context().window();
    if (!_geometry || !_geometry->isIn(window)) _geometry = std::make_unique<Geometry>(window, _models);

    glEnable(GL_CULL_FACE);
    glCullFace(GL_BACK);
    glFrontFace(GL_CCW);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LESS);
    glDepthMask(true);
    glDisable(GL_DITHER);
    glBlendEquation(GL_FUNC_ADD);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glActiveTexture(GL_TEXTURE0);

    Shading& shading = ProcessState::of<Shading>();
    shading.use(window);
    // Colours are multiplied by their opacity, so without any opacity they are added.
    const glm::vec4 ambient(glm::vec3(_ambientColor * _tint), mode == ADDED ? 0 : _tint.a);
    const glm::vec3 light(_lightColor * _tint);
    glUniform4fv(shading.ambient, 1, glm::value_ptr(ambient));
    glUniform3fv(shading.light, 1, glm::value_ptr(light));

    const bool isSolid = mode != ADDED && _tint.a >= 1;
    isSolid ? glDisable(GL_BLEND) : glEnable(GL_BLEND);
    // Whatever its pictures say: nothing shines through, also not where scenes have a picture of their own.
    glUniform1f(shading.leastAlpha, isSolid ? 1 : 0);
    const glm::mat4 toStage = projection(batcher, engine.farPlane()) * camera;
    drawModels(_opaque, toStage);
    // Unbinding the layout keeps an index buffer that is bound later from being recorded in it.
    if (_transparent.empty()) return glBindVertexArray(0);

    glEnable(GL_BLEND);
    glUniform1f(shading.leastAlpha, 0);
    // Transparent parts are still hidden by opaque ones in front of them, but write no depth, so
    // they don't hide one another.
    glDepthMask(false);
    drawModels(_transparent, toStage);
    glDepthMask(true);
    glBindVertexArray(0);
}

void Scene3D::drawModels(const std::vector<Ref<Model3D>>& models, const glm::mat4& toStage) {
    const Shading& shading = ProcessState::of<Shading>();
    const Texture* texture = nullptr;
    const glm::mat4* matrix = nullptr;
    std::uint32_t first = 0, end = 0;
    const auto drawRun = [&] {
        if (end > first)
            glDrawElements(GL_TRIANGLES, int(end - first), GL_UNSIGNED_INT,
                           reinterpret_cast<const void*>(first * sizeof(std::uint32_t)));
        first = end = 0;
    };

    _geometry->bind();
    for (const auto& model : models) {
        if (!model->isVisible()) continue;
        _geometry->update(*model);
        // Asked at every draw, so a picture shows once it is uploaded, and white takes its place
        // until then.
        const Texture& own = *(model->_texture->isUploaded() ? model->_texture : Engine::instance().textures().white());
        const bool hasTexture = texture == &own, hasMatrix = matrix && *matrix == model->_matrix;
        // Neighbours that look alike go into one call.
        if (!hasTexture || !hasMatrix || end != model->_firstIndex) {
            drawRun();
            first = model->_firstIndex;
        }
        end = model->_firstIndex + std::uint32_t(model->_shape.triangles.size());
        if (!hasTexture) setTexture(own, shading);
        if (!hasMatrix) {
            // Matrices apply from right to left: the part's, the scene's, then the camera's and
            // the stage's. The light is turned by the first two alone, so the camera doesn't
            // change the shading.
            const glm::mat4 place = _matrix * model->_matrix;
            glUniformMatrix4fv(shading.place, 1, false, glm::value_ptr(toStage * place));
            glUniform3fv(shading.direction, 1, glm::value_ptr(turnedBack(_lightDirection, glm::mat3(place))));
        }
        texture = &own;
        matrix = &model->_matrix;
    }
    drawRun();
}

void Scene3D::clearDepth(Batcher& batcher) {
    if (!batcher.isPainting()) return;
    batcher.beginScene();
    // glClear leaves the depth buffer as it is while its mask is off.
    glDepthMask(true);
    glClear(GL_DEPTH_BUFFER_BIT);
}

// A corner takes 12 bytes for its position and 20 for its surface, an index 4: 4 corners and 6
// indices make 152.
std::size_t Scene3D::bytes() const {
    std::size_t sum = 0;
    for (const auto& model : _models)
        sum += model->_shape.positions.size() * (sizeof(glm::vec3) + sizeof(Surface)) +
               model->_shape.triangles.size() * sizeof(std::uint32_t);
    return sum;
}

void Scene3D::onDispose() {
    _geometry = nullptr;
    _models.clear();
    _opaque.clear();
    _transparent.clear();
}

// The result isn't divided by w, so it holds for matrices without perspective.
Point worldPoint(const glm::vec3& point, const glm::mat4& scene, const glm::mat4& camera) {
    const glm::vec4 seen = camera * (scene * glm::vec4(point, 1));
    return {seen.x, seen.y};
}

}  // namespace brinvale
