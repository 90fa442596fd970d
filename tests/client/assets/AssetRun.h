/*
 * Gives asset tests a simulated machine, two content servers and a log that can be read back.
 * publish() puts content on the servers and adds it to the file list, and begin() builds a fresh
 * session, file list and asset storage from that. Published content, the list and the device's
 * files outlive begin(), so calling it again acts as the next start of the program. Tests then
 * move the clock with machine.advance() and look at handles, requests and warnings.
 */
#pragma once

#include <gtest/gtest.h>

#include <map>

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/ProcessState.h"
#include "client/config/Filelist.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/service/asset_storage/AssetStorage.h"
#include "doubles/TestPlatform.h"
#include "platform/Codecs.h"
#include "platform/Xml.h"

namespace brinvale {

/// Observes assets, and counts what it hears.
struct AssetWatcher : Object {
    void watch(const Ref<AssetHandle>& handle) {
        // Both callbacks are bound to this watcher by name. Watching the same handle twice before
        // it has loaded still counts one load.
        handle->addObserver(this, on(this, "loaded", [this] { ++loaded; }), on(this, "failed", [this] { ++failed; }));
    }
    int loaded = 0, failed = 0;
};

/// A run with an asset storage, and two content servers that have what was published.
template <class Machine>
class AssetRun : public testing::Test {
protected:
    // Covers a full series of twelve tries: eleven waits of 5 seconds make 55 seconds.
    static constexpr int ALL_TRIES = 60'000;  ///< milliseconds

    template <class... Arguments>
    explicit AssetRun(Arguments... arguments) : machine(arguments...) {
        Logging::setTargets({warnings});
        machine.serve([this](const HttpRequest& request, HttpAnswer answer) {
            requests.push_back(request.url);
            // The query is cut off, since content is stored under the bare path.
            const std::string address = request.url.substr(0, request.url.find('?'));
            // Both server prefixes have 16 characters, so the length of the first one fits the
            // second as well.
            const auto file = served.find(address.substr(std::string_view("http://one.test/").size()));
            const bool isThere = file != served.end() && (isFirstServerUp || address.starts_with("http://two"));
            answer.status(isThere ? 200 : 404);
            answer.complete(isThere ? file->second : toBytes("<html>Not here</html>"));
        });
    }
    ~AssetRun() override {
        // The context goes first, and advance(0) then runs what is due at once, while the log
        // target is still in place.
        GameContext::dispose();
        machine.advance(0);
        Logging::setTargets({});
        ProcessState::reset();
    }

    /// Answers its hashed name. The next run's file list has it.
    std::string publish(const std::string& path, const Bytes& content) {
        // The path is part of the hash, so equal content under two paths gets two names.
        const std::string hash = "hashed_files/" + md5Hex(path + std::string(asText(content)));
        served[hash] = content;
        // The checksum is fixed here. A test that later overwrites served[hash] makes a download
        // that disagrees with the list.
        _list += "<file crc='" + toText(std::int64_t{crc32(content)}) + "'>" + path + "," + hash + "</file>";
        return hash;
    }
    std::string publish(const std::string& path, std::string_view text) { return publish(path, toBytes(text)); }

    /// Begins a run, or the next one, with these switches of the session.
    void begin(std::vector<std::string> switches = {"versions_enabled", "crc_enabled"}) {
        GameContext::dispose();
        std::string reply =
            "<content_url1>http://one.test/</content_url1><content_url2>http://two.test/</content_url2>";
        for (const std::string& name : switches) reply += "<" + name + ">1</" + name + ">";
        const auto session = make<SessionData>();
        session->parseFrom(XmlDocument::parse("<session>" + reply + "</session>", "a session"));
        // The file list needs the session, and the storage is made last, when the context already
        // holds both.
        const auto filelist = make<Filelist>(session);
        filelist->parseData(XmlDocument::parse("<list><files>" + _list + "</files></list>", "a file list"));
        GameContext::setValue(session);
        GameContext::setValue(filelist);
        GameContext::setValue(make<AssetStorage>());
        // Requests and warnings start empty, so tests count only those of the current run.
        requests.clear();
        warnings->text.clear();
    }

    static AssetStorage& storage() { return context().assetStorage(); }
    const Folder& device() { return machine.files().storage(); }

    Ref<AssetHandle> loaded(const Ref<AssetHandle>& handle) {
        // Moves no time, so it suits loads that succeed at the first try; one that must wait for a
        // retry fails the expectation.
        machine.advance(0);
        EXPECT_TRUE(handle->success()) << handle->handleKey();
        return handle;
    }

    struct Warnings : LogTarget {
        void log(const LogEntry& entry) override {
            // Lower levels are more severe, so this keeps warnings and everything worse.
            if (entry.level <= LogLevel::WARN) text += (entry.isSevere() ? "ERROR " : "") + entry.text() + "\n";
        }
        std::string text;
    };

    Machine machine;
    const std::shared_ptr<Warnings> warnings = std::make_shared<Warnings>();
    std::map<std::string, Bytes> served;
    std::vector<std::string> requests;
    bool isFirstServerUp = true;

private:
    std::string _list;
};

}  // namespace brinvale
