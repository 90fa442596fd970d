/*
 * Times one barrel by two clock triggers, one to sink and one to end.
 */
#include "client/model/barrel/BarrelModel.h"

#include "client/config/GameContext.h"
#include "client/service/connection/time/SynchronizedTime.h"

namespace brinvale {

void BarrelModel::init() {
    _clock = refOf(&context().synchronizedTime());
    // With a lifespan of 30 it sinks at 28 and ends at 30.
    _clock->addTrigger(on<&BarrelModel::sink>(this), _definition->lifespan() - UP_DOWN_TIME);
    _clock->addTrigger(on<&BarrelModel::end>(this), _definition->lifespan());
}

void BarrelModel::setClicked() {
    _clicked = true;
    // Drops the original triggers, or the barrel would sink a second time and end twice.
    removeTriggers();
    sink();
    _clock->addTrigger(on<&BarrelModel::end>(this), UP_DOWN_TIME);
}

void BarrelModel::removeTriggers() {
    _clock->removeTrigger(on<&BarrelModel::sink>(this));
    _clock->removeTrigger(on<&BarrelModel::end>(this));
}

}  // namespace brinvale
