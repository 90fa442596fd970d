#include "server/ledger/Ledger.h"

#include <algorithm>
#include <cmath>

#include "base/Log.h"
#include "client/game/definition/LevelupDefinition.h"
#include "client/game/enum/Material.h"
#include "client/game/protocol/ErrorCode.h"
#include "client/game/rules/Arrivals.h"
#include "client/game/rules/CityRules.h"
#include "client/game/rules/PseudoRandom.h"
#include "server/Wire.h"
#include "server/books/Database.h"
#include "server/ledger/CityBookings.h"

namespace brinvale {

namespace {

constexpr std::size_t MOST_TASKS = 50;
constexpr double MOST_SECONDS_AHEAD = 60;
constexpr double MOST_ROWS_GRANTED = 100;

/// "ships_to_come"
std::string arrivalsOf(ObjectType type) { return std::string(type.toString()) + "s_to_come"; }

/// When the client sent it, by its own clock; never later than now.
std::int64_t timeOf(const XmlNode& collection, std::int64_t now) {
    return std::min(toTime(parseReal(collection.textOf("time"))), now);
}

void spellOutTimes(pugi::xml_node node, std::int64_t now) {
    for (pugi::xml_node child : node.children()) spellOutTimes(child, now);
    const std::string_view value = node.value();
    if (value == "now" || value.starts_with("now+") || value.starts_with("now-"))
        node.set_value(toText(now + parseLeadingInt(value.substr(3))).c_str());
}

}  // namespace

Ledger::Ledger(std::string_view document, World world) : _world(world) {
    if (!_document.load_buffer(document.data(), document.size()))
        throw StorageError("A player's game is damaged", StorageError::DAMAGED);
    _push.append_child("push");
    moveTo(world.now);
}

std::string Ledger::begin(const XmlNode& start, std::int64_t now, std::int32_t seed) {
    pugi::xml_document document;
    const pugi::xml_node root = document.append_child("xml");
    for (const XmlNode part : start.children()) Row(root).appendCopy(part);
    spellOutTimes(root, now);
    Row(root).block(OWN).set("seed", seed).set("last_task", now).set("sailors_since", now);
    return XmlNode(root).write();
}

std::string Ledger::write() const { return XmlNode(state()).write(); }

Row Ledger::instance(std::string_view block, std::string_view id) const {
    const Row row = state().child(block).find("inst_id", id);
    if (!row) refuseTask("the player has no " + std::string(block) + " " + std::string(id));
    return row;
}

std::string Ledger::nextId(std::string_view counter) const {
    const double id = state().real(counter);
    state().set(counter, id + 1);
    return toText(id);
}

const Definition& Ledger::anyDefinition(ObjectType kind, std::string_view defId) const {
    if (!definitions().hasDefinition(kind, defId))
        refuseTask("no " + std::string(kind.toString()) + " " + std::string(defId) + " is defined");
    return *definitions().getDefinition(kind, defId);
}

std::int32_t Ledger::roll(std::int32_t low, std::int32_t high) const {
    PseudoRandom::setSeed(own().real("seed"));
    const double value = PseudoRandom::nextIntRange(low, high);
    own().set("seed", PseudoRandom::getSeed());
    return toInt32(value);
}

const LevelupDefinition* Ledger::levelDefinition(std::int32_t level) const {
    return findDefinition<LevelupDefinition>(ObjectType::LEVEL_UP, toText(level));
}

double Ledger::stock(std::string_view materialId) const {
    return state().child("material").find("def_id", materialId).real("amount");
}

void Ledger::addMaterial(std::string_view materialId, double amount) {
    anyDefinition(ObjectType::MATERIAL, materialId);
    const double left = state().block("material").findOrAdd("def_id", materialId).add("amount", amount).real("amount");
    if (amount < 0 && left < 0)
        log.warn("Player {0} has spent more of material {1} than there was: {2} left",
                 {state().text("pid"), materialId, left});
}

void Ledger::pay(std::span<const PriceData> price) {
    for (const PriceData& part : price) addMaterial(part.defId, -static_cast<double>(part.amount));
}

void Ledger::payGems(double gems) {
    addMaterial(Material::GEM, -gems);
    count("use", ObjectType::MATERIAL, Material::GEM, gems);
}

void Ledger::payGemsUnlessFree(double gems) {
    if (!hurriesForFree(level())) payGems(gems);
}

void Ledger::addSailors(double sailors) { state().set("sailors", std::max(0.0, state().real("sailors") + sailors)); }

void Ledger::grantGoods(ObjectType type, std::string_view defId, double amount) {
    if (type == ObjectType::MATERIAL) addMaterial(defId, amount);
    if (type == ObjectType::SAILOR) addSailors(amount);
    if (type == ObjectType::XP) addXp(amount);
}

void Ledger::grant(ObjectType type, std::string_view defId, double amount) {
    const auto found = Bookings::all().grants.find(type);
    if (found == Bookings::all().grants.end()) return grantGoods(type, defId, amount);
    if (amount > MOST_ROWS_GRANTED) refuseTask("nobody gets that many of a " + std::string(type.toString()));
    for (int given = 0; given < amount; ++given) found->second(*this, defId);
}

void Ledger::grantWithAnswer(ObjectType type, std::string_view defId, double amount) {
    if (!isArriving(type)) return grant(type, defId, amount);
    if (type != ObjectType::SAILOR) anyDefinition(type, defId);
    const Row arrival = own().block(arrivalsOf(type)).append();
    arrival.set("def_id", defId)
        .set("amount", amount)
        .set("at", _world.now)
        .set("asked_at", _askedAt)
        .set("collection", _collection);
}

/// No heartbeat says why it was made. One from before the client last asked for an answer knows nothing of it; but one
/// that is made while the answer is on its way can't be told from the one that follows it, and counts, too.
void Ledger::welcomeArrivals() {
    for (const ObjectType type : ARRIVING)
        for (const Row& arrival : own().child(arrivalsOf(type)).items()) {
            if (now() < arrival.time("asked_at")) continue;
            const std::string defId = arrival.text("def_id");
            if (type == ObjectType::SAILOR)
                regenerateSailorsUntil(arrival.time("at"));
            else if (!definitions().hasDefinition(type, defId))
                continue;  // the content may have it again
            grant(type, defId, arrival.real("amount"));
            arrival.remove();
        }
}

void Ledger::count(std::string_view action, ObjectType type, std::string_view defId, double amount) {
    for (const auto& counter : Bookings::all().counters) counter(*this, {action, type, defId, amount});
}

std::string Ledger::login() {
    // The client counts whole sailors from now on, knows its level, and has whatever it hadn't heard of.
    welcomeArrivals();
    regenerateSailorsUntil(now());
    own().set("sailors_since", now()).erase("rises").erase("has_just_risen").erase("proof_suspended");
    moveTo(now());
    state().set("last_regen", own().time("last_task"));
    for (const auto& step : Bookings::all().atLogin) step(*this);

    std::string reply;
    for (const XmlNode part : XmlNode(state()).children())
        if (part.name() != OWN) reply += part.write();
    return reply;
}

std::string Ledger::book(const XmlNode& collection) {
    const auto latest = static_cast<double>(_world.now) + MOST_SECONDS_AHEAD;
    const XmlNodes tasks = collection.children("task");
    if (tasks.size() > MOST_TASKS) refuseTask("A collection holds " + std::to_string(MOST_TASKS) + " tasks at most");
    if (parseReal(collection.textOf("time")) > latest)
        throw Refusal(ErrorCode::COLLECTION_IN_FUTURE, "The collection comes from the future");

    std::string reply;
    int number = 0;
    for (const XmlNode task : tasks) {
        ++number;
        try {
            if (Entry(task).amount("time") > latest)
                throw Refusal(ErrorCode::TASK_IN_FUTURE, "it comes from the future");
            bookTask(Entry(task));
        } catch (const Refusal& refusal) {
            throw Refusal(refusal.id(), "Task " + toText(number) + " (" + printable(task.textOf("action"), 60) +
                                            "): " + refusal.message());
        }
        reply += "<task><result>OK</result></task>";
    }

    moveTo(_world.now);
    _askedAt = timeOf(collection, now());
    _collection = collection.textOf("task_id");
    climb(tasks.size() == MOST_TASKS);
    // The client takes the level before the rest: pushed experience counts for one with the next answer.
    bookQueuedPushes();
    _level = state().integer("level");
    for (const auto& step : Bookings::all().afterCollection) step(*this);
    prove();
    return reply + XmlNode(push()).write();
}

void Ledger::bookTask(const Entry& task) {
    const bool isPurchase = task.text("action") == "purchase";
    const Bookings::Table& table = isPurchase ? Bookings::all().purchases : Bookings::all().actions;
    const auto booking = table.find(task.text(isPurchase ? "type" : "action"));
    if (booking == table.end()) refuseTask("this harbour knows no such action");

    moveTo(static_cast<std::int64_t>(task.amount("time")));
    if (task.has("player_level")) _level = task.whole("player_level");
    regenerateSailorsUntil(now());
    booking->second(*this, task);
    own().set("last_task", std::max(own().time("last_task"), now()));
}

/// The client rises only when it hears of it, so a rise counts for the tasks that were made after its answer was last
/// sent.
void Ledger::moveTo(std::int64_t time) {
    _now = time;
    const auto rises = own().child("rises").items();
    const auto unheard =
        std::ranges::find_if(rises, [time](const Row& rise) { return time <= rise.time("unheard_until"); });
    _level = unheard == rises.end() ? state().integer("level") : unheard->integer("from");
}

void Ledger::regenerateSailorsUntil(std::int64_t until) {
    const SailorHomes homes = sailorHomesOf(*this);
    const auto time = static_cast<double>(until);
    double sailors = state().real("sailors"), since = own().real("sailors_since");
    if (time <= since) return;
    if (sailors < homes.capacity && homes.anHour > 0) {
        const double born = std::floor((time - since) * homes.anHour / 3600);
        since += born * 3600 / homes.anHour;
        sailors = std::min(sailors + born, homes.capacity);
    }
    state().set("sailors", sailors);
    own().set("sailors_since", sailors < homes.capacity ? since : time);
}

void Ledger::queuePush(const XmlNode& elements) const {
    for (const XmlNode pushed : elements.children()) own().block("queued").appendCopy(pushed);
}

void Ledger::bookQueuedPushes() {
    for (const XmlNode pushed : XmlNode(own().child("queued")).children()) {
        push().appendCopy(pushed);
        const auto booking = Bookings::all().pushes.find(pushed.name());
        if (booking == Bookings::all().pushes.end()) continue;
        try {
            booking->second(*this, pushed);
        } catch (const Refusal& refusal) {
            log.info("A pushed {0} is passed on, but not booked: {1}", {pushed.name(), refusal.message()});
        }
    }
    own().erase("queued");
}

void Ledger::climb(bool isQueueLonger) {
    const std::int32_t before = state().integer("level");
    std::int32_t level = before;
    for (const LevelupDefinition* done; (done = levelDefinition(level)) && state().real("xp") >= done->xp(); ++level) {
        if (!levelDefinition(level + 1)) {
            skipProof();  // the last level is never left, though the client expects it
            break;
        }
        addXp(-static_cast<double>(done->xp()));
        if (!done->rewards()) continue;
        for (const RewardDefinition& reward : *done->rewards()) {
            const ObjectType type = reward.objectType;
            if (type == ObjectType::MATERIAL || type == ObjectType::SAILOR)
                grantWithAnswer(type, reward.defId, reward.amount);
            if (type == ObjectType::SHIP) grantWithAnswer(type, reward.defId, 1);
        }
    }

    for (const Row& rise : own().child("rises").items())
        if (rise.time("unheard_until") < own().time("last_task")) rise.remove();
    own().set("has_just_risen", level > before);
    if (level == before) return;
    // An answer that isn't lost arrives at once: of this second, only tasks that waited for room were made before it.
    own().block("rises").append().set("from", before).set("unheard_until", now() - !isQueueLonger);
    state().set("level", level);
    push().set("level_up", level);
    count("level_up", ObjectType::LEVEL_UP, "0", level - before);
}

void Ledger::repeatAnswer(const XmlNode& collection) {
    if (own().flag("has_just_risen")) own().child("rises").items().back().set("unheard_until", now());
    // Of what earlier answers brought, the client has heard: it went on to this collection.
    for (const ObjectType type : ARRIVING)
        for (const Row& arrival : own().child(arrivalsOf(type)).items())
            if (arrival.text("collection") == collection.textOf("task_id"))
                arrival.set("asked_at", timeOf(collection, now()));
}

void Ledger::prove() {
    if (_skipsProof || own().flag("proof_suspended")) return;
    if (!push().has("xp")) push().set("xp", state().integer("xp"));
    for (const Row& material : state().child("material").items())
        push().block("material").append().set("def_id", material.text("def_id")).set("value", material.real("amount"));
    for (const Row& captain : state().child("captain").items()) {
        const Row pushed = push().block("captain").append();
        for (const char* field : {"inst_id", "def_id", "charges"}) pushed.set(field, captain.text(field));
    }
}

}  // namespace brinvale
