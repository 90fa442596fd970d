#pragma once

#include "base/Object.h"

namespace brinvale {

class DailyQuestModel;

/// For UIView::DAILY_QUESTS.
struct DailyQuestsData {
    Ref<DailyQuestModel> quest;
};

}  // namespace brinvale
