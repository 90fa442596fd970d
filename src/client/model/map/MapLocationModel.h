#pragma once

#include <cstdint>
#include <glm/vec3.hpp>
#include <span>
#include <string>
#include <string_view>

#include "client/dispatcher/ContextEventDispatcher.h"
#include "client/game/definition/map/MapLocationDefinition.h"
#include "client/game/rules/map/Errand.h"
#include "client/model/IInteractable.h"

namespace brinvale {

class CaptainModel;
class ShipModel;

namespace MapLocationModelEvent {
inline constexpr std::string_view MOUSE_OVER = "MapLocationModelEvent.MOUSE_OVER";
inline constexpr std::string_view MOUSE_OUT = "MapLocationModelEvent.MOUSE_OUT";
}  // namespace MapLocationModelEvent

/// A place on the world map. Its registry owns it, changes it and tells of the changes.
class MapLocationModel : public ContextEventDispatcher, public IInteractable, public INotification {
public:
    void init() override;

    ObjectType objectType() const override { return _definition->objectType(); }
    const std::string& defId() const { return _definition->defId(); }
    /// Its key in the registry.
    virtual std::string uniqueId() const { return defId(); }
    /// The server's instance, for kinds that have one.
    virtual std::string objectId() const { return "0"; }
    const std::string& name() const { return _definition->name(); }
    const std::string& nameLoc() const { return _definition->nameLoc(); }
    const std::string& eventId() const { return _definition->eventId(); }
    std::string toString() const;

    // A voyage there.
    virtual std::int32_t sailors() const { return _definition->getSailors(); }
    std::int32_t getTravelTime(std::int32_t level = 1) const { return _definition->getTravelTime(level); }
    virtual bool speedupable() const { return _definition->speedupable(); }
    std::int32_t slots() const { return _definition->slots(); }
    /// What is fetched or brought, and how much of it for one unit of a ship's capacity.
    virtual std::string materialId() const { return "0"; }
    virtual std::int32_t materialKoef() const { return 1; }
    /// What comes home takes room in the storage.
    virtual bool givesCommodity() const { return false; }

    /// What it wants of a ship now, and what it wanted of one that is under way.
    Errand::Kind errandKind() const { return errand().kind; }
    Errand::Kind errandKindOf(const ShipModel& ship) const;
    /// Whether the ship's voyage, begun at that level of the place, costs the captain a charge.
    bool chargeCaptain(const ShipModel& ship, const CaptainModel& captain, std::int32_t targetLevel) const;
    /// Whether the captain would help on a voyage now. `value` is what the player has of the material, or of sailors.
    virtual bool isCaptainUsable(const ShipModel& ship, const CaptainModel& captain, double value) const;

    // The way to its goal, in units of load, or in sailors; 0 for kinds without one.
    virtual std::int32_t progress() const { return 0; }
    virtual std::int32_t goalProgress() const { return 0; }
    virtual void updateProgress(std::int32_t value);
    /// What ships are bringing that haven't come half way; for wrecks and treasures, how many ships.
    std::int32_t progressOnTheWay() const { return _progressOnTheWay; }
    /// Less than 0 takes away.
    void addProgressOnTheWay(std::int32_t amount);
    /// No further ship needs to go.
    virtual bool isFinalProgressOnTheWay() const { return false; }
    /// The goal is reached, and the reward waits for the player.
    virtual bool confirmationPending() const { return false; }
    virtual void confirm(std::int64_t timestamp) { _confirmTime = timestamp; }
    virtual bool done() const { return _done; }
    virtual void setDone(bool done) { _done = done; }
    /// Scales its figures to the player anew.
    virtual void updateStats() {}

    /// It is finished, and waits to begin anew.
    bool isRefreshing() const { return _definition->refreshTime() > 0 && _confirmTime > 0 && done(); }
    std::int64_t refreshEndTime() const { return _confirmTime + _definition->refreshTime(); }
    virtual void refresh(bool speedup);
    /// The last refresh was bought.
    bool refreshSpeedup() const { return _refreshSpeedup; }

    /// Whether the map shows it now.
    virtual bool isShown() const { return !isHidden() && !done(); }
    /// Once shown, it stays, whatever comes.
    virtual bool isLasting() const { return false; }
    virtual bool standsAboveFog() const { return false; }
    bool isHidden() const { return _isHidden; }
    void setHidden(bool isHidden) { _isHidden = isHidden; }
    /// It is shown, but can't be used before its time.
    bool isLocked() const { return _isLocked; }
    void setLocked(bool isLocked) { _isLocked = isLocked; }
    std::int64_t unlockTime() const { return _definition->unlockTime(); }

    // On the map: its centre, its size and its edges.
    const std::string& atlas() const { return _definition->atlas(); }
    const std::string& texture() const { return _definition->texture(); }
    double isoX() const { return _isoX; }
    double isoY() const { return _isoY; }
    std::int32_t isoWidth() const { return _definition->isoWidth(); }
    std::int32_t isoHeight() const { return _definition->isoHeight(); }
    std::int32_t left() const;
    std::int32_t right() const;
    std::int32_t top() const;
    std::int32_t bottom() const;
    /// Its size, at its centre.
    Rect bounds() const override;
    /// Takes the upper left corner.
    void updatePosition(double posX, double posY);

    /// nullptr when it has no route.
    virtual const MapLocationPath* getPath() const { return _definition->getPath(); }
    std::span<const Vector2D> points() const;
    bool drawPath() const { return _drawPath && isDestination(); }
    void setDrawPath(bool drawPath) { _drawPath = drawPath; }
    /// Draws its route if it is the place named, or if the id is empty.
    void showPathForLocation(std::string_view uniqueId, ObjectType objectType);

    // The highlight; each change is told once.
    void over();
    void out();

    // The crate that a ship brings home from here.
    const std::string& cargoModelName() const { return _crate.modelName; }
    glm::vec3 cargoMinBounds() const { return -cargoMaxBounds(); }
    glm::vec3 cargoMaxBounds() const { return {2 * _crate.maxX, 2 * _crate.maxY, _crate.maxZ}; }

    NotificationType notifType() const override { return NotificationType::ALERT; }
    std::int32_t notifId() const override;
    std::int32_t versionId() const override { return _definition->versionId(); }
    std::int32_t notifEventId() const override { return _definition->notifEventId(); }

protected:
    struct Crate {
        std::string modelName = "crate";
        float maxX = 20, maxY = 20, maxZ = 56;
    };

    explicit MapLocationModel(Ref<MapLocationDefinition> definition);
    MapLocationModel(Ref<MapLocationDefinition> definition, Crate crate);

    /// For each kind's own definition().
    template <class T>
    const T& definitionAs() const {
        return static_cast<const T&>(*_definition);
    }

    /// Whether ships sail there.
    virtual bool isDestination() const { return true; }
    // What it wants of a ship now, and what it wanted of one that left for it at that level.
    virtual Errand errand() const { return {}; }
    virtual Errand errandOf(const ShipModel& ship, std::int32_t targetLevel) const;
    /// What is neither there nor on the way.
    double remaining() const { return static_cast<double>(goalProgress()) - progress() - _progressOnTheWay; }
    /// How much the next ship could usefully carry, when the player has so much.
    virtual double wanted(double available) const;

    std::int64_t _confirmTime = 0;  ///< 0 while it isn't confirmed

private:
    Ref<MapLocationDefinition> _definition;
    Crate _crate;
    double _isoX = 0, _isoY = 0;
    std::int32_t _progressOnTheWay = 0;
    bool _drawPath = true;
    bool _isLocked = false;
    bool _isHidden = false;
    bool _done = false;
    bool _refreshSpeedup = false;
    bool _isOver = false;
};

}  // namespace brinvale
