/*
 * Answers a run's requests from the demo content on disk: the URL goes into requests, the path
 * after the host is read from the shelf, and a file that isn't there gives a 404 with no bytes.
 */
#pragma once

#include "client/assets/AssetRun.h"
#include "server/ContentShelf.h"

namespace brinvale {

/// A run whose content server has the packed demo.
template <class Machine>
class DemoAssetRun : public AssetRun<Machine> {
protected:
    DemoAssetRun() {
        this->machine.serve([this](const HttpRequest& request, HttpAnswer answer) {
            this->requests.push_back(request.url);
            const auto file = _shelf.read(request.url.substr(std::string_view("http://one.test/").size()));
            answer.status(file ? 200 : 404);
            answer.complete(file.value_or(Bytes()));
        });
    }

    void beginWithDemo() {
        this->begin();
        context().filelist().parseData(XmlDocument::parse(asText(*_shelf.read(ContentShelf::MAIN_LIST)), "the list"));
    }

private:
    ContentShelf _shelf{DEMO_CONTENT};
};

}  // namespace brinvale
