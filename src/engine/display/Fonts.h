#pragma once

#include <memory>
#include <string>
#include <vector>

typedef struct _PangoContext PangoContext;

namespace brinvale {

/// The fonts for display texts: those that come with the game, in its folder "fonts", and the machine's.
class Fonts {
public:
    static const Fonts& instance();

    /// The families and full names of the game's own fonts.
    const std::vector<std::string>& embedded() const { return _embedded; }
    PangoContext* context() const { return _context.get(); }

private:
    Fonts();
    void embed(const std::string& file);

    std::vector<std::string> _embedded;
    std::shared_ptr<PangoContext> _context;
};

}  // namespace brinvale
