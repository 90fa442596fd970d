#pragma once

#include "client/game/definition/Definition.h"

namespace brinvale {

/// A material: coins, gems, wood. Its id is one of those of Material.
class MaterialDefinition : public Definition {
public:
    void initBy(const Item& item, ObjectType objectType, std::string_view defId) override;

    std::uint32_t color() const { return _color; }
    /// The name of the icon.
    const std::string& texture() const { return _texture; }
    const std::string& nameLoc() const { return _nameLoc; }
    /// A commodity: it takes room in the storage.
    bool limited() const { return _limited; }
    /// The player may throw it away.
    bool disposable() const { return _disposable; }

private:
    std::uint32_t _color = 0;
    std::string _texture;
    std::string _nameLoc;
    bool _limited = false;
    bool _disposable = false;
};

}  // namespace brinvale
