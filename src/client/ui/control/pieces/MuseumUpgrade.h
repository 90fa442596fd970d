#pragma once

namespace brinvale {

class IView;
struct UpgradeMuseumDTO;

/// Shows the museum's places, coins and time, each with what the next level changes, in "lblLimitNumber" and
/// "lblLimitLevelNumber", "lblProfitNumber" and "lblProfitLevelNumber", "lblProfitDurationNumber" and
/// "lblProfitDurationNumberAdd". The last has a text of its own, with a "%s" for the sign and one for the time.
void showMuseumUpgrade(IView& view, const UpgradeMuseumDTO& upgrade);

}  // namespace brinvale
