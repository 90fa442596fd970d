#pragma once

#include <cstdint>
#include <glm/vec3.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Object.h"
#include "client/game/definition/Item.h"
#include "client/game/enum/ObjectType.h"
#include "client/game/utils/BuildingBounds.h"
#include "client/game/utils/Vector2D.h"

namespace brinvale {

/// One piece of the static game data: a building, a level, a path. Read once from its item in the definitions archive
/// and never changed afterwards.
class Definition : public Object {
public:
    /// Reads the item. Every kind reads the base part first, then its own fields.
    virtual void initBy(const Item& item, ObjectType objectType, std::string_view defId);

    const std::string& defId() const { return _defId; }
    ObjectType objectType() const { return _objectType; }
    const std::string& name() const { return _name; }

    /// "[BuildingDefinition id:3 name:Sawmill]"
    std::string toString() const;

    // How items write their values: each as the text of a child element. Nothing here fails; an absent element reads
    // like an empty text, and a text that isn't a number is 0 as an integer and not-a-number as a real.
    static double getValueNumber(const Item& item, FieldName field);
    static std::int32_t getValueInt(const Item& item, FieldName field);
    /// A moment in seconds of the server's clock.
    static std::int64_t getValueTime(const Item& item, FieldName field);
    static std::uint32_t getValueUint(const Item& item, FieldName field);
    static std::string getValueString(const Item& item, FieldName field);
    /// "1", or "true" in any letter case.
    static bool getValueBoolean(const Item& item, FieldName field);
    /// NULL_TYPE also for a text that no kind has: it, too, matches nothing.
    static ObjectType getValueType(const Item& item, FieldName field);
    /// "x,y,z"
    static glm::vec3 getValueVector3D(const Item& item, FieldName field);
    /// "x,y"; not-a-number twice when there is no comma.
    static Vector2D getVector2D(const Item& item, FieldName field);
    /// "left,right,top,bottom"
    static BuildingBounds getBuildingBounds(const Item& item, FieldName field);
    /// "x,y;x,y;"; an empty text is the one point (0, 0).
    static std::vector<Vector2D> getVector2Array(const Item& item, FieldName field);
    /// "a,b"; no list for an empty text.
    static std::optional<std::vector<std::string>> getValueArray(const Item& item, FieldName field);

protected:
    /// One point for every piece between semicolons, also for an empty one.
    static std::vector<Vector2D> pointsIn(std::string_view text);

private:
    std::string _defId;
    ObjectType _objectType;
    std::string _name;
};

}  // namespace brinvale
