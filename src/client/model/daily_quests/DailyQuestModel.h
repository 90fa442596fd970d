#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/Signal.h"
#include "client/game/definition/live/DailyQuestLineDefinition.h"
#include "client/game/rules/GeneratedReward.h"

namespace brinvale {

/// One task of a running quest, with the figures of the server.
class DailyQuestTaskModel : public Object {
public:
    DailyQuestTaskModel(DailyQuestTaskDefinition definition, std::int32_t progress, std::int32_t requiredProgress)
        : _definition(std::move(definition)), _progress(progress), _requiredProgress(requiredProgress) {}

    const DailyQuestTaskDefinition& definition() const { return _definition; }
    const std::string& defId() const { return _definition.defId; }
    std::int32_t progress() const { return _progress; }
    std::int32_t requiredProgress() const { return _requiredProgress; }
    bool isFinished() const { return _progress >= _requiredProgress; }

    void updateProgres(std::int32_t progress);
    BrinvaleSignal<> onProgressUpdate;

private:
    DailyQuestTaskDefinition _definition;
    std::int32_t _progress;
    std::int32_t _requiredProgress;
};

/// The quest of a line that the player is on, or has collected.
class DailyQuestModel : public Object {
public:
    /// The quest is one of the line's.
    DailyQuestModel(Ref<DailyQuestLineDefinition> line, const DailyQuestDefinition& quest,
                    std::int32_t dailyQuestlinesFinished, bool done = false)
        : _line(std::move(line)), _quest(quest), _dailyQuestlinesFinished(dailyQuestlinesFinished), _done(done) {}

    // From the quest's item in the login or in a push.
    void createTasks(const XmlNode& item);
    void updateTasks(const XmlNode& item);

    const std::string& defId() const { return _quest.defId; }
    const std::string& chest() const { return _quest.chest; }
    std::int32_t orderId() const { return _quest.orderId; }
    const std::string& questlineId() const { return _line->defId(); }
    const std::string& questlineNameLoc() const { return _line->nameLoc(); }
    bool isDaily() const { return _line->isDaily(); }

    /// In the order in which they are shown.
    const std::vector<Ref<DailyQuestTaskModel>>& tasks() const { return _tasks; }
    std::int32_t totalTasks() const { return static_cast<std::int32_t>(_tasks.size()); }
    std::int32_t finishedTasks() const;
    bool isCollectable() const { return !_done && finishedTasks() == totalTasks(); }

    /// What is in the chest; the same every time for the same player.
    std::vector<Ref<GeneratedRewardData>> generateDailyQuestRewards(std::string_view pid, std::int32_t xpNext,
                                                                    std::int32_t playerLevel);
    /// The chest was collected.
    bool done() const { return _done; }
    void confirm() { _done = true; }

    /// After every push for this quest.
    BrinvaleSignal<> onUpdate;

private:
    void readSeed(const XmlNode& item);

    Ref<DailyQuestLineDefinition> _line;
    const DailyQuestDefinition& _quest;
    std::int32_t _dailyQuestlinesFinished;  // when this one began
    bool _done;
    std::vector<Ref<DailyQuestTaskModel>> _tasks;
    std::optional<double> _rewardSeed;
};

}  // namespace brinvale
