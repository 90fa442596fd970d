#pragma once

#include <memory>
#include <set>
#include <string>
#include <string_view>

typedef struct _PangoContext PangoContext;

namespace brinvale {

/// The fonts for display texts: those that come with the game, in its folder "fonts", and the machine's. A "*.conf"
/// file there may say, in fontconfig's way, which of them stands behind a name.
class Fonts {
public:
    static const Fonts& instance();

    PangoContext* context() const { return _context.get(); }

    /// Whether the game brings a font of exactly this name. For every other the machine has one, or something like it.
    bool isFontEmbedded(std::string_view name) const { return _embedded.contains(name); }

private:
    Fonts();
    void readRules(const std::string& file);
    void embed(const std::string& file);

    std::shared_ptr<PangoContext> _context;
    std::set<std::string, std::less<>> _embedded;
};

}  // namespace brinvale
