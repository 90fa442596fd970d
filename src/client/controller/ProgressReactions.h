#pragma once

#include <vector>

#include "base/Object.h"
#include "client/dispatcher/EventMap.h"

namespace brinvale {

class Announcer;
class GlobalContractorModel;
struct BuildablesModelEvent;
struct ContractorsModelEvent;
struct EventsModelEvent;
struct GlobalContractorsModelEvent;
struct LostTreasuresModelEvent;
struct MapModelEvent;
struct OffersModelEvent;
struct OutpostsModelEvent;
struct PlayerModelEvent;
struct SocialContractsModelEvent;
struct VesselsModelEvent;

/// The part of the models' controller that carries progress and content from one model to the others: what a level, a
/// finished place or a seasonal event brings, and the badges on all that is new.
class ProgressReactions : public Object {
public:
    explicit ProgressReactions(Ref<Announcer> announcer) : _announcer(std::move(announcer)) {}
    void init() override;
    /// When every model is filled.
    void start();

protected:
    void onDispose() override;

private:
    void onLevelChanged(const PlayerModelEvent& event);
    void addLostTreasure();
    void onLostTreasureAdded(const LostTreasuresModelEvent& event);
    void onBuildingsAdded(const BuildablesModelEvent& event);

    void onBoatFinishedTurn(const VesselsModelEvent& event);
    void onShipAdded(const VesselsModelEvent& event);
    void onRotatedCaptains();
    void onOfferShipAdded(const OffersModelEvent& event);

    void onContractConfirmed(const ContractorsModelEvent& event);
    void onContractorsShown(const ContractorsModelEvent& event);
    void onGlobalContractorsShown(const GlobalContractorsModelEvent& event);
    void onGlobalContractConfirmed(const GlobalContractorsModelEvent& event);
    static void generateObjectives(const std::vector<Ref<GlobalContractorModel>>& contractors);
    void onOutpostConfirmed(const OutpostsModelEvent& event);
    void onOutpostsAdded(const OutpostsModelEvent& event);
    void onSocialContractsDue();
    void onSocialContractsChanged(const SocialContractsModelEvent& event);
    void onLocationsShown(const MapModelEvent& event);
    void onLocationsConfirmed(const MapModelEvent& event);
    void onLocationsRefreshed(const MapModelEvent& event);

    void onEventsActivated(const EventsModelEvent& event);
    void onEventsDeactivated(const EventsModelEvent& event);
    static void setupBarrel();

    Ref<Announcer> _announcer;
    EventMap _eventMap;
};

}  // namespace brinvale
