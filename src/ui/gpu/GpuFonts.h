#pragma once

#include <string_view>
#include <vector>

#include "base/OrderedMap.h"
#include "engine/BitmapFont.h"

namespace brinvale {

class UITextFormat;

/// A bitmap font of a UI package. "Quicksand-2" has letters with an outline of two pixels drawn into them.
class GpuBitmapFont : public Object {
public:
    GpuBitmapFont(Ref<BitmapFont> letters, std::string_view name);

    const Ref<BitmapFont>& letters() const { return _letters; }
    const std::string& fontFace() const { return _letters->face(); }
    int size() const { return _letters->size(); }
    int outlineSize() const { return _outlineSize; }
    bool hasOutline() const { return _outlineSize > 0; }

private:
    Ref<BitmapFont> _letters;
    int _outlineSize;
};

/// The fonts of one framework by their faces, and which of them a text is best drawn with.
class GpuFonts {
public:
    void add(const Ref<GpuBitmapFont>& font);
    void clear() { _faces.clear(); }

    /// Takes the place of faces that aren't there.
    void setDefaultFace(const std::string& face) { _defaultFace = face; }

    /// The smallest font that is large enough, else the largest there is; of two alike the one that came last. A text
    /// that wants an outline makes do without one, but none gets an outline that it doesn't want.
    Ref<GpuBitmapFont> pick(const UITextFormat& format, bool outlined) const;

    /// How often each face and size was asked for in this run: "Quicksand_24", "Quicksand_24_withFilter". For testers.
    static const OrderedMap<std::string, int>& requiredTextFormats();

private:
    using Fonts = std::vector<Ref<GpuBitmapFont>>;
    const Fonts* fontsOf(const std::string& face) const;

    OrderedMap<std::string, Fonts> _faces;
    std::string _defaultFace;
};

}  // namespace brinvale
