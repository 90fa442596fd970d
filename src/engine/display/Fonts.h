#pragma once

#include <memory>
#include <string>
#include <vector>

typedef struct _PangoContext PangoContext;

namespace brinvale {

/// The fonts for display texts: those that come with the game, in its folder "fonts", and the machine's. A "*.conf"
/// file there may say, in fontconfig's way, which of them stands behind a name.
class Fonts {
public:
    static const Fonts& instance();

    /// The families and full names of the game's own fonts.
    const std::vector<std::string>& embedded() const { return _embedded; }
    PangoContext* context() const { return _context.get(); }

private:
    Fonts();
    void readRules(const std::string& file);
    void embed(const std::string& file);

    std::vector<std::string> _embedded;
    std::shared_ptr<PangoContext> _context;
};

}  // namespace brinvale
