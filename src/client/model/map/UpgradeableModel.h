#pragma once

#include "client/game/definition/map/UpgradeableDefiniton.h"
#include "client/model/map/MapLocationModel.h"

namespace brinvale {

/// A site where ships fetch a material. What they fetch counts towards its next level.
class UpgradeableModel : public MapLocationModel {
public:
    explicit UpgradeableModel(Ref<UpgradeableDefiniton> definition) : MapLocationModel(std::move(definition)) {}

    // The figures of any level of a site, for the player as they are now.
    static std::int32_t getSailors(const UpgradeableDefiniton& definition, std::int32_t locationLevel);
    static std::int32_t getMaterialKoef(const UpgradeableDefiniton& definition, std::int32_t locationLevel);
    static std::int32_t getGoalProgress(const UpgradeableDefiniton& definition, std::int32_t locationLevel);

    /// Takes its item of the login.
    void updateFromServer(const XmlNode& item);
    void updateStats() override;

    const UpgradeableDefiniton& definition() const { return definitionAs<UpgradeableDefiniton>(); }
    std::int32_t level() const { return _level; }
    std::int32_t maxLevel() const { return definition().maxLevel(); }
    bool depletable() const { return definition().depletable(); }
    bool isUnlimited() const { return _level == maxLevel() && !depletable(); }
    const UpgradeableLevelDefiniton& levelDefinition() const { return definition().getLevel(_level); }

    std::int32_t sailors() const override { return _sailors ? _sailors : levelDefinition().sailors; }
    std::int32_t materialKoef() const override;
    std::string materialId() const override { return definition().materialId(); }
    bool givesCommodity() const override { return definition().givesCommodity(); }
    bool isCaptainUsable(const ShipModel& ship, const CaptainModel& captain, double value) const override;

    std::int32_t progress() const override { return _progress; }
    std::int32_t goalProgress() const override { return _goalProgress ? _goalProgress : levelDefinition().amount; }
    void updateProgress(std::int32_t value) override;
    bool isFinalProgressOnTheWay() const override;
    bool confirmationPending() const override;
    bool isShown() const override { return !isHidden() && (!done() || isRefreshing()); }
    /// Goes on to the next level; the last one finishes the site.
    void confirm(std::int64_t timestamp) override;
    void refresh(bool speedup) override;
    /// For confirming the current level.
    std::int32_t getXp(std::int32_t xpNext) const;

protected:
    Errand errand() const override { return {Errand::FETCH, sailors(), materialKoef()}; }
    Errand errandOf(const ShipModel& ship, std::int32_t targetLevel) const override;
    double wanted(double available) const override;

private:
    std::int32_t _level = 1;
    std::int32_t _progress = 0;
    // Of the current level; while one is 0, the level's plain figure counts.
    std::int32_t _materialKoef = 0;
    std::int32_t _goalProgress = 0;
    std::int32_t _sailors = 0;
};

}  // namespace brinvale
