/*
 * Turns a recording of quads into OpenGL calls and owns the programs and buffers for them. begin()
 * starts a frame by resetting the count of draw calls and covering the background; draw() then
 * uploads the vertices and issues one call per run, choosing the shader by the run's filter or by
 * how much of it is shrunk. 3D scenes opened by beginScenes() are ended by draw() before it paints
 * over them. Programs are linked on first use and kept by the address of their text. The window's
 * context has to be current throughout; the destructors enter it themselves.
 */
#include "engine/Graphics.h"

#include <epoxy/gl.h>

#include <cmath>
#include <string>

#include "base/Error.h"
#include "base/Numbers.h"
#include "engine/TexturePage.h"
#include "platform/Window.h"

namespace brinvale {

namespace {

// These numbers are the locations of VERTEX_SHADER's inputs, so both have to change together.
enum Attribute { POSITION, TEXEL, TINT, SAMPLES };

// What all shaders begin with. Full precision is the fast one wherever there is no other: drivers in software turn
// numbers to and fro for less. Nothing here has a perspective, and each pixel is spared the division for it.
constexpr std::string_view SHADER_START = R"(#version 300 es
    #ifdef GL_NV_shader_noperspective_interpolation
    #extension GL_NV_shader_noperspective_interpolation : enable
    #define EVEN noperspective
    #else
    #define EVEN
    #endif
    precision highp float;
    precision highp sampler2D;
)";

// stage holds 2 / width and -2 / height: at 800 by 600, pixel (0, 0) lands on (-1, 1), the top
// left corner, and (400, 300) on (0, 0). With an area of (0, 0, 1, 1), uv is the texel itself; a
// filter's area makes it run from 0 to 1 over the bitmap.
constexpr std::string_view VERTEX_SHADER = R"(
    uniform vec2 stage;
    uniform vec4 area;
    layout(location = 0) in vec2 position;
    layout(location = 1) in vec2 texel;
    layout(location = 2) in vec4 tint;
    layout(location = 3) in float samplesOfPixel;
    EVEN out vec2 uv;
    flat out vec4 colour;
    flat out float samples;
    void main() {
        uv = (texel - area.xy) / area.zw;
        colour = tint;
        samples = samplesOfPixel;
        gl_Position = vec4(position * stage + vec2(-1, 1), 0, 1);
    })";

constexpr std::string_view PLAIN_SHADER = R"(
    uniform sampler2D picture;
    EVEN in vec2 uv;
    flat in vec4 colour;
    out vec4 result;
    void main() { result = texture(picture, uv) * colour; })";

// Shown at less than half its size, a picture loses pixels between the samples and its lines fray: it gets four.
constexpr char SHRINKING_SHADER[] = R"(
    uniform sampler2D picture;
    EVEN in vec2 uv;
    flat in vec4 colour;
    flat in float samples;
    out vec4 result;
    void main() {
        vec2 across = dFdx(uv) / 4.0, down = dFdy(uv) / 4.0;
        vec2 offset = samples > 1.0 ? across + down : vec2(0), next = across - down;
        vec4 sum = vec4(0);
        float taken = 0.0;
        // A loop, since drivers in software leave it early but run both halves of a branch.
        do {
            sum += textureLod(picture, uv + offset, 0.0);
            vec2 opposite = -offset;
            offset = next;
            next = opposite;
        } while (++taken < samples);
        result = sum * colour / samples;
    })";

// A filter counts from 0 to 1 over its own bitmap, wherever that lies on the page, and never sees a neighbour.
constexpr std::string_view FILTER_SHADER = R"(
    uniform sampler2D picture;
    uniform sampler2D second;
    uniform vec4 area;
    uniform vec4 mapArea;
    uniform vec4 p[5];
    EVEN in vec2 uv;
    flat in vec4 colour;
    out vec4 result;
    vec4 pixel(vec2 at) {
        if (area.z < 1.0 || area.w < 1.0) at = clamp(at, 0.0, 1.0);
        return texture(picture, area.xy + at * area.zw);
    }
    vec4 map(vec2 at) { return texture(second, mapArea.xy + at * mapArea.zw); }
    vec4 shade(vec2 uv, vec4 tint) {)";

// Closes the body of shade(), which FILTER_SHADER opens; the filter's own text goes between them.
constexpr std::string_view FILTER_SHADER_END = R"(
    }
    void main() { result = shade(uv, colour); })";

/// More than some icons, or the puffs of a funnel.
bool isMuch(double area, double stageArea) { return area > stageArea / 8; }

/// Whether a page belongs to a world that is seen from afar: all that is shown of it is shrunk, and that is much.
bool isFar(const TexturePage& page, const Recording& recording, double stageArea) {
    // The sum runs over all runs of the page, so each of them gets the same answer. On a stage of
    // 800 by 600 it has to exceed 60000 pixels.
    double area = 0;
    for (const Recording::Run& run : recording.runs) {
        if (run.page.get() != &page) continue;
        if (!run.isAllShrunk) return false;
        area += run.shrunkArea;
    }
    return isMuch(area, stageArea);
}

unsigned compile(unsigned kind, std::string_view text) {
    const unsigned shader = glCreateShader(kind);
    // The lengths are passed along because a string_view need not end in a zero.
    const char* const parts[] = {SHADER_START.data(), text.data()};
    const int lengths[] = {static_cast<int>(SHADER_START.size()), static_cast<int>(text.size())};
    glShaderSource(shader, 2, parts, lengths);
    glCompileShader(shader);
    int compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (compiled) return shader;
    std::array<char, 1024> report{};
    glGetShaderInfoLog(shader, report.size(), nullptr, report.data());
    throw Error(std::string("The graphics driver refuses a shader: ") + report.data());
}

}  // namespace

// False once the window is gone or disposed of. Its context can't be entered then, so the
// destructors skip their deletions.
bool enterContext(const Weak<Window>& window) {
    const auto open = window.lock();
    if (!open || open->isDisposed()) return false;
    open->makeCurrent();
    return true;
}

unsigned linkProgram(std::string_view vertexShader, std::string_view fragmentShader) {
    const unsigned vertex = compile(GL_VERTEX_SHADER, vertexShader);
    const unsigned fragment = compile(GL_FRAGMENT_SHADER, fragmentShader);
    const unsigned program = glCreateProgram();
    glAttachShader(program, vertex);
    glAttachShader(program, fragment);
    glLinkProgram(program);
    // The program still holds both shaders, so OpenGL only marks them here and frees them along
    // with it.
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    int linked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &linked);
    if (linked) return program;
    std::array<char, 1024> report{};
    glGetProgramInfoLog(program, report.size(), nullptr, report.data());
    glDeleteProgram(program);
    throw Error(std::string("The graphics driver can't join two shaders: ") + report.data());
}

// The storage has one level and a fixed size, so a picture of another size needs a new texture.
// The texture stays bound on return.
unsigned createTexture(int width, int height, bool repeats) {
    unsigned texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    const int wrap = repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    return texture;
}

Graphics::Graphics(const Ref<Window>& window) : _window(window), _smooth(window), _halves(window) {
    glGenVertexArrays(1, &_layout);
    glGenBuffers(1, &_vertices);
    glGenBuffers(1, &_indices);
    // Links the plain program at once, so that a driver that refuses it fails here and not in the
    // first frame.
    program(nullptr);
}

Graphics::~Graphics() {
    if (!enterContext(_window)) return;
    for (const auto& [text, program] : _programs) glDeleteProgram(program.name);
    glDeleteBuffers(1, &_indices);
    glDeleteBuffers(1, &_vertices);
    glDeleteVertexArrays(1, &_layout);
}

void Graphics::begin(const Recording& recording) {
    _drawCalls = 0;
    _halves.tidy();
    // The scissor and the colour mask limit glClear too; what the last frame left set would keep
    // parts of the old picture.
    glDisable(GL_SCISSOR_TEST);
    glColorMask(true, true, true, true);
    if (recording.background.picture) return recording.background.picture->show();
    const int background = recording.background.colour;
    glClearColor(((background >> 16) & 255) / 255.0f, ((background >> 8) & 255) / 255.0f, (background & 255) / 255.0f,
                 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

// inspectedCall counts from 1 over the whole frame, and 0 paints every call. An empty recording
// returns before any state changes, and scenes that are open stay open.
void Graphics::draw(const Recording& recording, int width, int height, int inspectedCall) {
    if (recording.runs.empty()) return;
    endScenes();
    upload(recording);
    glViewport(0, 0, width, height);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_DITHER);
    glEnable(GL_BLEND);
    glBlendEquation(GL_FUNC_ADD);
    // Colours already carry their opacity, so the source is added whole: half transparent white is
    // 0.5 in all four channels and gives 0.5 over black.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glColorMask(true, true, true, true);

    // Turns quads into indices: a run from quad 3 to 5 draws 12 of them, starting at byte 72. A
    // call that is left out still counts, which keeps the numbering stable.
    const auto drawQuads = [&](std::size_t first, std::size_t end) {
        ++_drawCalls;
        if (inspectedCall && inspectedCall != _drawCalls) return;
        glDrawElements(GL_TRIANGLES, static_cast<int>((end - first) * 6), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(first * 6 * sizeof(std::uint32_t)));
    };
    const double stageArea = double(width) * height;
    for (const Recording::Run& run : recording.runs) {
        bind(run, height);
        if (run.state.filter >= 0) {
            use(recording.filters[run.state.filter], width, height);
            drawQuads(run.first, run.first + run.count);
            continue;
        }
        // A page seen from afar goes through _halves. Elsewhere a small shrunk run gets the shader
        // that takes more samples, while a large one is drawn plainly to spare that cost on many
        // pixels.
        const bool isHalved = isFar(*run.page, recording, stageArea);
        if (isHalved) _halves.bind(run.page);
        const bool isSampled = !isHalved && run.shrunkArea > 0 && !isMuch(run.shrunkArea, stageArea);
        use(isSampled ? SHRINKING_SHADER : nullptr, width, height);
        drawQuads(run.first, run.first + run.count);
    }
    // Otherwise later changes to attributes or the index buffer would be written into _layout.
    glBindVertexArray(0);
}

void Graphics::beginScenes(const Rect& area, int width, int height, bool areSmooth) {
    const bool isFirst = !std::exchange(_isInScenes, true);
    if (areSmooth) return _smooth.enter(area, width, height);
    // Scenes drawn straight to the window share a depth buffer that is cleared once, for the first
    // of them. The clear obeys scissor and depth mask, so both are opened beforehand.
    if (isFirst) {
        _smooth.release();
        glDisable(GL_SCISSOR_TEST);
        glDepthMask(true);
        glClear(GL_DEPTH_BUFFER_BIT);
    }
    glViewport(0, 0, width, height);
    glEnable(GL_SCISSOR_TEST);
    // OpenGL counts rows from the bottom: on a stage 600 high, an area from y 50 to 250 starts at
    // 350.
    glScissor(int(area.x), height - int(area.bottom()), int(area.width), int(area.height));
}

// Clearing the flag makes a second call do nothing and the next beginScenes() a first one again.
void Graphics::endScenes() {
    if (std::exchange(_isInScenes, false)) _smooth.leave();
}

void Graphics::releaseMemory() {
    _smooth.release();
    _halves.release();
    // A driver keeps what the last frame was drawn on until it has drawn another.
    glClear(GL_COLOR_BUFFER_BIT);
    glFinish();
}

void Graphics::upload(const Recording& recording) {
    using Vertex = Recording::Vertex;
    // The layout is bound first because it records the index buffer and the attributes. That is
    // why they are set only when the quads outgrow _quads, while the vertices are replaced on
    // every call.
    glBindVertexArray(_layout);
    glBindBuffer(GL_ARRAY_BUFFER, _vertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<std::ptrdiff_t>(recording.vertices.size() * sizeof(Vertex)),
                 recording.vertices.data(), GL_STREAM_DRAW);

    const std::size_t quads = recording.vertices.size() / 4;
    if (quads <= _quads) return;
    _quads = std::max(getNextPowerOfTwo(double(quads)), 1024);
    std::vector<std::uint32_t> indices;
    indices.reserve(_quads * 6);
    // Two triangles for each quad: quad 1 has the corners 4 to 7 and gets 4, 5, 6, 4, 6, 7.
    for (std::uint32_t first = 0; first < _quads * 4; first += 4)
        for (const std::uint32_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(first + corner);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<std::ptrdiff_t>(indices.size() * sizeof(std::uint32_t)),
                 indices.data(), GL_STATIC_DRAW);

    const auto attribute = [](Attribute place, int size, unsigned type, std::size_t offset) {
        // Bytes are normalized, so a tint byte of 255 reaches the shader as 1.0.
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, size, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                              reinterpret_cast<const void*>(offset));
    };
    attribute(POSITION, 2, GL_FLOAT, offsetof(Vertex, x));
    attribute(TEXEL, 2, GL_FLOAT, offsetof(Vertex, u));
    attribute(TINT, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, tint));
    attribute(SAMPLES, 1, GL_FLOAT, offsetof(Vertex, samples));
}

void Graphics::bind(const Recording::Run& run, int height) {
    if (const auto& scissor = run.state.scissor) {
        glEnable(GL_SCISSOR_TEST);
        glScissor(int(scissor->x), height - int(scissor->bottom()), int(scissor->width), int(scissor->height));
    } else {
        glDisable(GL_SCISSOR_TEST);
    }
    // A filter with a map leaves unit 1 active; without this the page would be bound there.
    glActiveTexture(GL_TEXTURE0);
    run.page->bind(run.state.filtering);
}

const Graphics::Program& Graphics::use(const char* shader, int width, int height) {
    const Program& program = this->program(shader);
    glUseProgram(program.name);
    glUniform2f(program.stage, 2.0f / width, -2.0f / height);
    return program;
}

// Filters with the same text share a program, so area and parameters are written anew for each
// run.
void Graphics::use(const Recording::FilterUse& filter, int width, int height) {
    const Program& program = use(filter.shader, width, height);
    glUniform4fv(program.area, 1, filter.area.data());
    glUniform4fv(program.parameters, filter.parameters.size(), filter.parameters[0].data());
    if (!filter.map) return;
    glUniform4fv(program.mapArea, 1, filter.mapArea.data());
    glActiveTexture(GL_TEXTURE1);
    filter.map->bind(TextureFilter::NEAREST);  // it has no edges, and is looked at for every pixel
}

const Graphics::Program& Graphics::program(const char* filter) {
    // A new entry starts with the name 0. If linking throws, it stays so, and the next call tries
    // again.
    Program& program = _programs[filter];
    if (program.name) return program;

    std::string text = filter ? filter : std::string(PLAIN_SHADER);
    // The shrinking shader is complete in itself and is told from a filter's text by its address.
    if (filter && filter != SHRINKING_SHADER) text.insert(0, FILTER_SHADER).append(FILTER_SHADER_END);
    program.name = linkProgram(VERTEX_SHADER, text);
    program.stage = glGetUniformLocation(program.name, "stage");
    program.area = glGetUniformLocation(program.name, "area");
    program.mapArea = glGetUniformLocation(program.name, "mapArea");
    program.parameters = glGetUniformLocation(program.name, "p");
    glUseProgram(program.name);
    // A sampler reads unit 0 unless told otherwise, so only the map's is set. Uniforms that a
    // program lacks have the location -1, which OpenGL silently ignores.
    glUniform1i(glGetUniformLocation(program.name, "second"), 1);
    glUniform4f(program.area, 0, 0, 1, 1);  // until a filter knows better
    return program;
}

// Takes the window's size once and doesn't follow a later resize. The depth buffer lets 3D scenes
// be drawn here as well.
OffscreenPicture::OffscreenPicture(const Ref<Window>& window)
    : _window(window), _width(window->width()), _height(window->height()) {
    glGenFramebuffers(1, &_framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer);
    glGenRenderbuffers(2, _buffers);
    const auto attach = [&](unsigned buffer, unsigned format, unsigned place) {
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorage(GL_RENDERBUFFER, format, _width, _height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    };
    attach(_buffers[0], GL_RGBA8, GL_COLOR_ATTACHMENT0);
    attach(_buffers[1], GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT);
    leave();
}

OffscreenPicture::~OffscreenPicture() {
    if (!enterContext(_window)) return;
    glDeleteFramebuffers(1, &_framebuffer);
    glDeleteRenderbuffers(2, _buffers);
}

void OffscreenPicture::enter() { glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer); }

void OffscreenPicture::leave() { glBindFramebuffer(GL_FRAMEBUFFER, 0); }

// Copies pixel for pixel onto whatever framebuffer is being drawn on. Binding that one for reading
// afterwards makes both bindings agree again.
void OffscreenPicture::show() const {
    int target = 0;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &target);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _framebuffer);
    glBlitFramebuffer(0, 0, _width, _height, 0, 0, _width, _height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, unsigned(target));
}

// Ends with the window's framebuffer bound, whichever was bound before.
Ref<Bitmap> OffscreenPicture::read() {
    enter();
    Pixels pixels{_width, _height, Bytes(std::size_t(_width) * _height * 4)};
    glReadPixels(0, 0, _width, _height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.rgba.data());
    leave();
    // OpenGL's rows begin at the bottom.
    const auto row = [&](int y) { return pixels.rgba.begin() + std::ptrdiff_t(y) * _width * 4; };
    // Swaps rows from the outside in: of five, 0 with 4 and 1 with 3, while the middle one stays.
    for (int y = 0; y < _height / 2; ++y) std::swap_ranges(row(y), row(y + 1), row(_height - 1 - y));
    return make<Bitmap>(std::move(pixels));
}

}  // namespace brinvale
