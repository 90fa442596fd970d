/*
 * Keeps a crossroad's done flag in step with its selected option, so setSelectedOption is the way
 * to change either.
 */
#include "client/model/map/CrossroadModel.h"

#include "base/Log.h"
#include "client/model/Reply.h"

namespace brinvale {

void CrossroadModel::updateFromServer(const XmlNode& item) {
    setSelectedOption(reply::text(item, "selected_option"));
    // An unknown destination is only logged: the selection stays and the crossroad counts as done.
    if (done() && selectedOptionIdx() < 0)
        log.warn("Crossroad {0} has no option that leads to \"{1}\"", {defId(), _selectedOption});
}

void CrossroadModel::setSelectedOption(std::string destDefId) {
    _selectedOption = std::move(destDefId);
    setDone(_selectedOption != CrossroadDefinition::NO_OPTION);
}

}  // namespace brinvale
