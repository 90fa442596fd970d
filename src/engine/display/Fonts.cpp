#include "engine/display/Fonts.h"

#include <fontconfig/fontconfig.h>
#include <pango/pangocairo.h>

#include "base/Log.h"
#include "platform/Platform.h"

#ifdef __SANITIZE_ADDRESS__
// Fontconfig keeps its fonts by their distance in memory, which the sanitizer doesn't recognise as holding them.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig"; }
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }
// The sanitizer guesses the size of a loaded library's thread-local block from its address, and now and then dies of a
// wrong guess while it looks for leaks.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }
#endif

namespace brinvale {

const Fonts& Fonts::instance() {
    static const Fonts fonts;
    return fonts;
}

Fonts::Fonts() {
    const Folder& files = platform().files().application();
    if (files.isFolder("fonts"))
        for (const auto& name : files.listNow("fonts")) {
            const std::string file = files.locate("fonts/" + name);
            if (name.ends_with(".conf"))
                readRules(file);
            else
                embed(file);
        }

    PangoFontMap* map = pango_cairo_font_map_new();
    // Units are pixels, and texts keep their shape at every scale.
    pango_cairo_font_map_set_resolution(PANGO_CAIRO_FONT_MAP(map), 72);
    _context.reset(pango_font_map_create_context(map), g_object_unref);
    g_object_unref(map);
    cairo_font_options_t* options = cairo_font_options_create();
    cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
    cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
    cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
    pango_cairo_context_set_font_options(_context.get(), options);
    cairo_font_options_destroy(options);
    pango_context_set_round_glyph_positions(_context.get(), FALSE);
}

void Fonts::readRules(const std::string& file) {
    const auto* path = reinterpret_cast<const FcChar8*>(file.c_str());
    if (!FcConfigParseAndLoad(FcConfigGetCurrent(), path, FcTrue)) log.warn("Not rules for fonts: {0}", {file});
}

void Fonts::embed(const std::string& file) {
    const auto* path = reinterpret_cast<const FcChar8*>(file.c_str());
    int faces = 0;
    FcPattern* font = FcFreeTypeQuery(path, 0, nullptr, &faces);
    if (!font || !FcConfigAppFontAddFile(nullptr, path)) log.warn("Not a font: {0}", {file});
    if (!font) return;
    FcChar8* name = nullptr;
    for (int i = 0; FcPatternGetString(font, FC_FAMILY, i, &name) == FcResultMatch; ++i)
        _embedded.insert(reinterpret_cast<const char*>(name));
    FcPatternDestroy(font);
}

}  // namespace brinvale
