/*
 * Gives each test place its own id from a process-wide counter, so that several made from one
 * definition keep separate index entries.
 */
#include "client/model/map/MapEditorLocationModel.h"

#include "base/Numbers.h"
#include "base/ProcessState.h"

namespace brinvale {

namespace {

struct MapEditorCounter {
    int made = 0;
};

}  // namespace

MapEditorLocationModel::MapEditorLocationModel(Ref<MapLocationDefinition> definition)
    : MapLocationModel(std::move(definition)),
      _uniqueId("mapEditorLocation" + toText(++ProcessState::of<MapEditorCounter>().made)) {}

}  // namespace brinvale
