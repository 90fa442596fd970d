/*
 * Books the offers that a player activates and what is bought from them. An activation makes or
 * finds the offer's row, and for merchants and chests the purchase goes through the same function,
 * so it works without an earlier activation. Ships from merchants and vintage offers share
 * buyOfferedShip, which adds the ship and charges its price. A chest keeps a seed and its draws in
 * its row, so that each opening continues from the one before.
 */
#include "client/game/definition/LevelupDefinition.h"
#include "client/game/definition/fleet/ShipDefinition.h"
#include "client/game/definition/live/ShipOfferDefinitions.h"
#include "client/game/enum/SourceType.h"
#include "client/game/rules/Chests.h"
#include "server/ledger/Ledger.h"
#include "server/ledger/fleet/FleetBookings.h"

// The client chooses its offers. Their rows stay when they are over, or they would come again.

namespace brinvale {

namespace {

/// The offer's row, which begins now unless it has begun.
Row offerRow(const Ledger& ledger, std::string_view block, ObjectType kind, const Entry& task) {
    const std::string& id = ledger.definition<Definition>(kind, task.text("def_id")).defId();
    const Row offer = ledger.state().block(block).findOrAdd("def_id", id);
    return offer.has("created") ? offer : offer.set("created", ledger.now());
}

// Serves as the action itself and as the first step of buyFromMerchant.
Row merchantRow(Ledger& ledger, const Entry& task) {
    return offerRow(ledger, "merchant_offer", ObjectType::MERCHANT_OFFER, task);
}

Row packRow(Ledger& ledger, const Entry& task) { return offerRow(ledger, "pack", ObjectType::SPECIAL_PACK, task); }

Row chestOfferRow(Ledger& ledger, const Entry& task) {
    const Row offer = offerRow(ledger, "items_offer", ObjectType::ITEMS_OFFER, task);
    // The seed marks a chest offer that is set up. Activating it again must not put back the seed
    // or the count, or the free openings would begin anew.
    if (offer.has("seed")) return offer;
    return offer.set("seed", Chests::itemsOfferSeed(task.text("def_id"), ledger.state().text("pid"))).set("count", 0);
}

// Unlike the other activations, a repeated one writes again: object and level are replaced, while
// "created" keeps its first time.
void activateVintageOffer(Ledger& ledger, const Entry& task) {
    offerRow(ledger, "vintage_offer", ObjectType::VINTAGE_OFFER, task)
        .set("object_id", task.text("item_def_id"))
        .set("level", ledger.level());
}

/// These are the exception: while the login lists one, the client looks at no other.
void dropPastVintageOffers(Ledger& ledger) {
    for (const Row& row : ledger.state().child("vintage_offer").items()) {
        const auto* offer =
            ledger.findDefinition<VintageOfferDefinition>(ObjectType::VINTAGE_OFFER, row.text("def_id"));
        // Both ends are compared with a time moved ahead by the same gap. If that were 60 and it
        // is now 1000, an offer that ends at 1050 is dropped already, and one that starts at 1050
        // may stay.
        if (!offer || offer->endTime() <= ledger.now() + OFFER_TIME_GAP ||
            offer->startTime() > ledger.now() + OFFER_TIME_GAP)
            row.remove();
    }
}

// Takes the ship from the task and not from the offer, so callers must first check that the offer
// sells it.
void buyOfferedShip(Ledger& ledger, const Entry& task, std::string_view source) {
    const auto& ship = ledger.definition<ShipDefinition>(ObjectType::SHIP, task.text("item_id"));
    addShip(ledger, ship.defId(), source);
    ledger.count("purchase", ObjectType::SHIP, ship.defId());
    // The price is that of the level at which the ship starts. A ship without one is handed over
    // with no payment and no experience.
    const PriceDefinition* price = ship.getPrice(ship.startLevel(), ShipLevelDefinition::BOTH);
    if (!price) return;
    task.paysGems() ? ledger.payGems(price->gemPrice) : ledger.pay(price->materialPrice);
    ledger.addXp(price->xp);
}

void buyFromMerchant(Ledger& ledger, const Entry& task) {
    const auto& offer = ledger.definition<MerchantOfferDefinition>(ObjectType::MERCHANT_OFFER, task.text("def_id"));
    const Row row = merchantRow(ledger, task);
    // Ties the ship in the task to this offer; buyOfferedShip would otherwise book whichever ship
    // is named.
    if (offer.shipDefId() != task.text("item_id")) refuseTask("the merchant " + offer.defId() + " sells another ship");
    // A time in "purchased" marks the offer as used up. As the row stays, each merchant sells
    // once.
    if (row.time("purchased") > 0) refuseTask("the merchant " + offer.defId() + " has sold his ship");
    row.set("purchased", ledger.now());
    buyOfferedShip(ledger, task, SourceType::MERCHANT_OFFER);
}

void buyVintageShip(Ledger& ledger, const Entry& task) {
    const auto& offer = ledger.definition<VintageOfferDefinition>(ObjectType::VINTAGE_OFFER, task.text("def_id"));
    // The same tie as for the merchant, but a vintage offer holds several ships and one match is
    // enough.
    if (std::ranges::count(offer.items(), task.text("item_id"), &VintageOfferItemDefinition::defId) == 0)
        refuseTask("the vintage offer " + offer.defId() + " has no such ship");
    buyOfferedShip(ledger, task, SourceType::VINTAGE_OFFER);
}

/// Only the roll tells what the next opening starts from.
void repeatOpening(const Ledger& ledger, const ItemsOfferDefinition& offer, const Row& row) {
    // The roll changes these draws in place. What it would give out isn't used here; only the new
    // seed and counts are kept.
    Chests::Draws draws{row.real("seed")};
    for (const Row& drawn : row.items("reward_counts")) {
        draws.rewardCounts[drawn.text("def_id")] = drawn.integer("count");
        // The rows are taken out as they are read, because the counts are appended anew below and
        // would stand twice.
        drawn.remove();
    }
    const LevelupDefinition* level = ledger.levelDefinition(ledger.level());
    Chests::rollItemsOffer(offer, draws, ledger.level(), level ? level->xp() : 0);
    row.set("seed", draws.seed);
    for (const auto& [id, count] : draws.rewardCounts)
        row.append("reward_counts").set("def_id", id).set("count", count);
}

void openOfferedChest(Ledger& ledger, const Entry& task) {
    const auto& offer = ledger.definition<ItemsOfferDefinition>(ObjectType::ITEMS_OFFER, task.text("def_id"));
    const Row row = chestOfferRow(ledger, task);
    // The count is that of earlier openings. With one free opening and at most five, the first
    // costs nothing, the second to fifth cost gems, and a sixth is refused.
    if (row.integer("count") >= offer.maxCount()) refuseTask("the chest of the offer " + offer.defId() + " is empty");
    if (row.integer("count") >= offer.freeCount()) ledger.payGems(offer.gemPrice());
    // The count goes up only after both comparisons; raised earlier, it would use up a free
    // opening too soon.
    repeatOpening(ledger, offer, row.add("count", 1));

    ledger.skipProof();
    // What is booked comes from the task's list of rewards. A captain is granted once whatever
    // amount is given, a ship is added with its source, and the rest is granted by amount.
    for (const Entry& reward : task.rewards()) {
        const ObjectType type = reward.kind("object_type");
        const std::string_view id = reward.element().textOf("def_id");
        if (type == ObjectType::SHIP)
            addShip(ledger, reward.text("def_id"), SourceType::ITEMS_OFFER);
        else if (type == ObjectType::CAPTAIN)
            ledger.grant(type, id, 1);
        else
            ledger.grantWithAnswer(type, id, reward.whole("amount"));
    }
}

}  // namespace

// Activations go in as actions and buying as purchases, under the name of the offer's kind. Packs
// have only an activation here.
void addOfferBookings(Bookings& bookings) {
    bookings.actions.insert({
        {"activate_merchant_offer", merchantRow},
        {"activate_vintage_offer", activateVintageOffer},
        {"activate_items_offer", chestOfferRow},
        {"activate_pack", packRow},
    });
    bookings.purchases.insert({
        {"merchant_offer", buyFromMerchant},
        {"vintage_offer", buyVintageShip},
        {"items_offer", openOfferedChest},
    });
    bookings.atLogin.push_back(dropPastVintageOffers);
}

}  // namespace brinvale
