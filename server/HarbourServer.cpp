#include "server/HarbourServer.h"

#include <algorithm>
#include <set>

#include "base/Log.h"
#include "client/game/protocol/ErrorCode.h"
#include "client/game/protocol/HarmlessWarnings.h"
#include "client/game/rules/BussinessEquation.h"
#include "client/game/utils/Texts.h"
#include "platform/Codecs.h"
#include "platform/Json.h"
#include "platform/Zip.h"
#include "server/Reception.h"
#include "server/Season.h"
#include "server/ledger/Ledger.h"
#include "server/ledger/PaymentBookings.h"
#include "server/ledger/live/LiveBookings.h"
#include "server/ledger/map/SocialBookings.h"

namespace brinvale {

namespace {

constexpr std::string_view GREETING =
    "The harbour is open. What it has in store stands in filelist.xml, loca_filelist.xml and "
    "definition_filelist.xml.\n";
constexpr std::size_t LONGEST_STORE_ID = 200;

HarbourServer::Reply jsonReply(const Json& json) { return {.type = "application/json", .body = toBytes(json.write())}; }

std::string textsFileOf(const std::string& language) { return "CSV/" + language + "/localization2.csv"; }

}  // namespace

HarbourServer::HarbourServer(Settings settings) : HarbourServer(settings, ContentShelf(settings.content)) {}

HarbourServer::HarbourServer(Settings settings, ContentShelf shelf)
    : _settings(std::move(settings)),
      _clock(_settings.unixSeconds, _settings.steadyMillis),
      _shelf(std::move(shelf)),
      _start(_settings.newGame ? _settings.newGame : readStart()),
      _figures(XmlDocument::parse(_shelf.readOwn("harbour.xml").value_or("<harbour/>"), "harbour.xml")),
      _books(std::make_unique<Books>(Books::Options{.home = _settings.home, .isRepeatable = _settings.isRepeatable})),
      _guesses(std::make_unique<Guesses>([this] { return now(); })) {
    _clock.resume(_books->clock());
    auto transaction = _books->begin();
    _founded = _books->founded(now());
    _books->setClock(_clock.standing());
    transaction.commit();
    _shelf.setSeason(Season::startOf(_founded, now()));
}

HarbourServer::~HarbourServer() = default;

XmlDocument HarbourServer::readStart() const {
    const std::string& name = _settings.start;
    const bool isName =
        std::ranges::all_of(name, [](unsigned char c) { return std::isalnum(c) || c == '-' || c == '_'; });
    const auto text = isName ? _shelf.readOwn("starts/" + name + ".xml") : std::nullopt;
    if (!text) throw Error("there is no start \"" + name + "\" in " + _settings.content.string());
    return XmlDocument::parse(*text, name + ".xml");
}

Fault HarbourServer::nextFault(const HttpRequest& request) {
    if (!request.url.ends_with("?a=client.synchronize")) return {};
    try {
        std::deque<Fault>& faults = _faults[playingSession(openEnvelope(request)).pid];
        if (faults.empty()) return {};
        const Fault fault = faults.front();
        faults.pop_front();
        return fault;
    } catch (const Error&) {
        return {};  // its answer will say what is wrong
    }
}

void HarbourServer::setFaults(int pid, std::deque<Fault> faults) {
    _faults[pid == LATEST_PLAYER ? _books->latestPlayer() : pid] = std::move(faults);
}

void HarbourServer::push(int pid, std::string_view elements) {
    const XmlDocument pushed = XmlDocument::parse("<push>" + std::string(elements) + "</push>", "a push");
    withLedger(pid, [&](Ledger& ledger) { ledger.queuePush(pushed); });
}

void HarbourServer::withLedger(std::int64_t pid, const std::function<void(Ledger&)>& work) {
    auto transaction = _books->begin();
    edit(pid == LATEST_PLAYER ? _books->latestPlayer() : pid, work);
    transaction.commit();
}

void HarbourServer::edit(std::int64_t pid, const std::function<void(Ledger&)>& work) {
    const std::string before = _books->game(pid);
    if (before.empty()) throw Refusal(ErrorCode::PLAYER_NOT_FOUND, "There is no such player");
    Ledger ledger(before, {definitions(), _figures, now()});
    work(ledger);
    if (const std::string after = ledger.write(); after != before) _books->setGame(pid, after);
}

HarbourServer::Reply HarbourServer::answer(const HttpRequest& request, const Fault& fault) {
    // Some addresses name a session in their query.
    const auto address = [&] { return printable(request.url.substr(0, request.url.find('&'))); };
    try {
        return respond(request, fault);
    } catch (const StorageError& error) {
        log.warn("The books can't be kept: {0}", {error.message()});
        return {.status = 500, .trouble = error};
    } catch (const Refusal& refusal) {
        log.info("{0}: {1}", {address(), printable(refusal.message())});
        return {.status = 403};
    } catch (const std::exception& error) {
        log.info("{0}: {1}", {address(), printable(error.what())});
        return {.status = 400};
    }
}

Form HarbourServer::openEnvelope(const HttpRequest& request) const {
    return Form(_aes.decryptFromBase64(Form(asText(request.body))["encrypted_data"]));
}

HarbourServer::Reply HarbourServer::respond(const HttpRequest& request, const Fault& fault) {
    // "http://host/public/path?query": only what comes after the host matters.
    std::string_view target = request.url;
    if (const std::size_t scheme = target.find("://"); scheme < target.find('?'))
        target.remove_prefix(std::min(target.find('/', scheme + 3), target.size()));
    const std::string_view path = target.substr(0, target.find('?'));
    const Form query(target.substr(std::min(path.size() + 1, target.size())));
    const std::string_view action = query["a"];

    if (action.empty()) return serveFile(path);
    if (action == "mobile.payment") return payment(parseJson(asText(request.body), "a payment message"));
    if (action == "ajax.payment_ping") return paymentPing(query);
    if (action == "index.news") return news(query);
    if (action == "harbour.log") {
        const Json report = parseJson(Form(asText(request.body))["LOG"], "an error report");
        const std::string text = report["description"].asText();
        // A report doesn't say whether the game was still starting.
        if (!isHarmlessWarning(text, true))
            log.info("A client reports: {0}", {printable(report["loglevel"].asText() + " " + text)});
        return {};
    }
    if (fault.status != 200) return {.status = fault.status};

    std::optional<std::string> elements;
    try {
        _afterCommit = nullptr;
        // A device keeps at once who it is from now on, and the books must know it, too.
        auto transaction = action.starts_with("mobile.") ? _books->beginDurable() : _books->begin();
        elements = act(action, openEnvelope(request), fault);
        _books->setClock(_clock.standing());
        transaction.commit();
        if (_afterCommit) _afterCommit();
    } catch (const Refusal& refusal) {
        log.info("Refused with {0}: {1}", {refusal.id(), printable(refusal.message())});
        elements = refusal.elements();
    }
    if (!elements) return {.status = 404};
    const std::string text = _aes.encryptString2Base64("<xml>" + *elements + "</xml>");
    return {.body = toBytes(fault.garbles ? text.substr(text.size() / 3) : text)};
}

std::optional<std::string> HarbourServer::act(std::string_view action, const Form& form, const Fault& fault) {
    if (action == "client.synchronize") return synchronize(form, fault);
    if (action == "client.login") return gameLogin(form);
    if (action == "client.friendlist") return friendList(form);
    if (action == "mobile.login") return mobileLogin(form);
    if (action == "mobile.connect") return receptionFor(form).connect(form);
    if (action == "mobile.choose") return receptionFor(form).choose(form);
    if (action == "mobile.forgotten") receptionFor(form).forgotten();
    if (action == "client.update" || action == "ajax.friendSync" || action.starts_with("tracking.")) return "";
    return std::nullopt;
}

HarbourServer::Reply HarbourServer::serveFile(std::string_view path) {
    while (path.starts_with("/")) path.remove_prefix(1);
    if (path.starts_with("public/")) path.remove_prefix(7);
    if (path.empty()) return {.body = toBytes(GREETING)};
    // In place of the social network, the harbour has the pictures of its invented friends.
    const auto parts = split(path, '/');
    const bool isFriend = parts.size() == 3 && parts[0] == "friends" && parts[2] == "picture";
    auto content = _shelf.read(isFriend ? "avatar/" + std::string(parts[1]) + ".pngq" : urlDecode(path));
    if (!content) return {.status = 404};
    return {.type = path.ends_with(".xml") ? "application/xml" : "application/octet-stream",
            .body = std::move(*content)};
}

std::string HarbourServer::languageOf(const Form& form) const {
    const std::string wanted(form["game_lang"]);
    return _shelf.find(textsFileOf(wanted)) ? wanted : "EN";
}

Reception HarbourServer::receptionFor(const Form& form) {
    const auto textOf = [this, language = languageOf(form)](std::string_view key) {
        const Bytes texts = _shelf.read(textsFileOf(language)).value_or(Bytes());
        const std::string head = std::string(key) + "*#*";
        for (const std::string_view line : split(asText(texts), '\n'))
            if (line.starts_with(head)) return std::string(line.substr(head.size()));
        return std::string(key);
    };
    return Reception(
        *_books, *_guesses, [this] { return openAccount(); }, textOf);
}

std::int64_t HarbourServer::openAccount() {
    const std::int32_t seed = 1 + std::stoi(_books->newToken().substr(0, 7), nullptr, 16);
    const PlayerId pid = _books->addAccount(Ledger::begin(_start, now(), seed));
    edit(pid, [pid](Ledger& ledger) { ledger.state().set("pid", pid); });
    log.info("Player {0} is new in the harbour", {pid});
    return pid;
}

std::string HarbourServer::mobileLogin(const Form& form) {
    // This looks at the content anew, too: the UI package that is named here must be the one that is offered.
    _shelf.setSeason(Season::startOf(_founded, now()));
    auto [pid, reply] = receptionFor(form).login(form);
    const std::string language = languageOf(form);
    std::string theme;
    edit(pid, [&, &reply = reply](Ledger& ledger) {
        theme = themeAtLogin(ledger);
        if (form.has("gdpr")) ledger.own().set("consent", form["gdpr"] == "yes");
        if (ledger.own().has("consent")) reply += element("gdpr_ok", "1");
        ledger.own().set("language", language);
        for (const char* mark : {"tester", "disable_payments"})
            if (ledger.state().flag(mark)) reply += element(mark, "1");
    });

    const std::string base = _settings.address + "public/";
    const ContentShelf::File* ui = _shelf.find("ui/ui-pkg-mobile.zip");
    reply += element("server_url", base) + element("lang", language) + element("logger", base + "?a=harbour.log") +
             element("environment", "harbour") + element("mobile_ui", ui ? ui->hashedName : "") +
             element("mobile_ui_crc", toText(std::int64_t{ui ? ui->crc : 0})) + element("versions_enabled", "1") +
             element("crc_enabled", "1") + element("get_avatar", "1");
    for (const std::string set : {"1", "2"})
        reply += element("content_url" + set, base) +
                 element("filelist_url" + set, base + ContentShelf::mainListOf(theme)) +
                 element("loca_filelist_url" + set, base + std::string(ContentShelf::LOCALIZATION_LIST)) +
                 element("definition_filelist_url" + set, base + std::string(ContentShelf::DEFINITION_LIST));
    return reply;
}

std::string HarbourServer::gameLogin(const Form& form) {
    const auto session = _books->sessionOfLogin(form["pid"], form["session_id"]);
    if (!session) throw Refusal(ErrorCode::INVALID_SESSION, "Nobody has logged in like that");
    // A login that was sent twice is one login. One that was long on its way doesn't push out the play that came since.
    const std::int64_t active = _books->activeSession(session->pid);
    if (session->number < active || session->collectionId > 0)
        throw Refusal(ErrorCode::WRONG_SESSION, "The player has logged in again since");
    if (session->number > active) _faults[session->pid] = _settings.faults;
    _books->activate(*session);

    std::string reply = element("session_id", Books::gameIdOf(form["session_id"])) + element("time", toText(now()));
    if (const std::string email = _books->email(session->pid); !email.empty()) reply += element("portal_email", email);
    reply += element("freshdesk_url", Reception::HELP_DESK);
    edit(session->pid, [&](Ledger& ledger) { reply += ledger.login(); });
    return reply;
}

HarbourSession HarbourServer::playingSession(const Form& form) {
    const auto session = _books->sessionOfGame(form["pid"], form["session_id"]);
    if (!session) throw Refusal(ErrorCode::INVALID_SESSION, "There is no such session");
    if (session->number != _books->activeSession(session->pid))
        throw Refusal(ErrorCode::WRONG_SESSION, "The player has logged in again since");
    return *session;
}

std::string HarbourServer::synchronize(const Form& form, const Fault& fault) {
    constexpr const char* SCRIPTED = "As the script of faults wants it";
    HarbourSession session = playingSession(form);
    if (form["sig"] != signatureOf(form["data"], form["session_id"]))
        throw Refusal(ErrorCode::INVALID_SESSION, "The signature is wrong");
    if (fault.refusal) throw Refusal(fault.refusal, SCRIPTED);
    if (fault.taskRefusal) return "<task>" + Refusal(fault.taskRefusal, SCRIPTED).elements() + "</task>";

    const XmlDocument collection = XmlDocument::parse(form["data"], "a task collection");
    const std::int64_t id = parseLeadingInt(collection.root().textOf("task_id"));
    if (id < 1 || id > session.collectionId + 1)
        throw Refusal(ErrorCode::COLLECTION_OUT_OF_TURN, "The collection " + toText(id) + " is out of turn: " +
                                                             toText(session.collectionId + 1) + " comes next");
    if (id <= session.collectionId) {
        if (id == session.collectionId) edit(session.pid, [&](Ledger& ledger) { ledger.repeatAnswer(collection); });
    } else {
        edit(session.pid, [&](Ledger& ledger) { session.answer = ledger.book(collection); });
        session.collectionId = id;
        _books->save(session);
        if (onTask)
            _afterCommit = [this, collection, pid = static_cast<int>(session.pid)] {
                for (const XmlNode task : collection.children("task")) onTask(pid, task);
            };
    }

    const std::string reply =
        session.answer + element("task_id", toText(session.collectionId + (fault.confusesId ? 7 : 0)));
    return fault.forgetsTime ? reply : reply + element("time", toText(now()));
}

std::string HarbourServer::friendList(const Form& form) {
    playingSession(form);
    return friendListOf(_figures);
}

HarbourServer::Reply HarbourServer::payment(const Json& message) {
    const PlayerId pid = parseLeadingInt(message["player_id"].asText());
    const std::string type = message["message_type"].asText(), storeId = message["store_id"].asText();
    const std::string receipt = message["data"]["original_data"].asText();
    try {
        auto transaction = _books->beginDurable();  // the store keeps what was paid, and so must the books
        // What was paid there all the same is shown again by the game that the device plays next.
        if (_books->isGivenUp(pid)) throw Refusal(4, "That game was given up for another");
        edit(pid, [&](Ledger& ledger) {
            if (type == "create") {
                const std::string productId = message["reference_id"].asText();
                if (!isForSale(ledger, productId) || storeId.size() > LONGEST_STORE_ID)
                    throw Refusal(1, "That isn't for sale");
                return _books->beginPurchase(pid, productId, storeId);
            }
            if (type != "verify" || receipt.empty()) throw Refusal(2, "That is no purchase");
            if (_books->hasReceipt(receipt)) return;
            // The next player of the same device shows it, too, if the buyer's client didn't get so far.
            const std::string named = tryParseJson(receipt)["obfuscatedAccountId"].asText();
            const PlayerId payer = named.empty() ? pid : parseLeadingInt(named);
            const PlayerId buyer = _books->isGivenUp(payer) ? pid : payer;
            if (buyer != payer) _books->movePurchases(payer, buyer);
            const std::string productId = _books->productOf(buyer, storeId);
            if (productId.empty()) throw Refusal(3, "Nobody has begun such a purchase");
            _books->settlePurchase(buyer, productId, receipt);
            // The client credits itself only with what its own player has paid.
            if (payer == pid) return bookPayment(ledger, productId);
            if (buyer == pid) return keepPaymentForLogin(ledger, productId);
            edit(buyer, [&](const Ledger& other) { keepPaymentForLogin(other, productId); });
        });
        transaction.commit();
        return jsonReply(Json().set("status", true));
    } catch (const Refusal& refusal) {
        return jsonReply(Json()
                             .set("status", false)
                             .set("error", Json().set("message", refusal.message()).set("code", refusal.id())));
    }
}

/// The client credits itself for every id that is confirmed, and what was paid before its login it has already.
HarbourServer::Reply HarbourServer::paymentPing(const Form& query) {
    const HarbourSession session = playingSession(query);
    const auto asked = split(query["pending_payments"], ',');
    std::string confirmed;
    for (const std::string_view id : std::set(asked.begin(), asked.end()))
        if (_books->wasPaidIn(session, id)) confirmed.append(confirmed.empty() ? "" : ",").append(id);
    return jsonReply(Json().set("confirmed", confirmed).set("failed", ""));
}

HarbourServer::Reply HarbourServer::news(const Form& query) {
    std::optional<std::string> page;
    withLedger(playingSession(query).pid, [&](Ledger& ledger) {
        page = _shelf.readOwn("news/" + ledger.own().text("language") + ".html");
        if (!page) page = _shelf.readOwn("news/EN.html");
        if (!page || ledger.state().integer("news_count") == 0) return;
        ledger.state().set("news_count", 0);
        ledger.queuePush(XmlDocument::parse("<push><news_count>0</news_count></push>", "a push"));
    });
    if (!page) return {.status = 404};
    return {.type = "text/html; charset=utf-8", .body = toBytes(*page)};
}

/// The server's own copy of those that it offers.
const DefinitionsDatabase& HarbourServer::definitions() {
    const ContentShelf::File* archive = _shelf.find("definitions.zip");
    if (_definitions && (!archive || archive->hashedName == _definitionsFrom)) return *_definitions;
    const auto definitions = make<DefinitionsDatabase>();
    if (archive) {
        definitions->readArchive(ZipArchive(*_shelf.read("definitions.zip"), "definitions.zip"));
        BussinessEquation::init(*definitions);
        _definitionsFrom = archive->hashedName;
    }
    _definitions = definitions;
    return *definitions;
}

}  // namespace brinvale
