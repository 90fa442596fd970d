#include "HeadlessPlayer.h"
#include "client/config/Filelist.h"
#include "platform/Codecs.h"

using namespace brinvale;

TEST(Content, IsFoundByTheGameThroughTheThreeLists) {
    useTestKeys();
    TestPlatform machine;
    const Folder& folder = machine.files().storage();
    folder.writeNow("ui-package.zip", toBytes("older"));
    HarbourServer harbour({.address = "http://harbour.test/",
                           .content = folder.locate(""),
                           .newGame = XmlDocument::parse("<start/>", "a start"),
                           .unixSeconds = [] { return 0.0; }});
    // Packed anew while the harbour is open.
    for (const char* name : {"definitions/music.zip", "ui-package.zip", "CSV/EN/localization.csv"})
        folder.writeNow(name, toBytes(std::string("what is in ") + name));
    const auto get = [&](const std::string& url) { return harbour.answer({.url = url}); };

    const HttpRequest login =
        AES().post("http://harbour.test/public/?a=mobile.login", "login_type=guest&identity=device");
    const auto session = make<SessionData>();
    const std::string reply = AES().decryptFromBase64(asText(harbour.answer(login).body));
    session->parseFrom(XmlDocument::parse(reply, "session"));
    const auto files = make<Filelist>(session);
    for (const auto& list : {session->filelistURL(), session->locaFilelistURL(), session->definitionFilelistURL()})
        files->parseData(XmlDocument::parse(asText(get(list + "?0.25").body), list));
    files->replace("ui/ui-pkg-mobile.zip", session->mobileUIURL(), session->mobileUIURLCrc());

    const std::pair<const char*, const char*> assets[] = {{"definitions/music.zip", "definitions/music.zip"},
                                                          {"ui/ui-pkg-mobile.zip", "ui-package.zip"},
                                                          {"CSV/EN/localization.csv", "CSV/EN/localization.csv"}};
    for (const auto& [asset, file] : assets) {
        const Bytes content = get(session->contentURL() + files->getHash(asset)).body;
        EXPECT_EQ(asText(content), std::string("what is in ") + file);
        EXPECT_EQ(files->getCRC32(asset), crc32(content));
        EXPECT_TRUE(files->getHash(asset).starts_with("hashed_files/"));
    }
    EXPECT_EQ(get("http://harbour.test/public/../storage.txt").status, 404);

    // A theme's list has the theme's files in place of the usual ones.
    folder.writeNow("atlas/inn.xml", toBytes(std::string("green")));
    folder.writeNow("Lantern/atlas/inn.xml", toBytes(std::string("white")));
    for (const auto& [list, look] : {std::pair("filelist.xml", "green"), {"Lantern/filelist.xml", "white"}}) {
        files->parseData(XmlDocument::parse(asText(get(session->contentURL() + list).body), list));
        EXPECT_EQ(asText(get(session->contentURL() + files->getHash("atlas/inn.xml")).body), look);
    }
}
