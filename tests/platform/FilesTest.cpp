#include <sys/resource.h>

#include <csignal>
#include <fstream>

#include "doubles/TestPlatform.h"

using namespace brinvale;

TEST(Files, StayInTheirFolderAndComeBackWhole) {
    TestPlatform machine;
    const Folder& storage = machine.files().storage();
    std::string heard;
    const auto error = unowned([&](const Error& e) { heard += "error" + std::to_string(e.id()) + " "; });
    const auto content = unowned([&](const Bytes& bytes) { heard += std::string(asText(bytes)) + " "; });

    // Started together: each sees what those before it did.
    storage.write("maps/sea.txt", toBytes("one")).failed(error);
    storage.write("maps/sea.txt", toBytes("two")).failed(error);
    storage.read("maps/sea.txt").then(content).failed(error);
    storage.list("maps").then(unowned([&](const std::vector<std::string>& names) {
        for (const auto& name : names) heard += name + " ";
    }));
    storage.remove("maps").failed(error);
    storage.read("maps/sea.txt").then(content).failed(error);
    EXPECT_EQ(heard, "");
    machine.advance(0);
    EXPECT_EQ(heard, "two sea.txt error0 ");

    heard.clear();
    for (const char* name : {"../outside", "a/../../outside", "/etc/hostname", "..", ""}) {
        EXPECT_THROW(storage.writeNow(name, {}), Error) << name;
        storage.remove(name).failed(error);
    }
    machine.files().application().write("own.txt", {}).failed(error);
    machine.advance(0);
    EXPECT_EQ(heard, "error1 error1 error1 error1 error1 error1 ");
    EXPECT_TRUE(storage.isFolder(""));
}

TEST(Files, AWriteThatFailsLeavesTheOldFileWhole) {
    TestPlatform machine;
    const Folder& storage = machine.files().storage();
    storage.writeNow("game.txt", toBytes("before"));

    // As on a full disk, the write ends in the middle.
    rlimit usual{};
    ::getrlimit(RLIMIT_FSIZE, &usual);
    const auto handler = std::signal(SIGXFSZ, SIG_IGN);
    const rlimit small{.rlim_cur = 4, .rlim_max = usual.rlim_max};
    ::setrlimit(RLIMIT_FSIZE, &small);
    EXPECT_THROW(storage.writeNow("game.txt", toBytes("afterwards")), Error);
    ::setrlimit(RLIMIT_FSIZE, &usual);
    std::signal(SIGXFSZ, handler);

    EXPECT_EQ(asText(storage.readNow("game.txt")), "before");
    EXPECT_EQ(storage.listNow().size(), 1u);
}

TEST(Records, OutliveTheProgramAndABrokenFile) {
    TestPlatform machine;
    const Folder& storage = machine.files().storage();
    Records& record = machine.records("tester/Settings");
    record.set("name", "Ünal \"the\n cook\"");
    record.set("gone", "x");
    record.remove("gone");
    EXPECT_TRUE(storage.listNow().empty());
    machine.advance(10);

    const auto again = make<Records>(storage, machine.timers(), "tester/Settings");
    EXPECT_EQ(again->get("name"), "Ünal \"the\n cook\"");
    EXPECT_EQ(again->get("gone"), std::nullopt);

    const std::string file = "records/" + storage.listNow("records").at(0);
    storage.writeNow(file, toBytes("{\"name\": "));
    EXPECT_TRUE(make<Records>(storage, machine.timers(), "tester/Settings")->entries().empty());
}

TEST(Platform, OpensOnlyHarmlessAddresses) {
    TestPlatform machine;
    for (const char* address :
         {"https://example.org/a?b=c&d=ü", "mailto:port@example.org", "market://details?id=x", "HTTP://x/'$(id)`\"",
          "file:///etc/passwd", "javascript:alert(1)", "--help", "https://a\nb", "", "ftp://x"})
        machine.openAddress(address);
    const std::vector<std::string> expected = {"https://example.org/a?b=c&d=%C3%BC", "mailto:port@example.org",
                                               "market://details?id=x", "http://x/%27$(id)%60%22"};
    EXPECT_EQ(machine.openedAddresses, expected);
}
