#include "server/HarbourServer.h"

#include <algorithm>
#include <random>

#include "base/Log.h"
#include "client/game/protocol/ErrorCode.h"
#include "platform/Codecs.h"
#include "platform/Json.h"
#include "platform/Zip.h"

namespace brinvale {

namespace {

constexpr std::string_view GREETING =
    "The harbour is open. What it has in store stands in filelist.xml, loca_filelist.xml and "
    "definition_filelist.xml.\n";
constexpr std::string_view NAMELESS_DEVICE = "00000000-0000-0000-0000-00000000";

/// The form's fields; of two with one name the first counts.
OrderedMap<std::string, std::string> parseForm(std::string_view form) {
    const auto decode = [](std::string_view text) {
        std::string plain(text);
        std::ranges::replace(plain, '+', ' ');
        return urlDecode(plain);
    };
    OrderedMap<std::string, std::string> fields;
    while (!form.empty()) {
        const std::string_view field = form.substr(0, form.find('&'));
        form.remove_prefix(std::min(field.size() + 1, form.size()));
        const std::size_t equals = std::min(field.find('='), field.size());
        const std::string name = decode(field.substr(0, equals));
        if (!fields.contains(name)) fields.set(name, decode(field.substr(std::min(equals + 1, field.size()))));
    }
    return fields;
}

std::string_view get(const OrderedMap<std::string, std::string>& fields, std::string_view name) {
    const std::string* value = fields.find(name);
    return value ? std::string_view(*value) : std::string_view();
}

/// Something that nobody can guess.
std::string randomToken() {
    std::random_device random;
    std::string token;
    for (int i = 0; i < 4; ++i) {
        const std::uint32_t part = random();
        const std::uint8_t bytes[] = {std::uint8_t(part >> 24), std::uint8_t(part >> 16), std::uint8_t(part >> 8),
                                      std::uint8_t(part)};
        token += hexEncode(bytes);
    }
    return token;
}

std::string element(std::string_view name, std::string_view value) {
    const std::string tag(name);
    return "<" + tag + ">" + escapeXml(value) + "</" + tag + ">";
}

std::string refuse(int code, std::string_view description) {
    return "<xml>" + element("result", "ERROR") + element("error_code", toText(code)) + element("desc", description) +
           "</xml>";
}
std::string refuse(std::string_view code, std::string_view description) {
    return refuse(parseLeadingInt(code), description);
}

}  // namespace

HarbourServer::HarbourServer(Settings settings) : _settings(std::move(settings)), _shelf(_settings.content) {}

Fault HarbourServer::nextFault(const HttpRequest& request) {
    if (!request.url.ends_with("?a=client.synchronize")) return {};
    Session* session = nullptr;
    try {
        const Fields fields = openForm(request);
        session = findSession(get(fields, "session_id"), get(fields, "pid"), &Session::gameId);
    } catch (const Error&) {
        return {};  // its answer will say what is wrong
    }
    if (!session || session->faults.empty()) return {};
    const Fault fault = session->faults.front();
    session->faults.pop_front();
    return fault;
}

void HarbourServer::push(int pid, std::string_view elements) {
    for (const auto& account : _accounts)
        if (account->pid == pid) account->push += elements;
}

void HarbourServer::setFaults(int pid, std::deque<Fault> faults) {
    for (const auto& session : _sessions)
        if (session->pid == pid) session->faults = faults;
}

HarbourServer::Reply HarbourServer::answer(const HttpRequest& request, const Fault& fault) {
    try {
        return respond(request, fault);
    } catch (const std::exception& error) {
        // Some addresses name a session in their query.
        log.info("{0}: {1}", {request.url.substr(0, request.url.find('&')), error.what()});
        return {.status = 400};
    }
}

HarbourServer::Fields HarbourServer::openForm(const HttpRequest& request) const {
    return parseForm(_aes.decryptFromBase64(get(parseForm(asText(request.body)), "encrypted_data")));
}

HarbourServer::Reply HarbourServer::respond(const HttpRequest& request, const Fault& fault) {
    // "http://host/public/path?query": only what comes after the host matters.
    std::string_view target = request.url;
    if (const std::size_t scheme = target.find("://"); scheme != target.npos)
        target.remove_prefix(std::min(target.find('/', scheme + 3), target.size()));
    const std::string_view path = target.substr(0, target.find('?'));
    const Fields query = parseForm(target.substr(std::min(path.size() + 1, target.size())));
    const std::string_view action = get(query, "a");

    if (action.empty()) return serveFile(path);
    if (action == "mobile.payment") return payment(asText(request.body));
    if (action == "ajax.payment_ping") return paymentPing(query);
    if (action == "harbour.log") {
        const Json report = parseJson(get(parseForm(asText(request.body)), "LOG"), "an error report");
        log.info("A client reports: {0} {1}", {report["loglevel"].asText(), report["description"].asText()});
        return {};
    }
    if (fault.status != 200) return {.status = fault.status};

    const Fields fields = openForm(request);
    std::string text;
    if (action == "mobile.login")
        text = mobileLogin(fields);
    else if (action == "client.login")
        text = gameLogin(fields);
    else if (action == "client.synchronize")
        text = synchronize(fields, fault);
    else if (action == "client.friendlist")
        text = "<xml><friend/></xml>";
    else if (action != "client.update" && action != "ajax.friendSync" && !action.starts_with("tracking."))
        return {.status = 404};

    text = _aes.encryptString2Base64(text);
    if (fault.garbles) text = text.substr(text.size() / 3);
    return {.body = toBytes(text)};
}

HarbourServer::Reply HarbourServer::serveFile(std::string_view path) {
    while (path.starts_with("/")) path.remove_prefix(1);
    if (path.starts_with("public/")) path.remove_prefix(7);
    if (path.empty()) return {.body = toBytes(GREETING)};
    auto content = _shelf.read(urlDecode(path));
    if (!content) return {.status = 404};
    return {.type = path.ends_with(".xml") ? "application/xml" : "application/octet-stream",
            .body = std::move(*content)};
}

std::string HarbourServer::mobileLogin(const Fields& fields) {
    std::string refusal;
    Account* account = findAccount(fields, refusal);
    if (!account) return refusal;

    auto session = std::make_unique<Session>();
    session->pid = account->pid;
    session->loginId = randomToken();
    account->loginToken = account->loginToken.empty() ? randomToken() : account->loginToken;

    const std::string base = _settings.address + "public/";
    _shelf.refresh();  // the UI package that is named here must be the one that is offered
    const ContentShelf::File* ui = _shelf.find("ui/ui-pkg-mobile.zip");
    const std::string language(get(fields, "game_lang"));
    const bool speaksIt = _shelf.find("CSV/" + language + "/localization2.csv");
    std::string reply = "<xml>" + element("pid", toText(account->pid)) + element("session_id", session->loginId) +
                        element("login_token", account->loginToken) + element("device_id", account->deviceId) +
                        element("server_url", base) + element("lang", speaksIt ? language : "EN") +
                        element("logger", base + "?a=harbour.log") + element("environment", "harbour") +
                        element("mobile_ui", ui ? ui->hashedName : "") +
                        element("mobile_ui_crc", toText(std::int64_t{ui ? ui->crc : 0}));
    for (const std::string set : {"1", "2"})
        reply += element("content_url" + set, base) +
                 element("filelist_url" + set, base + std::string(ContentShelf::MAIN_LIST)) +
                 element("loca_filelist_url" + set, base + std::string(ContentShelf::LOCALIZATION_LIST)) +
                 element("definition_filelist_url" + set, base + std::string(ContentShelf::DEFINITION_LIST));
    for (const char* on : {"versions_enabled", "crc_enabled", "disable_payments"}) reply += element(on, "1");
    if (fields.contains("gdpr")) reply += element("gdpr_ok", "1");
    _sessions.push_back(std::move(session));
    return reply + "</xml>";
}

HarbourServer::Account* HarbourServer::findAccount(const Fields& fields, std::string& refusal) {
    const std::string_view type = get(fields, "login_type"), identity = get(fields, "identity");
    const auto find = [this](std::string Account::*field, std::string_view value) -> Account* {
        const auto found =
            std::ranges::find_if(_accounts, [&](const auto& account) { return (*account).*field == value; });
        return value.empty() || found == _accounts.end() ? nullptr : found->get();
    };
    const auto digest = [&](const Account& account) {
        return sha1Hex(account.passwordSalt + std::string(get(fields, "credentials")));
    };

    if (type == "guest") {
        // A device without a name of its own gets one; every such device is a new player.
        if (identity.empty() || identity == NAMELESS_DEVICE) return &addAccount("harbour-" + randomToken());
        Account* known = find(&Account::deviceId, identity);
        return known ? known : &addAccount(std::string(identity));
    }
    if (type == "login_token") {
        Account* account = find(&Account::loginToken, identity);
        if (!account) refusal = refuse(ErrorCode::LOGIN_VALIDATION_ERROR, "The login token isn't known");
        return account;
    }
    if (type == "email") {
        Account* account = find(&Account::email, identity);
        if (account && account->passwordDigest == digest(*account)) return account;
        refusal = refuse(ErrorCode::LOGIN_VALIDATION_ERROR, "The e-mail address or the password is wrong");
        return nullptr;
    }
    if (type == "registration" && !identity.empty() && !find(&Account::email, identity)) {
        Account& account = addAccount("harbour-" + randomToken());
        account.email = identity;
        account.passwordSalt = randomToken();
        account.passwordDigest = digest(account);
        return &account;
    }
    refusal = refuse(ErrorCode::LOGIN_VALIDATION_ERROR, "This harbour has no login of the kind " + std::string(type));
    return nullptr;
}

HarbourServer::Account& HarbourServer::addAccount(std::string deviceId) {
    auto account = std::make_unique<Account>();
    account->pid = static_cast<int>(_accounts.size()) + 1;
    account->deviceId = std::move(deviceId);
    log.info("Player {0} is new in the harbour", {account->pid});
    return *_accounts.emplace_back(std::move(account));
}

HarbourServer::Session* HarbourServer::findSession(std::string_view id, std::string_view pid,
                                                   std::string Session::*kind) {
    const auto found = std::ranges::find_if(_sessions, [&](const auto& session) {
        return !id.empty() && (*session).*kind == id && toText(session->pid) == pid;
    });
    return found == _sessions.end() ? nullptr : found->get();
}

std::string HarbourServer::gameLogin(const Fields& fields) {
    Session* session = findSession(get(fields, "session_id"), get(fields, "pid"), &Session::loginId);
    if (!session) return refuse(ErrorCode::INVALID_SESSION, "Nobody has logged in like that");
    Account& account = *_accounts[static_cast<std::size_t>(session->pid - 1)];

    // A login that was sent twice is one login. One that was long on its way doesn't push out those that came since.
    if (session->gameId.empty()) {
        const auto place = std::ranges::find(_sessions, session, &std::unique_ptr<Session>::get) - _sessions.begin();
        const auto age = static_cast<std::size_t>(place) + 1;
        if (age < account.activeSession)
            return refuse(ErrorCode::WRONG_SESSION, "The player has logged in again since");
        account.activeSession = age;
        session->gameId = randomToken();
        session->faults = _settings.faults;
    }

    std::string reply = "<xml>" + element("session_id", session->gameId) + element("time", now()) +
                        element("pid", toText(account.pid)) + element("last_regen", now());
    if (!account.settings.empty()) reply += "<settings>" + account.settings + "</settings>";
    for (const XmlNode part : _settings.newGame.children())
        if (part.name() != "settings" || account.settings.empty()) reply += part.write();
    return reply + "</xml>";
}

std::string HarbourServer::synchronize(const Fields& fields, const Fault& fault) {
    Session* session = findSession(get(fields, "session_id"), get(fields, "pid"), &Session::gameId);
    if (!session) return refuse(ErrorCode::INVALID_SESSION, "There is no such session");
    Account& account = *_accounts[static_cast<std::size_t>(session->pid - 1)];
    if (_sessions[account.activeSession - 1].get() != session)
        return refuse(ErrorCode::WRONG_SESSION, "The player has logged in again since");
    const std::string_view data = get(fields, "data");
    if (get(fields, "sig") != signatureOf(data, session->gameId))
        return refuse(ErrorCode::INVALID_SESSION, "The signature is wrong");
    if (fault.refusal) return refuse(fault.refusal, "As the script of faults wants it");

    const XmlDocument collection = XmlDocument::parse(data, "a task collection");
    const int id = parseLeadingInt(collection.root().textOf("task_id"));
    if (id > session->collectionId + 1) return refuse(ErrorCode::COLLECTION_IN_FUTURE, "A collection is missing");
    if (id == session->collectionId + 1) {
        session->collectionId = id;
        session->answer.clear();
        for (const XmlNode task : collection.children("task")) {
            apply(account, task);
            session->answer += "<task><result>OK</result></task>";
        }
        std::string push = std::exchange(account.push, "");
        // Levels rise only by the server's word, and only as far as the client's own experience goes.
        if (const int level = highestLevel()) push += element("level_up", toText(level));
        if (!push.empty()) session->answer += "<push>" + push + "</push>";
    }

    std::string reply = "<xml>" + session->answer;
    if (fault.taskRefusal)
        reply += "<task>" + element("result", "ERROR") + element("error_code", toText(fault.taskRefusal)) +
                 element("desc", "As the script of faults wants it") + "</task>";
    reply += element("task_id", toText(session->collectionId + (fault.confusesId ? 7 : 0)));
    if (!fault.forgetsTime) reply += element("time", now());
    return reply + "</xml>";
}

void HarbourServer::apply(Account& account, const XmlNode& task) {
    if (task.textOf("action") == "save_settings") {
        account.settings.clear();
        for (const XmlNode setting : task.child("settings").children()) account.settings += setting.write();
    }
    if (onTask) onTask(account.pid, task);
}

HarbourServer::Reply HarbourServer::payment(std::string_view body) {
    const Json message = parseJson(body, "a payment message");
    const int pid = parseLeadingInt(message["player_id"].asText());
    const std::string storeId = message["store_id"].asText();
    Account* account =
        pid > 0 && pid <= static_cast<int>(_accounts.size()) ? _accounts[std::size_t(pid - 1)].get() : nullptr;

    Json reply;
    if (account && message["message_type"].asText() == "create") {
        account->purchases.set(storeId, message["reference_id"].asText());
        reply.set("status", true);
    } else if (account && account->purchases.contains(storeId)) {
        account->paid.push_back(*account->purchases.find(storeId));
        reply.set("status", true);
    } else {
        reply.set("status", false)
            .set("error", Json().set("message", "Nobody has begun such a purchase").set("code", 1));
    }
    return {.type = "application/json", .body = toBytes(reply.write())};
}

HarbourServer::Reply HarbourServer::paymentPing(const Fields& query) {
    const Session* session = findSession(get(query, "session_id"), get(query, "pid"), &Session::gameId);
    if (!session) return {.status = 403};
    std::string confirmed;
    for (const std::string& id : std::exchange(_accounts[std::size_t(session->pid - 1)]->paid, {}))
        confirmed += (confirmed.empty() ? "" : ",") + id;
    return {.type = "application/json", .body = toBytes(Json().set("confirmed", confirmed).set("failed", "").write())};
}

int HarbourServer::highestLevel() {
    const ContentShelf::File* definitions = _shelf.find("definitions.zip");
    if (!definitions) return 0;
    if (definitions->hashedName == _levelsFrom) return _highestLevel;
    _levelsFrom = definitions->hashedName;
    _highestLevel = 0;
    const ZipArchive archive(*_shelf.read("definitions.zip"), "definitions.zip");
    const auto file = archive.find("levelup.xml");
    if (!file) return 0;
    const XmlDocument levels = XmlDocument::parse(asText(archive.content(*file)), "levelup.xml");
    for (const XmlNode level : levels.children("item"))
        _highestLevel = std::max(_highestLevel, parseLeadingInt(level.textOf("def_id")));
    return _highestLevel;
}

std::string HarbourServer::now() const { return toText(static_cast<std::int64_t>(_settings.unixSeconds())); }

}  // namespace brinvale
