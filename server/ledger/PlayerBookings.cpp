/*
 * Books what concerns the player rather than the fleet: settings, discarded goods, the days on
 * which they came, and the items or experience that a push brings. addPlayerBookings enters the
 * functions in the tables of Bookings under the names of actions and pushes, or for the login.
 * Settings, days and the news count are written straight into the state, while pushed items and
 * experience go through the ledger's own methods.
 */
#include <algorithm>

#include "client/game/enum/Material.h"
#include "client/game/utils/Texts.h"
#include "server/ledger/Ledger.h"

namespace brinvale {

namespace {

constexpr std::int64_t SECONDS_A_DAY = 86'400;
constexpr std::int64_t REMEMBERED_DAYS = 30;

// Copies just the settings named here, as integers; one that the task leaves out keeps its old
// value.
void saveSettings(Ledger& ledger, const Entry& task) {
    const Entry settings(task.element().child("settings"));
    for (const char* name : {"fx", "music", "scale", "mapScale", "clouds", "antialias", "musicVolume", "fxVolume",
                             "gemConfirmation", "fastShips", "snow"})
        if (settings.has(name)) ledger.state().block("settings").set(name, settings.integer(name));
}

/// The client keeps what it hasn't got enough of, and tells of it all the same.
void removeMaterial(Ledger& ledger, const Entry& task) {
    const std::string id = task.text("def_id");
    const std::int32_t amount = task.whole("amount");
    // An amount that is negative or above the stock is passed over without a refusal: with 5 in
    // stock, a task for 7 leaves 5.
    if (amount > 0 && amount <= ledger.stock(id)) ledger.addMaterial(id, -amount);
}

// The rows stay, with 0 in them, and what isn't a commodity keeps its amount.
void removeAllMaterials(Ledger& ledger, const Entry&) {
    for (const Row& material : ledger.state().child("material").items())
        if (Material::isCommodity(ledger.definitions(), material.text("def_id"))) material.set("amount", 0);
}

/// One value a day, today's last: 1 when the player came.
void noteTheDay(Ledger& ledger) {
    const std::int64_t today = ledger.now() / SECONDS_A_DAY;
    const std::int64_t last = ledger.own().has("last_day") ? ledger.own().time("last_day") : today;
    // A clock that was set back doesn't lower "last_day", so no day is noted twice.
    ledger.own().set("last_day", std::max(last, today));
    if (today <= last) return;

    std::string days = ledger.state().text("daily_login");
    // With a last day of 100 and today 103, this adds ",0,0" and the next line ",1". The cap keeps
    // a long absence from building a long list that would be cut again anyway.
    for (std::int64_t missed = std::min(today - last - 1, REMEMBERED_DAYS); missed > 0; --missed) days += ",0";
    days += ",1";
    while (std::ranges::count(days, ',') >= REMEMBERED_DAYS) days.erase(0, days.find(',') + 1);
    ledger.state().set("daily_login", days);
}

void bookPushedItems(Ledger& ledger, const XmlNode& items) {
    ledger.suspendProof();
    for (const XmlNode element : items.children("item")) {
        const Entry item(element);
        const ObjectType type = item.kind("type");
        // One item is one ship or captain, whatever its "amount" says; other kinds without an
        // amount are skipped.
        const bool isOne = type == ObjectType::SHIP || type == ObjectType::CAPTAIN;
        if (isOne)
            ledger.grantWithAnswer(type, element.textOf("id"), 1);
        else if (item.has("amount"))
            ledger.grant(type, element.textOf("id"), item.whole("amount"));
    }
}

void bookCaptainMigration(Ledger& ledger, const XmlNode& migration) {
    ledger.suspendProof();
    ledger.addXp(Entry(migration).whole("xp"));
}

}  // namespace

void addPlayerBookings(Bookings& bookings) {
    bookings.actions.insert({
        {"save_settings", saveSettings},
        {"remove_material", removeMaterial},
        {"delete_all_player_materials", removeAllMaterials},
        {"heartbeat", [](Ledger& ledger, const Entry&) { ledger.welcomeArrivals(); }},
    });
    // This harbour keeps no statistics and sends no notifications.
    for (const char* action : {"rate_box", "open_window_purchase_sailors", "save_token"})
        bookings.actions[action] = [](Ledger&, const Entry&) {};

    bookings.atLogin.push_back(noteTheDay);
    bookings.pushes["items"] = bookPushedItems;
    bookings.pushes["captain_migration"] = bookCaptainMigration;
    bookings.pushes["news_count"] = [](Ledger& ledger, const XmlNode& count) {
        ledger.state().set("news_count", parseLeadingInt(count.text()));
    };
}

}  // namespace brinvale
