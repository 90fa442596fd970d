#pragma once

#include <string_view>
#include <vector>

#include "client/model/daily_quests/DailyQuestModel.h"

namespace brinvale {

/// The player's quests, in the order in which they came. The server counts their tasks and brings each next one.
class DailyQuestsModel : public Object {
public:
    enum Change { CONFIRMED = 1, UPDATED = 2, ADDED = 3 };

    void read(const XmlNode& reply);

    /// The first that isn't done: the one that the player is shown.
    Ref<DailyQuestModel> getActiveQuestLine() const;
    Ref<DailyQuestModel> getQuestLine(std::string_view lineDefId, std::string_view defId) const;

    /// Takes a pushed "quest": the progress of one that is known, or a new one.
    void updateQuestTask(const XmlNode& pushed);
    /// The player has collected the chest. A daily quest goes, so that it can come again; any other stays, as done.
    void confirmDailyQuestLine(std::string_view lineDefId, std::string_view defId);

    BrinvaleSignal<Change> onUpdate;

protected:
    void onDispose() override;

private:
    bool addQuestLine(const XmlNode& item);

    std::vector<Ref<DailyQuestModel>> _quests;
    std::int32_t _dailyQuestlinesFinished = 0;
};

}  // namespace brinvale
