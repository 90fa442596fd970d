#pragma once

#include <string>
#include <vector>

#include "client/model/social_contract/SocialContractsModel.h"

// What the buildings' windows are opened with. UIView::STORAGE and UIView::MUSEUM need nothing.

namespace brinvale {

class BuildingModel;

/// For UIView::BUILDING_INFO, UIView::BUILDING_UPGRADE, UIView::REFINERY and UIView::MUSEUM_PRODUCTION.
struct BuildingWindowData {
    Ref<BuildingModel> building;
};

/// For UIView::BUILD_AREA_BUY.
struct BuildAreaBuyData {
    std::string defId;
};

/// For UIView::TRADE_REPORT.
struct TradeReportData {
    std::vector<SocialContractRewardModel> rewards;
};

}  // namespace brinvale
