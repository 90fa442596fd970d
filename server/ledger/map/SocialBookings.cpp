/*
 * Keeps the player's social contracts and the gifts that follow them. A task tops the open
 * contracts up to a limit, another marks one as done, pays it and may add a trade report, and a
 * third pays the reports and removes them. New rows go into the ledger's state and, as copies,
 * into what is pushed. A done contract keeps its row until no sent ship has it as its target,
 * which is checked after a collection. The task names are tied to these functions in
 * addSocialBookings.
 */
#include "server/ledger/map/SocialBookings.h"

#include <algorithm>

#include "client/game/utils/Texts.h"
#include "client/game/utils/Utils.h"
#include "server/ledger/map/PlaceRows.h"

namespace brinvale {

namespace {

/// Of a player who never collects them.
constexpr std::size_t MOST_REPORTS = 50;

/// One of the rows, by the player's dice; none of none.
Row anyRowOf(const Ledger& ledger, const std::vector<Row>& rows) {
    // The empty case must come first: without rows the roll would run from 0 to -1 and index
    // nothing. Four rows roll from 0 to 3.
    return rows.empty() ? Row() : rows[ledger.roll(0, static_cast<std::int32_t>(rows.size()) - 1)];
}

/// The items of a list of harbour.xml whose level the player has.
std::vector<Row> rowsWithinLevel(const Ledger& ledger, const Row& list) {
    // The vector is a local one, so erasing drops a row from this choice and leaves the figures as
    // they are. A row that asks for exactly the player's level stays.
    std::vector<Row> rows = list.items();
    std::erase_if(rows, [&](const Row& row) { return row.integer("req_level") > ledger.level(); });
    return rows;
}

// Draws the wish, the asker and the reward before it appends anything, so that a failed draw
// leaves no half-filled contract behind.
void addSocialContract(Ledger& ledger, const Row& figures, std::int64_t activate) {
    const Row wish = anyRowOf(ledger, rowsWithinLevel(ledger, figures.child("wishes")));
    const Row asker = anyRowOf(ledger, ledger.figures("friends").items());
    const PlaceRewards reward = drawFromFigures(ledger, figures.child("pay"), 1);
    if (!wish || !asker || reward.empty()) return;

    const LevelData scale = scaleOfFigures(ledger);
    // The same number of loads scales both the goods asked for and the reward, so a larger
    // contract pays in proportion: 3 loads with a drawn reward of 40 pay 120. The sailors don't
    // depend on it.
    const double loads = ledger.roll(figures.integer("loads_min"), figures.integer("loads_max"));
    const Row contract = ledger.state().block("social_contract").append();
    contract.set("def_id", asker.text("place")).set("inst_id", nextPlaceId(ledger)).set("activate", activate);
    contract.set("material_id", wish.text("material_id")).set("material_koef", wish.integer("material_koef"));
    contract.set("amount", Utils::roundTo(loads * scale.medianCapacity * wish.real("share"), 5));
    contract.set("sailors", Utils::roundTo(scale.medianCrew * figures.real("crew_share"), 1));
    contract.set("reward_type", reward[0]->objectTypeStr()).set("reward_id", reward[0]->defId());
    contract.set("reward_amount", reward[0]->amount() * loads);
    contract.set("friend_id", asker.text("friend_id")).set("friend_fb_game_id", asker.text("game_fb_id"));
    contract.set("friend_first_name", asker.text("first_name")).set("friend_last_name", asker.text("last_name"));
    ledger.push().block("social_contract").appendCopy(contract);
}

// Only contracts that aren't done count towards the limit, so finished ones that still wait for
// their ships don't hold up new ones.
void regenerateSocialContracts(Ledger& ledger, const Entry&) {
    const Row figures = ledger.figures("social_contracts");
    const auto open = std::ranges::count_if(ledger.state().child("social_contract").items(),
                                            [](const Row& contract) { return !contract.flag("done"); });
    // The place in the row sets the delay. With 2 open, a limit of 5 and 60 apart, the new ones
    // activate 120, 180 and 240 after now; with none open the first activates at once.
    for (std::int64_t place = open; place < figures.integer("most"); ++place)
        addSocialContract(ledger, figures, ledger.now() + place * figures.integer("apart"));

    // The next time moves on even when nothing was added, and state and push get the same value.
    const std::int64_t next = ledger.now() + figures.integer("interval");
    ledger.state().set("next_social_contract", next);
    ledger.push().set("next_social_contract", next);
}

/// The friend sends something back.
void addTradeReport(Ledger& ledger, const Row& contract) {
    const Row reports = ledger.state().block("social_contract_reward");
    // Checked before the draw: with 49 reports another is added, with 50 the gift is dropped
    // without a word and the contract still counts as finished.
    if (reports.items().size() >= MOST_REPORTS) return;
    for (const auto& gift : drawFromFigures(ledger, ledger.figures("social_contracts").child("thanks"), 1)) {
        const Row report = reports.append().set("inst_id", nextPlaceId(ledger));
        report.set("type", gift->objectTypeStr()).set("def_id", gift->defId()).set("amount", gift->amount());
        for (const char* field : {"friend_id", "friend_first_name", "friend_last_name", "friend_fb_game_id"})
            report.set(field, contract.text(field));
        ledger.push().block("social_contract_reward").appendCopy(report);
    }
}

void confirmSocialContract(Ledger& ledger, const Entry& task) {
    const Row contract = ledger.instance("social_contract", task.text("inst_id"));
    // Asked before anything is changed, since the row outlives its confirmation and a second one
    // would otherwise pay again.
    if (contract.flag("done")) refuseTask("the social contract " + task.text("inst_id") + " is confirmed already");
    contract.set("done", true);
    ledger.grantGoods(contract.kind("reward_type"), contract.text("reward_id"), contract.integer("reward_amount"));
    addTradeReport(ledger, contract);
    ledger.count("finish", ObjectType::SOCIAL_CONTRACTOR, contract.text("def_id"));
}

void confirmTradeReports(Ledger& ledger, const Entry& task) {
    if (!task.has("inst_ids")) return;
    // Held in a variable of its own, so that views into the text stay valid through the loop.
    const std::string ids = task.text("inst_ids");
    for (const std::string_view id : split(ids, ',')) {
        const Row report = ledger.instance("social_contract_reward", id);
        const ObjectType type = report.kind("type");
        // A report of another type is removed without a grant.
        if (type == ObjectType::MATERIAL || type == ObjectType::XP)
            ledger.grant(type, report.text("def_id"), report.integer("amount"));
        report.remove();
    }
}

/// A login drops a ship whose contract is gone, so a finished one stays until its last ship is unloaded.
void forgetFinishedSocialContracts(Ledger& ledger) {
    const std::vector<Row> ships = ledger.state().child("ship").items();
    for (const Row& contract : ledger.state().child("social_contract").items()) {
        // A ship counts only once it is sent; one that merely names the contract as its target
        // doesn't keep it.
        const auto sailsForIt = [&](const Row& ship) {
            return ship.time("sent") > 0 && ship.text("type") == "social_contract" &&
                   ship.text("target_id") == contract.text("inst_id");
        };
        if (contract.flag("done") && std::ranges::none_of(ships, sailsForIt)) contract.remove();
    }
}

}  // namespace

std::string friendListOf(const XmlNode& figures) {
    std::string list;
    // Without any friends the reply is still a whole element, only an empty one.
    for (const XmlNode person : figures.child("friends").children("item")) list += person.write();
    return "<friend>" + list + "</friend>";
}

void addSocialBookings(Bookings& bookings) {
    bookings.actions.insert({
        {"regenerate_social_contracts", regenerateSocialContracts},
        {"confirm_social_contract", confirmSocialContract},
        {"confirm_social_contract_rewards", confirmTradeReports},
    });
    bookings.afterCollection.push_back(forgetFinishedSocialContracts);
    for (const char* block : {"social_contract", "social_contract_reward"}) bookings.pushes[block] = keepPushedItems;
}

}  // namespace brinvale
