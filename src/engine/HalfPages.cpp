/*
 * Keeps half-size copies of texture pages and draws one again only when its page has another
 * version. bind() expects the page to be bound already, since draw() asks OpenGL for the texture
 * to copy. tidy() counts the frames without a bind(), which sets the count back to 0.
 */
#include "engine/HalfPages.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/Graphics.h"
#include "engine/TexturePage.h"

namespace brinvale {

void HalfPages::bind(const std::shared_ptr<TexturePage>& page) {
    auto copy = std::ranges::find(_copies, page, [](const Copy& known) { return known.page.lock(); });
    if (copy == _copies.end()) copy = _copies.insert(copy, {page});
    if (std::exchange(copy->version, page->version()) != page->version()) draw(*copy, *page);
    copy->idleFrames = 0;
    glBindTexture(GL_TEXTURE_2D, copy->texture);
}

void HalfPages::draw(Copy& copy, const TexturePage& page) {
    // Rounded up, so 5 pixels become 3, and 1 stays 1 rather than 0.
    const int width = (page.width() + 1) / 2, height = (page.height() + 1) / 2;
    int original = 0, target = 0;
    // Asked before createTexture(), which puts the new texture in this one's place.
    glGetIntegerv(GL_TEXTURE_BINDING_2D, &original);
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &target);
    if (!copy.texture) copy.texture = createTexture(width, height, page.repeats());

    unsigned framebuffers[2];
    glGenFramebuffers(2, framebuffers);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffers[0]);
    glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, unsigned(original), 0);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffers[1]);
    glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, copy.texture, 0);
    const bool isCut = glIsEnabled(GL_SCISSOR_TEST);
    // The scissor would cut the copy too, so it is off for the blit and then as it was.
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(0, 0, page.width(), page.height(), 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    if (isCut) glEnable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_FRAMEBUFFER, unsigned(target));
    glDeleteFramebuffers(2, framebuffers);
}

void HalfPages::tidy() {
    constexpr int PATIENCE = 100;
    std::erase_if(_copies, [](Copy& copy) {
        // A copy outlasts 100 calls without a bind and goes at the next; one whose page is gone
        // goes at once. OpenGL's context must be current here, as it isn't entered.
        if (++copy.idleFrames <= PATIENCE && !copy.page.expired()) return false;
        glDeleteTextures(1, &copy.texture);
        return true;
    });
}

void HalfPages::release() {
    if (_copies.empty() || !enterContext(_window)) return;
    for (const Copy& copy : std::exchange(_copies, {})) glDeleteTextures(1, &copy.texture);
}

}  // namespace brinvale
