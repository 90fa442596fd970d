/*
 * Copies the points of a parsed curve and takes its legs in both directions, from 0 to
 * segmentCount() for the way out and reversed for the way home.
 */
#include "client/game/definition/map/MapLocationPath.h"

namespace brinvale {

MapLocationPath::MapLocationPath(const BezierPath& path)
    : _points(path.points()), _fromCity(path.leg(0, path.segmentCount())), _toCity(path.leg(path.segmentCount(), 0)) {}

}  // namespace brinvale
