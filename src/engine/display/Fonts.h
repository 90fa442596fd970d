#pragma once

#include <memory>
#include <string>

typedef struct _PangoContext PangoContext;

namespace brinvale {

/// The fonts for display texts: those that come with the game, in its folder "fonts", and the machine's. A "*.conf"
/// file there may say, in fontconfig's way, which of them stands behind a name.
class Fonts {
public:
    static const Fonts& instance();

    PangoContext* context() const { return _context.get(); }

private:
    Fonts();
    void readRules(const std::string& file);
    void embed(const std::string& file);

    std::shared_ptr<PangoContext> _context;
};

}  // namespace brinvale
