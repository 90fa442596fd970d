/*
 * Keeps an offscreen framebuffer with colour and depth, up to twice the stage's size, and blends
 * it over the framebuffer that was bound before. The first enter() of a round remembers that
 * framebuffer and clears what the last round touched; further ones only add areas. leave() then
 * draws one large triangle per area, cut to it by the scissor.
 */
#include "engine/SmoothPicture.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/Graphics.h"
#include "engine/TexturePage.h"

namespace brinvale {

namespace {

// Needs no vertex buffer: the corners come out at (-1, -1), (3, -1) and (-1, 3), a triangle that
// covers the whole viewport.
constexpr std::string_view WHOLE_STAGE_SHADER = R"(
    EVEN out vec2 uv;
    void main() {
        uv = vec2(gl_VertexID == 1 ? 2 : 0, gl_VertexID == 2 ? 2 : 0);
        gl_Position = vec4(uv * 2.0 - 1.0, 0, 1);
    })";

// A pixel's middle is where four of the picture's meet: of these it shows the mean.
constexpr std::string_view MEAN_SHADER = R"(
    uniform sampler2D picture;
    EVEN in vec2 uv;
    out vec4 result;
    void main() { result = texture(picture, uv); })";

}  // namespace

SmoothPicture::~SmoothPicture() {
    release();
    // release() keeps the program for the next round, so it goes only here.
    if (_program && enterContext(_window)) glDeleteProgram(_program);
}

void SmoothPicture::allocate(int width, int height) {
    release();
    _width = width;
    _height = height;
    // A machine may take no picture that large; its edges stay hard.
    _scale = 2 * std::max(width, height) <= TexturePage::largestSide() ? 2 : 1;

    glActiveTexture(GL_TEXTURE0);
    _picture = createTexture(_scale * width, _scale * height);
    glGenRenderbuffers(1, &_depth);
    glBindRenderbuffer(GL_RENDERBUFFER, _depth);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT16, _scale * width, _scale * height);

    glGenFramebuffers(1, &_framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _picture, 0);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, _depth);
    // New storage holds undefined pixels, so the whole stage counts as drawn on, and the clear()
    // that follows in enter() wipes it.
    _areas = {{0, 0, double(width), double(height)}};
}

void SmoothPicture::release() {
    // The scale tells whether there is a picture. At zero a second call does nothing, and the next
    // enter() allocates again.
    if (std::exchange(_scale, 0) == 0 || !enterContext(_window)) return;
    glDeleteFramebuffers(1, &_framebuffer);
    glDeleteRenderbuffers(1, &_depth);
    glDeleteTextures(1, &_picture);
}

void SmoothPicture::enter(const Rect& area, int width, int height) {
    if (!std::exchange(_isEntered, true)) {
        // Has to be read before allocate(), which binds the new framebuffer.
        glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &_below);
        if (_scale == 0 || width != _width || height != _height) allocate(width, height);
        glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer);
        clear();
    }
    // No pixel lies in two of them, or it would be laid over twice.
    Rect whole = area;
    for (auto other = _areas.begin(); other != _areas.end();) {
        if (!whole.overlaps(*other)) {
            ++other;
            continue;
        }
        // The joined rectangle may reach areas that were already passed, so the search starts
        // over. Every join takes one area away, which ends it.
        whole = whole.joined(*other);
        _areas.erase(other);
        other = _areas.begin();
    }
    _areas.push_back(whole);

    glViewport(0, 0, _scale * width, _scale * height);
    setScissor(area, _scale);
}

void SmoothPicture::leave() {
    if (!std::exchange(_isEntered, false)) return;
    if (!_program) _program = linkProgram(WHOLE_STAGE_SHADER, MEAN_SHADER);
    glBindFramebuffer(GL_FRAMEBUFFER, unsigned(_below));
    glViewport(0, 0, _width, _height);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendEquation(GL_FUNC_ADD);
    // Colours count as already multiplied by their alpha. Where two of four pixels are opaque
    // white and two are empty, the mean is 0.5 in all channels, and half of what lies below shows
    // through.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, _picture);
    glUseProgram(_program);
    glBindVertexArray(0);
    for (const Rect& area : _areas) {
        setScissor(area, 1);
        glDrawArrays(GL_TRIANGLES, 0, 3);
    }
}

void SmoothPicture::setScissor(const Rect& area, int scale) const {
    glEnable(GL_SCISSOR_TEST);
    // OpenGL counts from the bottom, areas from the top: on a stage 600 high, an area that ends at
    // 150 starts at 450, or at 900 in a picture twice as large.
    glScissor(scale * int(area.x), scale * (_height - int(area.bottom())), scale * int(area.width),
              scale * int(area.height));
}

/// Scenes find it empty.
void SmoothPicture::clear() {
    // glClear obeys the masks and the scissor, so a mask left off by a scene would keep old
    // pixels.
    glColorMask(true, true, true, true);
    glDepthMask(true);
    glClearColor(0, 0, 0, 0);
    for (const Rect& area : _areas) {
        setScissor(area, _scale);
        glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    }
    _areas.clear();
}

}  // namespace brinvale
