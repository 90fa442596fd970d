#include "engine/SmoothPicture.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/Graphics.h"

namespace brinvale {

namespace {

constexpr std::string_view WHOLE_STAGE_SHADER = R"(
    void main() { gl_Position = vec4(gl_VertexID == 1 ? 3 : -1, gl_VertexID == 2 ? 3 : -1, 0, 1); })";

constexpr std::string_view SAME_PIXEL_SHADER = R"(
    uniform sampler2D picture;
    out vec4 result;
    void main() { result = texelFetch(picture, ivec2(gl_FragCoord.xy), 0); })";

}  // namespace

SmoothPicture::~SmoothPicture() {
    release();
    if (_program && enterContext(_window)) glDeleteProgram(_program);
}

void SmoothPicture::allocate(int width, int height, int samples) {
    release();
    _width = width;
    _height = height;
    _samples = samples;
    int most = 0, below = 0;
    glGetIntegerv(GL_MAX_SAMPLES, &most);
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &below);

    glGenFramebuffers(2, _framebuffers);
    glGenRenderbuffers(2, _buffers);
    glBindFramebuffer(GL_FRAMEBUFFER, _framebuffers[DRAWN]);
    const auto attach = [&](unsigned buffer, unsigned format, unsigned place) {
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, std::min(samples, most), format, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    };
    attach(_buffers[0], GL_RGBA8, GL_COLOR_ATTACHMENT0);
    attach(_buffers[1], GL_DEPTH_COMPONENT16, GL_DEPTH_ATTACHMENT);
    glDisable(GL_SCISSOR_TEST);
    clear();

    glBindFramebuffer(GL_FRAMEBUFFER, _framebuffers[SETTLED]);
    glActiveTexture(GL_TEXTURE0);
    glGenTextures(1, &_settled);
    glBindTexture(GL_TEXTURE_2D, _settled);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _settled, 0);
    glBindFramebuffer(GL_FRAMEBUFFER, unsigned(below));
}

void SmoothPicture::release() {
    if (std::exchange(_samples, 0) == 0 || !enterContext(_window)) return;
    glDeleteTextures(1, &_settled);
    glDeleteRenderbuffers(2, _buffers);
    glDeleteFramebuffers(2, _framebuffers);
}

void SmoothPicture::enter(const Rect& area, int width, int height, int samples) {
    if (!_program) _program = linkProgram(WHOLE_STAGE_SHADER, SAME_PIXEL_SHADER);
    if (width != _width || height != _height || samples != _samples) allocate(width, height, samples);
    if (_areas.empty()) {
        glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &_below);
        glBindFramebuffer(GL_FRAMEBUFFER, _framebuffers[DRAWN]);
    }
    // No pixel lies in two of them, or it would be laid over twice.
    Rect whole = area;
    for (auto other = _areas.begin(); other != _areas.end();) {
        if (!whole.overlaps(*other)) {
            ++other;
            continue;
        }
        whole = whole.joined(*other);
        _areas.erase(other);
        other = _areas.begin();
    }
    _areas.push_back(whole);
}

void SmoothPicture::leave() {
    if (_areas.empty()) return;
    const auto forEachArea = [this](const auto& act) {
        for (const Rect& area : _areas) {
            const int left = int(area.x), bottom = _height - int(area.bottom());
            const int width = int(area.width), height = int(area.height);
            glScissor(left, bottom, width, height);
            act(left, bottom, left + width, bottom + height);
        }
    };
    glEnable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _framebuffers[DRAWN]);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _framebuffers[SETTLED]);
    forEachArea([](int left, int bottom, int right, int top) {
        glBlitFramebuffer(left, bottom, right, top, left, bottom, right, top, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    });
    // The next scenes find it empty.
    glBindFramebuffer(GL_FRAMEBUFFER, _framebuffers[DRAWN]);
    forEachArea([](auto...) { clear(); });

    glBindFramebuffer(GL_FRAMEBUFFER, unsigned(_below));
    glViewport(0, 0, _width, _height);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendEquation(GL_FUNC_ADD);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, _settled);
    glUseProgram(_program);
    glBindVertexArray(0);
    forEachArea([](auto...) { glDrawArrays(GL_TRIANGLES, 0, 3); });
    _areas.clear();
}

void SmoothPicture::clear() {
    glColorMask(true, true, true, true);
    glDepthMask(true);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

}  // namespace brinvale
