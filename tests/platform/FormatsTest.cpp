#include <spng.h>

#include <random>

#include "doubles/TestPlatform.h"
#include "platform/Codecs.h"
#include "platform/Images.h"
#include "platform/Json.h"
#include "platform/Limits.h"
#include "platform/PlainPng.h"
#include "platform/Xml.h"
#include "platform/Zip.h"

using namespace brinvale;

namespace {

/// The message of the error that a call throws.
template <class Call>
std::string errorOf(Call call) {
    try {
        call();
    } catch (const Error& error) {
        return error.message();
    }
    return "no error";
}

void expectNamed(const std::string& message, std::string_view name) {
    EXPECT_NE(message.find(name), message.npos) << message;
}

// A folder, an older and a newer views/hud.xml, and a packed wood.txt.
const char ARCHIVE[] =
    "UEsDBBQAAAAAAAAAIVwAAAAAAAAAAAAAAAAGAAAAdmlld3MvUEsDBBQAAAAAAAAAIVxoiEs0BgAAAAYAAAANAAAAdmlld3MvaHVkLnhtbDxvbGQv"
    "PlBLAwQUAAAACAAAACFcYotl3woAAADIAAAACAAAAHdvb2QudHh0K8/PT1EoH/oEAFBLAwQUAAAAAAAAACFcbUx6qwYAAAAGAAAADQAAAHZpZXdz"
    "L2h1ZC54bWw8aHVkLz5QSwECFAMUAAAAAAAAACFcAAAAAAAAAAAAAAAABgAAAAAAAAAAAAAAgAEAAAAAdmlld3MvUEsBAhQDFAAAAAAAAAAhXGiI"
    "SzQGAAAABgAAAA0AAAAAAAAAAAAAAIABJAAAAHZpZXdzL2h1ZC54bWxQSwECFAMUAAAACAAAACFcYotl3woAAADIAAAACAAAAAAAAAAAAAAAgAFV"
    "AAAAd29vZC50eHRQSwECFAMUAAAAAAAAACFcbUx6qwYAAAAGAAAADQAAAAAAAAAAAAAAgAGFAAAAdmlld3MvaHVkLnhtbFBLBQYAAAAABAAEAOAA"
    "AAC2AAAAAAA=";

// Eight by eight pixels of one brown.
const char JPEG[] =
    "/9j/4AAQSkZJRgABAQAAAQABAAD/2wBDAAMCAgMCAgMDAwMEAwMEBQgFBQQEBQoHBwYIDAoMDAsKCwsNDhIQDQ4RDgsLEBYQERMUFRUVDA8XGBYU"
    "GBIUFRT/2wBDAQMEBAUEBQkFBQkUDQsNFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBQUFBT/wAARCAAIAAgD"
    "ASIAAhEBAxEB/8QAFQABAQAAAAAAAAAAAAAAAAAAAAT/xAAUEAEAAAAAAAAAAAAAAAAAAAAA/8QAFQEBAQAAAAAAAAAAAAAAAAAABwj/xAAUEQEA"
    "AAAAAAAAAAAAAAAAAAAA/9oADAMBAAIRAxEAPwCQAHqQf//Z";

}  // namespace

TEST(Zip, UnpacksWhatIsWholeAndNamesWhatIsNot) {
    const Bytes file = base64Decode(ARCHIVE);
    const ZipArchive archive(file, "ui.zip");
    EXPECT_EQ(archive.count(), 4);
    EXPECT_EQ(archive.find("views/"), std::nullopt);
    EXPECT_EQ(asText(archive.content("views/hud.xml")), "<hud/>");
    EXPECT_EQ(archive.size(2), 200);
    EXPECT_TRUE(asText(archive.content("wood.txt")).starts_with("wood wood "));
    expectNamed(errorOf([&] { archive.content("sea.txt"); }), "sea.txt");

    // Every byte wrong once: an error or a right answer, never a crash, an endless loop or wrong content.
    for (std::size_t i = 0; i < file.size(); ++i) {
        Bytes broken = file;
        broken[i] ^= 0xFF;
        const std::string message = errorOf([&] {
            const ZipArchive damaged(broken, "ui.zip");
            for (int entry = 0; entry < damaged.count(); ++entry) {
                const Bytes content = damaged.content(entry);
                EXPECT_TRUE(content.size() == 0 || content.size() == 6 || content.size() == 200) << i;
            }
        });
        if (message != "no error") expectNamed(message, "ui.zip");
    }
    for (std::size_t size = 0; size < file.size(); size += 7)
        expectNamed(errorOf([&] { ZipArchive(Bytes(file.begin(), file.begin() + size), "ui.zip"); }), "ui.zip");
}

TEST(Images, TheQuickWayUndoesEveryFilterOfAPng) {
    constexpr int WIDTH = 23, HEIGHT = 9;
    std::mt19937 dice(1);
    for (const bool hasAlpha : {true, false})
        for (const int filter : {SPNG_FILTER_CHOICE_NONE, SPNG_FILTER_CHOICE_SUB, SPNG_FILTER_CHOICE_UP,
                                 SPNG_FILTER_CHOICE_AVG, SPNG_FILTER_CHOICE_PAETH}) {
            Bytes rgba, stored;
            for (int i = 0; i < WIDTH * HEIGHT * 4; ++i) {
                const bool isStored = hasAlpha || i % 4 != 3;
                rgba.push_back(isStored ? dice() % 16 * 17 : 255);  // few values, so that neighbours tie
                if (isStored) stored.push_back(rgba.back());
            }
            const std::unique_ptr<spng_ctx, decltype(&spng_ctx_free)> png(spng_ctx_new(SPNG_CTX_ENCODER),
                                                                          spng_ctx_free);
            spng_ihdr header{WIDTH, HEIGHT, 8, hasAlpha ? SPNG_COLOR_TYPE_TRUECOLOR_ALPHA : SPNG_COLOR_TYPE_TRUECOLOR,
                             0,     0,      0};
            Bytes file;
            const auto append = [](spng_ctx*, void* to, void* from, std::size_t size) {
                std::copy_n(static_cast<std::uint8_t*>(from), size, std::back_inserter(*static_cast<Bytes*>(to)));
                return 0;
            };
            spng_set_png_stream(png.get(), append, &file);
            spng_set_ihdr(png.get(), &header);
            spng_set_option(png.get(), SPNG_FILTER_CHOICE, filter);
            ASSERT_EQ(spng_encode_image(png.get(), stored.data(), stored.size(), SPNG_FMT_PNG, SPNG_ENCODE_FINALIZE),
                      0);

            EXPECT_EQ(decodePlainPng(file, WIDTH, HEIGHT, hasAlpha).value_or(Pixels()).rgba, rgba)
                << filter << hasAlpha;
            EXPECT_FALSE(decodePlainPng(file, WIDTH, HEIGHT + 1, hasAlpha));
            EXPECT_FALSE(decodePlainPng(file, WIDTH, HEIGHT - 1, hasAlpha));
        }
}

TEST(Images, DecodeBesideTheLoopAndRefuseWhatIsBroken) {
    TestPlatform machine;
    Bitmap ship(3, 2, 0x80FF8040);
    ship.setPixel(2, 1, 0xFF010203);
    const Bytes png = Images::toPng(ship.pixels());

    Ref<Bitmap> decoded;
    machine.images().decode(png, "ship").then(unowned([&](const Ref<Bitmap>& bitmap) { decoded = bitmap; }));
    EXPECT_FALSE(decoded);
    machine.advance(0);
    ASSERT_TRUE(decoded);
    EXPECT_EQ(decoded->pixels().rgba, ship.pixels().rgba);

    const Bytes jpeg = base64Decode(JPEG);
    const Pixels brown = Images::decodeNow(jpeg, "brown");
    ASSERT_EQ(brown.rgba.size(), 8u * 8 * 4);
    EXPECT_NEAR(brown.rgba[0], 200, 3);
    EXPECT_EQ(brown.rgba[3], 255);

    Bytes huge = png;  // promises 65536 x 65536 pixels, with a right check sum
    huge[17] = huge[21] = 1;
    const std::uint32_t sum = crc32(std::span(huge).subspan(12, 17));
    for (int i = 0; i < 4; ++i) huge[29 + i] = static_cast<std::uint8_t>(sum >> (24 - 8 * i));
    expectNamed(errorOf([&] { Images::decodeNow(huge, "huge.png"); }), "huge.png");

    for (const Bytes& file : {png, jpeg}) {
        for (std::size_t size = 0; size + 20 < file.size(); size += 5)
            expectNamed(errorOf([&] { Images::decodeNow(Bytes(file.begin(), file.begin() + size), "cut"); }), "cut");
        for (std::size_t i = 0; i < file.size(); ++i) {
            Bytes broken = file;
            broken[i] ^= 0xFF;
            errorOf([&] { Images::decodeNow(broken, "broken"); });
        }
    }
}

TEST(Xml, ReadsATreeInDocumentOrder) {
    const auto xml = XmlDocument::parse(
        "<?xml version='1.0'?>\n<city id='7' name=''>\n <ship> sloop </ship><dock/>"
        "<ship>cut<!-- off -->ter<![CDATA[ <&]]></ship> &lt;quay&gt; </city>",
        "city.xml");
    std::string ships;
    for (const XmlNode ship : xml.children("ship")) ships += "[" + std::string(ship.text()) + "]";
    EXPECT_EQ(ships, "[ sloop ][cutter <&]");
    EXPECT_EQ(xml.children().size(), 3u);
    EXPECT_EQ(xml.root().text(), " <quay> ");
    EXPECT_EQ(xml.attribute("id"), "7");
    EXPECT_TRUE(xml.root().has("name"));
    EXPECT_FALSE(xml.root().has("nam"));
    EXPECT_FALSE(xml.child("shi"));
    EXPECT_EQ(xml.child("harbour").child("dock").attribute("id"), "");

    std::string kinds;
    const auto whole = XmlDocument::parseWhole("<?xml version='1.0'?><!--c--><a> <b/>\n<![CDATA[x]]><?p q?></a>", "w");
    for (const XmlNode node : whole.document().nodes()) kinds += std::to_string(static_cast<int>(node.kind()));
    for (const XmlNode node : whole.root().nodes()) kinds += std::to_string(static_cast<int>(node.kind()));
    EXPECT_EQ(kinds, "53010125");
}

TEST(TextFormats, NameWhatIsBrokenOrTooDeep) {
    const auto nested = [](const char* open, const char* close, int depth) {
        std::string text;
        for (int i = 0; i < depth; ++i) text += open;
        for (int i = 0; i < depth; ++i) text += close;
        return text;
    };
    EXPECT_TRUE(XmlDocument::parse(nested("<a>", "</a>", limits::XML_DEPTH), "deep"));
    for (const std::string& text : {std::string(), std::string("ahoy"), std::string("<a><b></a>"), std::string("<a"),
                                    std::string("<a/><b/>"), std::string("<a>&bomb;</a") + ">" + "<",
                                    nested("<a>", "</a>", limits::XML_DEPTH + 1), nested("<a>", "", 100'000)})
        expectNamed(errorOf([&] { XmlDocument::parse(text, "sea.xml"); }), "sea.xml");
    const auto declared = XmlDocument::parse("<!DOCTYPE a [<!ENTITY f SYSTEM 'file:///etc/hostname'>]><a>&f;</a>", "a");
    EXPECT_EQ(declared.root().text(), "&f;");

    for (const std::string& text : {std::string(), std::string("{\"a\":"), std::string("[1,]"), std::string("{} x"),
                                    std::string("\"\xff\""), nested("[", "]", 100'000)})
        expectNamed(errorOf([&] { parseJson(text, "sea.json"); }), "sea.json");
}

TEST(Json, ReadsAndWritesTheSame) {
    const std::string text = R"({"z":[1,0.5,-2e+30,true,null,""],"a":{"é\n\"\u0001":"\\"},"empty":{},"none":[]})";
    Json json = parseJson(text, "json");
    EXPECT_EQ(json.write(), text);
    EXPECT_TRUE(json["z"][0]);
    EXPECT_FALSE(json["z"][5]);
    EXPECT_FALSE(json["z"][99]["x"]);
    EXPECT_EQ(json["z"][1].asNumber(), 0.5);
    for (const char* broken : {"a\xff", "\xc3", "\xed\xa0\x80", "\xf5\x80\x80\x80", "\xc0\x80", "\x80ü"})
        EXPECT_FALSE(parseJson(jsonText(broken), "text").asText().empty()) << broken;
    json.set("z", 3).set("y", Json());
    EXPECT_EQ(json["z"].asText(), "3");
    EXPECT_TRUE(json.has("y"));
}

TEST(Codecs, AgreeWithTheRestOfTheWorld) {
    EXPECT_EQ(md5Hex("Möwe"), "93548fffb21d4f250f0b44ad6910c580");
    EXPECT_EQ(sha1Hex("abc"), "a9993e364706816aba3e25717850c26c9cd0d89d");
    const Bytes digits = toBytes("123456789");
    EXPECT_EQ(crc32(digits), 0xCBF43926u);
    EXPECT_EQ(crc32(std::span(digits).subspan(4), crc32(std::span(digits).first(4))), 0xCBF43926u);

    const Bytes key = hexDecode("2b7e151628aed2a6abf7158809cf4f3c"),
                start = hexDecode("000102030405060708090A0B0C0D0E0F");
    const Bytes block = hexDecode("6bc1bee22e409f96e93d7e117393172a");
    const Bytes secret = aes128CbcEncrypt(block, key, start);
    EXPECT_EQ(hexEncode(secret).substr(0, 32), "7649abac8119b246cee98e9b12e9197d");
    EXPECT_EQ(aes128CbcDecrypt(secret, key, start), block);
    EXPECT_THROW(aes128CbcDecrypt(std::span(secret).first(16), key, start), Error);
    EXPECT_THROW(aes128CbcDecrypt(std::span(secret).first(15), key, start), Error);
    EXPECT_THROW(aes128CbcDecrypt({}, key, start), Error);
    EXPECT_THROW(aes128CbcEncrypt(block, std::span(key).first(8), start), Error);

    for (const auto& [plain, encoded] : {std::pair{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}}) {
        EXPECT_EQ(base64Encode(toBytes(plain)), encoded);
        EXPECT_EQ(base64Decode(encoded), toBytes(plain));
    }
    for (const char* wrong : {"Z", "Zg=", "Zg==Zg==", "Z===", "Zm9*", "Zm8=v"})
        EXPECT_THROW(base64Decode(wrong), Error) << wrong;
    EXPECT_THROW(hexDecode("0"), Error);
    EXPECT_THROW(hexDecode("0x"), Error);
    EXPECT_EQ(urlDecode(urlEncode("a b&c=ü%")), "a b&c=ü%");
    EXPECT_EQ(urlDecode("100%"), "100%");
}

TEST(Bitmap, DrawsAndCopiesOnlyWhereThereArePixels) {
    Bitmap red(2, 2, 0xFFFF0000);
    Bitmap sheet(4, 4);
    const auto picture = [&] {
        std::string rows;
        for (int y = 0; y < 4; ++y) {
            for (int x = 0; x < 4; ++x) rows += sheet.alpha(x, y) ? sheet.alpha(x, y) == 255 ? '#' : '+' : '.';
            rows += ' ';
        }
        return rows;
    };
    sheet.copy(red, {-1, -1, 100, 100}, 2, 2);
    EXPECT_EQ(picture(), ".... .... .... ...# ");
    sheet.copy(red, {1, 1, 2'000'000'000, 2'000'000'000}, -2'000'000'000, 0);
    sheet.fill(0);
    sheet.draw(red, {.x = 1, .y = 1, .scaleX = 5, .scaleY = 0.5, .clip = PixelRect{0, 0, 3, 9}});
    EXPECT_EQ(picture(), ".... .##. .... .... ");
    sheet.fill(0);
    sheet.draw(red, {.x = 2, .y = 0, .scaleX = -1, .scaleY = 1, .smooth = true});
    EXPECT_EQ(picture(), "##.. ##.. .... .... ");

    Bitmap half(1, 1, 0x80FFFFFF);
    sheet.fill(0xFF000000);
    sheet.draw(half, {});
    EXPECT_EQ(sheet.pixel(0, 0), 0xFF808080u);
    sheet.dispose();
    sheet.dispose();
    sheet.draw(red, {});
    EXPECT_EQ(sheet.pixel(0, 0), 0u);
    EXPECT_THROW(Bitmap(0, 5), Error);
    EXPECT_THROW(Bitmap(limits::PICTURE_SIDE, limits::PICTURE_SIDE), Error);
}
