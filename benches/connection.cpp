/*
 * Measures a full exchange of fifty tasks with the server against the bare encryption, decryption
 * and digest of the same amount of text. A transport that only stores the request stands in for
 * the network, and the benchmark itself then completes the answer with a reply encrypted
 * beforehand. One exchange has to run before the comparison, since the baseline takes its plain
 * text from the request captured there.
 */
#include "benches/Bench.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/settings/AppConfig.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/service/connection/CommunicationStack.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "doubles/TestPlatform.h"
#include "platform/Codecs.h"

using namespace brinvale;

namespace {

/// Keeps what was sent; the answer is given by hand.
struct OpenHand : HttpTransport {
    void send(HttpRequest request, HttpAnswer way) override {
        body = std::move(request.body);
        answer = way;
    }
    Bytes body;
    // Empty until the first send; whoever answers by hand has to let a request go out before.
    std::optional<HttpAnswer> answer;
};

Task sendShip(int ship) {
    Task task("send_ship_upgradeable");
    task.set("inst_id", ship).set("dest_id", "12").set("dest_amount", 40).set("dest_material_koef", 1.5);
    task.set("dest_sailors", 8).set("player_level", 11).set("amount", 25);
    return task;
}

}  // namespace

void connectionFigures(Bench& bench) {
    if (!bench.wants("50 tasks")) return;
    // The key and the start vector are 16 characters each, the size that AES-128 in CBC mode
    // needs, as the baseline below passes them on as raw bytes.
    appConfig().set("connection_key", "a key for speed.");
    appConfig().set("connection_iv", "a start vector..");
    appConfig().set("connection_salt", "12345678");
    TestPlatform machine;
    auto transport = std::make_unique<OpenHand>();
    // Taken before the pointer is moved away; the object stays where it is, so the reference still
    // reaches it once the platform owns it.
    OpenHand& line = *transport;
    machine.http().setTransport(std::move(transport));
    const auto session = make<SessionData>();
    session->parseFrom(XmlDocument::parse("<xml><server_url>http://harbour.test/</server_url></xml>", "session"));
    GameContext::setValue(session);
    GameContext::setValue(make<SynchronizedTime>(1'700'000'000));
    GameContext::setValue(make<GameSettingsModel>(XmlNode()));

    constexpr int TASKS = 50;
    std::string text = "<xml>";
    for (int i = 0; i < TASKS; ++i) text += "<task><result>OK</result></task>";
    const AES aes;
    const Bytes reply = toBytes(aes.encryptString2Base64(text + "<task_id>1</task_id><time>1700000000</time></xml>"));

    const auto synchronize = [&] {
        const auto stack = make<CommunicationStack>(2);
        // Tasks 1 to 49 are queued here and the fiftieth follows with the flag set. The request
        // must have reached the transport by then, because the next lines use its stored answer.
        for (int i = 1; i < TASKS; ++i) stack->addTask(sendShip(i));
        stack->addTask(sendShip(TASKS), true);
        line.answer->status(200);
        line.answer->complete(reply);
        // An exchange that confirmed nothing would be quick and give a flattering figure, so it
        // ends the run instead.
        if (!stack->stackEmpty()) throw Error("The tasks weren't confirmed");
        stack->stop();
        machine.advance(17);  // a frame, in which the clock tidies up
    };
    synchronize();

    // The same bytes, there and back, with nothing around them.
    const std::string_view field = asText(line.body).substr(std::string_view("encrypted_data=").size());
    // The field was escaped for a form, so it is unescaped before it is decrypted back to the text
    // that was sent.
    const Bytes sent = toBytes(aes.decryptFromBase64(urlDecode(field)));
    const Bytes key = toBytes(appConfig().setting("connection_key"));
    const Bytes vector = toBytes(appConfig().setting("connection_iv"));
    const Bytes answered = aes128CbcEncrypt(toBytes(text), key, vector);
    std::size_t sum = 0;
    const auto cipherAndDigest = [&] {
        sum += aes128CbcEncrypt(sent, key, vector).size() + aes128CbcDecrypt(answered, key, vector).size();
        sum += md5Hex(sent).size();
    };
    bench.compare("50 tasks confirmed", "cipher and digest alone", 2, synchronize, cipherAndDigest);
    GameContext::dispose();
}
