#pragma once

#include <span>

#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/definition/PriceDefinition.h"
#include "server/ledger/Bookings.h"
#include "server/ledger/Entry.h"
#include "server/ledger/Row.h"

namespace brinvale {

class LevelupDefinition;

/// One player's game, open for the length of one request. The document is the reply to the game login itself, with one
/// more element that is never sent. Bookings edit it as the client's commands edit the models, by the same rules.
class Ledger {
public:
    /// What is the same for all players.
    struct World {
        const DefinitionsDatabase& definitions;
        XmlNode figures;  ///< harbour.xml: what only the server makes
        std::int64_t now;
    };

    Ledger(std::string_view document, World world);

    /// The document of a new account, from its start. Times may be written there as "now", "now-40" and "now+3600".
    static std::string begin(const XmlNode& start, std::int64_t now, std::int32_t seed);

    // The document.

    /// What a login tells the client.
    Row state() const { return Row(_document.document_element()); }
    /// What only the server knows of the player.
    Row own() const { return state().block(OWN); }
    /// What the answer to this collection pushes. At a login nobody reads it.
    Row push() const { return Row(_push.document_element()); }
    /// The item of a block with this "inst_id"; refuses the task when there is none.
    Row instance(std::string_view block, std::string_view id) const;
    /// Takes the next id from a counter that the client runs, too: "ai_ship".
    std::string nextId(std::string_view counter) const;

    // The world.

    const DefinitionsDatabase& definitions() const { return _world.definitions; }
    /// Refuses the task when there is none.
    template <class T>
    const T& definition(ObjectType kind, std::string_view defId) const {
        return dynamic_cast<const T&>(anyDefinition(kind, defId));
    }
    /// The same for what an earlier version of the content may have left in the document: nullptr when there is none.
    template <class T>
    const T* findDefinition(ObjectType kind, std::string_view defId) const {
        return definitions().hasDefinition(kind, defId) ? &definition<T>(kind, defId) : nullptr;
    }
    /// One element of harbour.xml.
    Row figures(std::string_view name) const { return Row(_world.figures.child(name).raw()); }
    /// The time of the task that is being booked, which may be hours ago; outside a task, the server's.
    std::int64_t now() const { return _now; }
    /// A whole number from low to high, by the player's private dice.
    std::int32_t roll(std::int32_t low, std::int32_t high) const;

    // The player.

    /// The level that the client had: the task's "player_level", or the last one that it had heard of by then.
    std::int32_t level() const { return _level; }
    /// nullptr for a level that the definitions don't know.
    const LevelupDefinition* levelDefinition(std::int32_t level) const;

    double stock(std::string_view materialId) const;
    /// Either sign. A stock may go below zero; the log tells of it.
    void addMaterial(std::string_view materialId, double amount);
    void pay(std::span<const PriceData> price);
    void payGems(double gems);
    /// Beginners hurry for nothing.
    void payGemsUnlessFree(double gems);
    void addXp(double xp) { state().add("xp", xp); }
    /// Either sign; never leaves fewer than none.
    void addSailors(double sailors);
    /// Gives so much of a material, sailors or experience, and passes over any other kind.
    void grantGoods(ObjectType type, std::string_view defId, double amount);
    /// Gives a reward of any kind: goods, or so many ships or captains.
    void grant(ObjectType type, std::string_view defId, double amount);
    /// The same, for what the client takes only when it hears of it. What is ARRIVING waits for that.
    void grantWithAnswer(ObjectType type, std::string_view defId, double amount);
    /// By a heartbeat of this moment, or by its login, the client tells that it has heard.
    void welcomeArrivals();

    /// Tells achievements and quests.
    void count(std::string_view action, ObjectType type = {}, std::string_view defId = "0", double amount = 1);

    /// Every answer pushes experience, stock and captains for the client to compare. Not where the client grants
    /// something only when the answer is there …
    void skipProof() { _skipsProof = true; }
    /// … or whenever a window shows it: then no answer does, until the next login.
    void suspendProof() const { own().set("proof_suspended", true); }

    // What the server does with it.

    /// Brings the game up to date, and answers the elements of the login's reply.
    std::string login();
    /// Books a collection, and answers the elements of its reply. Throws a Refusal.
    std::string book(const XmlNode& collection);
    /// The last collection has come again, and gets the same reply.
    void repeatAnswer(const XmlNode& collection);
    /// These elements leave with the next answer.
    void queuePush(const XmlNode& elements) const;
    std::string write() const;

private:
    static constexpr const char* OWN = "harbour";

    const Definition& anyDefinition(ObjectType kind, std::string_view defId) const;
    void bookTask(const Entry& task);
    void moveTo(std::int64_t time);
    void regenerateSailorsUntil(std::int64_t until);
    void bookQueuedPushes();
    void climb(bool isQueueLonger);
    void prove();

    World _world;
    pugi::xml_document _document, _push;
    std::int64_t _now = 0;
    std::int32_t _level = 0;
    std::int64_t _askedAt = 0;  // by the client's clock, for the answer that brings what is granted now
    std::string _collection;    // … and the number of the collection that it confirms
    bool _skipsProof = false;
};

}  // namespace brinvale
