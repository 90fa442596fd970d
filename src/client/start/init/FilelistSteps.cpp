/*
 * Finds out which files exist, in two ways. One step downloads the session's lists in turn and
 * parses each into the context's Filelist; the other reads a comma-separated list shipped with the
 * application into PackagedFiles. Both answer a failed load by setting a timer that calls start()
 * again, so start() has to work on a step that has run before. Their retry counters outlive those
 * passes and bound them.
 */
#include "client/start/init/FilelistSteps.h"

#include <ranges>

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "client/config/Filelist.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/service/connection/LoginPage.h"
#include "client/start/init/LoginSteps.h"
#include "client/utils/Uncached.h"
#include "platform/Platform.h"
#include "platform/Xml.h"

namespace brinvale {

namespace {

constexpr int MAX_RETRIES = 6;
constexpr int RETRY_MS = 5000;
constexpr int SILENCE_MS = 30'000;
constexpr std::size_t SHOWN_OF_REPLY = 255;
constexpr int FIRST_ERROR_STATUS = 400;

}  // namespace

FilelistInitStep::FilelistInitStep() : SequenceStep("filelist") { waitFor<SessionInitStep>(); }

void FilelistInitStep::start() {
    const SessionData& session = context().sessionData();
    if (session.isDebug()) return success();
    // The queue is filled anew on each pass, so a retry also loads again the lists that were
    // already parsed.
    _addresses = {session.filelistURL(), session.locaFilelistURL(), session.definitionFilelistURL()};
    loadNext();
}

void FilelistInitStep::loadNext() {
    if (_addresses.empty()) return success();
    Logger("FilelistInitStep").debug("Loading filelist: {0}", {_addresses.front()});
    _call = platform().http().send({.url = uncached(_addresses.front())});
    _call->onProgress.add(on<&FilelistInitStep::watchSilence>(this));
    _call->onComplete.add(on<&FilelistInitStep::onComplete>(this));
    _call->onError.add(on<&FilelistInitStep::onError>(this));
    watchSilence();
}

// Every sign of progress sets the clock back, so the 30 seconds limit a silence and not the whole
// download: a slow file that keeps arriving isn't cut off.
void FilelistInitStep::watchSilence() {
    platform().timers().cancel(_timer);
    _timer = platform().timers().after(
        SILENCE_MS, on(this, "silence", [this] { onError(Error("Timeout.", HttpCall::NETWORK_ERROR)); }));
}

void FilelistInitStep::onComplete(const Bytes& reply) {
    platform().timers().cancel(_timer);
    // A call can complete and still carry a refusal: a 404 arrives here with a body that must not
    // be parsed as a list.
    if (_call->status() >= FIRST_ERROR_STATUS) return onError(Error("Refused", HttpCall::NETWORK_ERROR));
    const std::string_view text = asText(reply);
    XmlDocument list;
    try {
        list = XmlDocument::parse(text, _addresses.front());
    } catch (const Error&) {
        const std::string shown(text.empty() ? "no data" : firstCharacters(text, SHOWN_OF_REPLY));
        // A web page in place of the list counts as a network error; other unreadable text gets
        // the id 0. The id decides whether AppInit reports a lost network or merely logs.
        return retryOrFail("onFilelistLoaded: error \n" + shown, isWebPage(text) ? HttpCall::NETWORK_ERROR : 0);
    }
    context().filelist().parseData(list);
    // The address leaves the queue after its list is parsed, because the error messages name the
    // front one.
    _addresses.pop_front();
    loadNext();
}

void FilelistInitStep::onError(const Error& error) {
    const std::string failure = error.id() == HttpCall::NETWORK_ERROR ? "onFilelistIOError" : "onFilelistSecurityError";
    retryOrFail(failure + ": httpStatus " + toText(_call->status()) + " url " + _addresses.front(), error.id());
}

void FilelistInitStep::retryOrFail(const std::string& reason, int id) {
    SessionData& session = context().sessionData();
    // The first six failures each raise the counter, and the seventh finds it at 6. Then the
    // session moves to the secondary servers with a fresh count, or the step fails if it can't.
    if (_retries == MAX_RETRIES) {
        if (!session.canSwitchToSecondaryCDN()) return fail(Error(reason, id));
        session.switchToSecondaryCDN();
        _retries = 0;
    } else {
        ++_retries;
    }
    // Has to come before the pause is set: both timers share _timer, and stopLoading() would
    // cancel the pause.
    stopLoading();
    _timer = platform().timers().after(RETRY_MS, on<&FilelistInitStep::start>(this));
}

void FilelistInitStep::stopLoading() {
    if (_call) _call->close();
    platform().timers().cancel(_timer);
}

void PackagedFilelistInitStep::start() {
    const Folder& application = platform().files().application();
    const std::string name = std::string(Filelist::HASHED_FILES_DIR_SUFFIX) + "_filelist";
    // A missing file fails at once, since the retries are meant for errors while reading.
    if (!application.exists(name)) return fail(Error("initFilelist - file doesn't exist "));
    application.read(name)
        .then(on<&PackagedFilelistInitStep::onRead>(this))
        .failed(on<&PackagedFilelistInitStep::onError>(this));
}

void PackagedFilelistInitStep::onRead(const Bytes& list) {
    auto& names = PackagedFiles::instance().names;
    // The set belongs to a shared instance, so names from an earlier read would otherwise stay in
    // it.
    names.clear();
    // A single name without a comma is the mark of an empty list.
    const std::string_view text = asText(list);
    // Pieces are taken as they stand: "a, b," gives "a", " b" and an empty name.
    if (text.find(',') != text.npos)
        for (const auto name : std::views::split(text, ',')) names.emplace(name.begin(), name.end());
    Logger("PackagedFilelistInitStep")
        .info(list.empty() ? "loadData finished with empty data" : "loadData finished with {0} files", {names.size()});
    success();
}

void PackagedFilelistInitStep::onError(const Error& error) {
    // The counter is compared before it is raised, so failures one to six set the timer and the
    // seventh ends the step.
    if (_retries++ == MAX_RETRIES) return fail(Error("handleError too many tries ioError", error.id()));
    _retryTimer = platform().timers().after(RETRY_MS, on<&PackagedFilelistInitStep::start>(this));
}

void PackagedFilelistInitStep::cancel() { platform().timers().cancel(_retryTimer); }

}  // namespace brinvale
