/*
 * Finds the bitmap font for a text format. GpuFonts groups its fonts by face, pick() counts the
 * request and looks up the face or the default one, and best() chooses among its fonts by outline
 * and size. The counts belong to the process, so all frameworks add to the same ones.
 */
#include "ui/gpu/GpuFonts.h"

#include <algorithm>

#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "ui/base/UITextFormat.h"
#include "ui/base/UITrace.h"

namespace brinvale {

namespace {

struct RequiredTextFormats {
    OrderedMap<std::string, int> requests;
};

int outlineIn(std::string_view name) {
    // What follows the first dash is read as the outline's size. A name without a dash has none.
    const std::size_t dash = name.find('-');
    return dash == std::string_view::npos ? 0 : parseLeadingInt(name.substr(dash + 1));
}

Ref<GpuBitmapFont> best(const std::vector<Ref<GpuBitmapFont>>& fonts, int size, bool outlined) {
    Ref<GpuBitmapFont> best;
    for (const auto& font : fonts) {
        if (font->hasOutline() != outlined) continue;
        const bool isLarge = font->size() >= size;
        // Large enough beats too small. With fonts of 12, 20 and 32, a size of 18 gets 20 and a
        // size of 40 gets 32. The comparisons include equality so that the later of two equal
        // sizes wins.
        if (!best || (isLarge != (best->size() >= size) ? isLarge
                      : isLarge                         ? font->size() <= best->size()
                                                        : font->size() >= best->size()))
            best = font;
    }
    return best;
}

}  // namespace

GpuBitmapFont::GpuBitmapFont(Ref<BitmapFont> letters, std::string_view name)
    : _letters(std::move(letters)), _outlineSize(outlineIn(name)) {}

void GpuFonts::add(const Ref<GpuBitmapFont>& font) {
    Fonts& fonts = _faces[font->fontFace()];
    if (std::ranges::find(fonts, font) == fonts.end()) fonts.push_back(font);
}

const GpuFonts::Fonts* GpuFonts::fontsOf(const std::string& face) const {
    if (const Fonts* fonts = _faces.find(face)) return fonts;
    if (_defaultFace.empty()) {
        uiTrace.warn("Missing font {0}, no default.", {face});
        return nullptr;
    }
    uiTrace.warn("Missing font {0}, using {1} instead.", {face, _defaultFace});
    return _faces.find(_defaultFace);
}

Ref<GpuBitmapFont> GpuFonts::pick(const UITextFormat& format, bool outlined) const {
    const std::string key = format.font() + "_" + toText(format.size()) + (outlined ? "_withFilter" : "");
    // Counted before the lookup, so requests that find no font are listed too.
    ++ProcessState::of<RequiredTextFormats>().requests[key];

    const Fonts* fonts = fontsOf(format.font());
    if (!fonts) return nullptr;
    auto font = best(*fonts, format.size(), outlined);
    if (!font && outlined) font = best(*fonts, format.size(), false);
    return font;
}

const OrderedMap<std::string, int>& GpuFonts::requiredTextFormats() {
    return ProcessState::of<RequiredTextFormats>().requests;
}

}  // namespace brinvale
