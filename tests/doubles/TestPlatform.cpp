#include "doubles/TestPlatform.h"

#include <stdlib.h>

#include "base/Error.h"
#include "base/Turn.h"

namespace brinvale {

namespace {

std::filesystem::path freshFolder() {
    std::string path = (std::filesystem::temp_directory_path() / "brinvale-XXXXXX").string();
    if (!::mkdtemp(path.data())) throw Error("There is no room for a folder in " + path);
    return path;
}

/// Answers inside the process.
struct ServedRequests : HttpTransport {
    explicit ServedRequests(TestPlatform::Server server) : server(std::move(server)) {}

    void send(HttpRequest request, HttpAnswer answer) override {
        Turn::later([server = server, request = std::move(request), answer] { server(request, answer); });
    }

    TestPlatform::Server server;
};

}  // namespace

TestPlatform::TestPlatform(std::filesystem::path application)
    : Platform({Clock::Kind::STEPPED, std::move(application), freshFolder()}) {
    serve([](const HttpRequest& request, HttpAnswer answer) { answer.fail("Nobody answers " + request.url); });
    setAddressOpener([this](const std::string& address) {
        openedAddresses.push_back(address);
        return true;
    });
}

TestPlatform::~TestPlatform() {
    const std::filesystem::path folder = files().storage().locate("");
    std::error_code ignored;
    std::filesystem::remove_all(folder, ignored);
}

void TestPlatform::serve(Server server) { http().setTransport(std::make_unique<ServedRequests>(std::move(server))); }

}  // namespace brinvale
