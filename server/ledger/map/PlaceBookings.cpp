// Sites, outposts, crossroads and contractors.

#include "client/game/definition/map/ContractorDefinition.h"
#include "client/game/definition/map/CrossroadDefinition.h"
#include "client/game/definition/map/OutpostDefinition.h"
#include "client/game/definition/map/UpgradeableDefiniton.h"
#include "client/game/enum/SourceType.h"
#include "client/game/rules/BussinessEquation.h"
#include "server/ledger/map/PlaceRows.h"

namespace brinvale {

namespace {

const UpgradeableDefiniton& kindOfSite(const Ledger& ledger, const Row& site) {
    return ledger.definition<UpgradeableDefiniton>(ObjectType::UPGRADEABLE, site.text("def_id"));
}

/// The row of a place that the player confirms. Goals are the client's to scale; but something must have arrived.
Row confirmedPlace(const Ledger& ledger, ObjectType kind, const Entry& task, std::string_view progress) {
    // `progress` is the name of the field in which arriveAt adds up what the ships bring: "crew"
    // for outposts, "progress" for sites and contractors.
    const Row row = placeRow(ledger, kind, task.text("def_id"));
    if (row.flag("done") || row.real(progress) <= 0)
        refuseTask("the " + std::string(kind.toString()) + " " + task.text("def_id") + " has nothing to confirm");
    return row;
}

void confirmSite(Ledger& ledger, const Entry& task) {
    const Row site = confirmedPlace(ledger, ObjectType::UPGRADEABLE, task, "progress");
    const UpgradeableDefiniton& kind = kindOfSite(ledger, site);
    const std::int32_t level = site.integer("level");
    // Reckoned from the level that was just finished, which is why `level` is read before the row
    // moves on.
    ledger.addXp(UpgradeableRules::xp(kind, level, LevelData::of(ledger.definitions(), ledger.level()).xpToShare()));
    // With a highest level of 3, confirming level 2 moves the site to 3 with no progress, and
    // confirming level 3 marks it done and leaves the level at 3. A site without a refresh time
    // gets a "confirmed_time" of 0, which refreshSite takes as not refreshing.
    if (level < kind.maxLevel())
        site.set("level", level + 1).set("progress", 0);
    else
        site.set("done", true).set("confirmed_time", kind.refreshTime() > 0 ? ledger.now() : 0);
    // Must come after the level is set, because scaleSite reads the level from the row.
    scaleSite(ledger, site);
    ledger.count("finish", ObjectType::UPGRADEABLE, kind.defId());
}

void refreshSite(Ledger& ledger, const Entry& task) {
    const Row site = placeRow(ledger, ObjectType::UPGRADEABLE, task.text("dest_id"));
    if (site.time("confirmed_time") <= 0) refuseTask("the upgradeable " + task.text("dest_id") + " isn't refreshing");
    // Without "done" ships may sail here again, and without "confirmed_time" a second refresh is
    // refused until the site has been finished once more. Level 1 has to be in the row before
    // scaleSite reads it.
    scaleSite(ledger, site.set("level", 1).set("progress", 0).erase("done").erase("confirmed_time"));
}

void hurrySiteRefresh(Ledger& ledger, const Entry& task) {
    const Row site = placeRow(ledger, ObjectType::UPGRADEABLE, task.text("dest_id"));
    // The price depends on the time that is left: confirmed at 1000 with a refresh time of 600, a
    // site at 1200 has 400 to go. This is reckoned before refreshSite, which erases
    // "confirmed_time".
    const std::int64_t end = site.time("confirmed_time") + kindOfSite(ledger, site).refreshTime();
    ledger.payGems(BussinessEquation::getRefreshSpeedupCost(saturated(static_cast<double>(end - ledger.now()))));
    refreshSite(ledger, task);
}

void confirmOutpost(Ledger& ledger, const Entry& task) {
    const Row row = confirmedPlace(ledger, ObjectType::OUTPOST, task, "crew").set("done", true);
    const auto& outpost = ledger.definition<OutpostDefinition>(ObjectType::OUTPOST, row.text("def_id"));
    // The experience follows the level that was stored when a ship was sent. A static outpost
    // loses that level at login, so the data of the player's present level is handed to orElse as
    // the fallback.
    const LevelData scale = LevelData::of(ledger.definitions(), row.integer("player_level"));
    ledger.addXp(OutpostRules::xp(outpost, scale.orElse(LevelData::of(ledger.definitions(), ledger.level()))));
    unlockTreasuresOf(ledger, outpost);
    ledger.count("finish", ObjectType::OUTPOST, outpost.defId());
}

void chooseAtCrossroad(Ledger& ledger, const Entry& task) {
    const auto& crossroad =
        ledger.definition<CrossroadDefinition>(ObjectType::CROSSROAD, task.text("crossroad_def_id"));
    const std::string choice = task.text("option_def_id");
    // A negative index means that the crossroad has no such option.
    if (crossroad.getOptionIdx(choice) < 0)
        refuseTask("the crossroad " + crossroad.defId() + " has no option " + choice);
    const Row row = ledger.state().block("crossroad").findOrAdd("def_id", crossroad.defId());
    // A choice is final, and sending the same option again is refused too. A stored NO_OPTION
    // counts as no choice yet.
    if (row.has("selected_option") && row.text("selected_option") != CrossroadDefinition::NO_OPTION)
        refuseTask("the choice at the crossroad " + crossroad.defId() + " is made");
    row.set("selected_option", choice);
}

void confirmContractorQuest(Ledger& ledger, const Entry& task) {
    const Row row = confirmedPlace(ledger, ObjectType::CONTRACTOR, task, "progress");
    const auto& contractor = ledger.definition<ContractorDefinition>(ObjectType::CONTRACTOR, row.text("def_id"));
    const std::int32_t questId = row.integer("quest_id");
    // Tested before anything is granted. Once quest 2 is paid, the row stands at quest 3 with no
    // progress, so the same task sent again is refused.
    if (task.whole("quest_id") != questId)
        refuseTask("the contractor " + contractor.defId() + " stands at quest " + toText(questId));
    grantPlaceRewards(ledger, rewardsOfTask(task), SourceType::REWARD);
    if (contractor.isLastContract(questId)) {
        row.set("done", true);
        unlockTreasuresOf(ledger, contractor);
        // These come on top of the task's rewards and are reckoned here, from the definition and
        // the level in the row, not taken from the client.
        grantPlaceRewards(ledger, ContractRules::finalRewards(contractor, row.integer("player_level")),
                          SourceType::REWARD);
    } else {
        // The next quest starts empty and at the player's present level; progress left over from
        // the last one isn't carried on.
        row.set("quest_id", questId + 1).set("progress", 0).set("player_level", ledger.level());
    }
    ledger.count("finish", ObjectType::CONTRACTOR, contractor.defId());
}

/// The client scales anew the sites where nothing is fetched yet, and forgets the level of places that are static.
void scalePlacesAtLogin(Ledger& ledger) {
    const DefinitionsDatabase& definitions = ledger.definitions();
    // Sites with progress keep their figures, so a goal doesn't move while it is being filled. The
    // test for a definition comes first because scaleSite looks it up.
    for (const Row& site : ledger.state().child("upgradeables").items())
        if (site.real("progress") == 0 && definitions.hasDefinition(ObjectType::UPGRADEABLE, site.text("def_id")))
            scaleSite(ledger, site);
    // The loop runs over all defined outposts, not just those the player has. findPlaceRow is used
    // because placeRow would add a row for each static one.
    for (const auto& outpost : definitions.listOf<OutpostDefinition>(ObjectType::OUTPOST))
        if (!outpost->isGenerated())
            findPlaceRow(ledger, ObjectType::OUTPOST, outpost->defId()).set("player_level", LevelData::NO_VALUE);
    for (const auto& contractor : definitions.listOf<ContractorDefinition>(ObjectType::CONTRACTOR))
        if (contractor->contractorType() != ContractorDefinition::GENERATED)
            findPlaceRow(ledger, ObjectType::CONTRACTOR, contractor->defId()).set("player_level", LevelData::NO_VALUE);
}

}  // namespace

void addPlaceBookings(Bookings& bookings) {
    bookings.actions.insert({
        {"confirm_upgradeable", confirmSite},
        {"reset_refresh_destination", refreshSite},
        {"speedup_refresh_destination", hurrySiteRefresh},
        {"confirm_outpost", confirmOutpost},
        {"choose_crossroad_option", chooseAtCrossroad},
        {"confirm_contractor_quest", confirmContractorQuest},
    });
    // Hooks for the login get the ledger alone, since no task stands behind them.
    bookings.atLogin.push_back(scalePlacesAtLogin);
}

}  // namespace brinvale
