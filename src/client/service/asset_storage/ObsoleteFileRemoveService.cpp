/*
 * One listing of the hashed files' folder fills a queue of obsolete names, and a chain of single
 * deletions empties it. Each deletion arms the timer for the next, whatever its outcome, until the
 * queue is empty and the totals are logged. Queue, results and timings sit in the process-wide
 * state and not in the service, so a later service of the same process takes up the queue where
 * the last one left it.
 */
#include "client/service/asset_storage/ObsoleteFileRemoveService.h"

#include <fmt/format.h>

#include <algorithm>

#include "base/Log.h"
#include "base/ProcessState.h"
#include "client/config/Filelist.h"
#include "client/config/GameContext.h"
#include "client/service/app/IAppService.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

/// What the services of one process hand on to each other.
struct ObsoleteFiles {
    // Set by a listing that has succeeded, even an empty one. After a failed listing it stays
    // false, so the start() of a later service lists again.
    bool isListed = false;
    std::size_t itemCount = 0;
    // A name leaves the waiting ones before its removal begins, and joins one of the other two
    // when the outcome is known.
    std::vector<std::string> waiting, deleted, failed;
    double listingSeconds = 0, deletionSeconds = 0;

    static ObsoleteFiles& instance() { return ProcessState::of<ObsoleteFiles>(); }
    static Folder folder() { return platform().files().storage().folder(Filelist::HASHED_FILES_DIR); }

    /// Without a list nobody can say what is still needed.
    static bool isObsolete(const std::string& name) {
        const Filelist& filelist = context().filelist();
        return !filelist.isEmpty() && !filelist.hasHash(name) && !folder().isFolder(name);
    }

    void report() {
        // At least 1, since both lists are empty when all waiting names have become needed again,
        // and the average would divide by zero.
        const std::size_t count = std::max<std::size_t>(deleted.size() + failed.size(), 1);
        log.info(fmt::format("File listing took {:.4f} seconds. Found {} items.", listingSeconds, itemCount));
        log.info(fmt::format("Removed: {} files: {}\nFailed to remove: {} files: {}", deleted.size(),
                             fmt::join(deleted, " "), failed.size(), fmt::join(failed, " ")));
        log.info(fmt::format("total duration: {:.4f} seconds. Average duration per file: {:.5f}", deletionSeconds,
                             deletionSeconds / static_cast<double>(count)));
    }
};

}  // namespace

void ObsoleteFileRemoveService::init() {
    _timer = platform().timers().after(OBSOLETE_FILES_REMOVE_DELAY * 1000, on<&ObsoleteFileRemoveService::start>(this));
}

// With the folder listed and nothing waiting, the service stays idle.
void ObsoleteFileRemoveService::start() {
    const ObsoleteFiles& files = ObsoleteFiles::instance();
    if (!files.isListed)
        listFolder();
    else if (!files.waiting.empty())
        scheduleDeletion();
}

void ObsoleteFileRemoveService::listFolder() {
    const Folder& storage = platform().files().storage();
    if (!storage.isFolder(""))
        return log.info("storage is NULL / not directory / does not exists: {0} Skipping.", {storage.describe("")});
    if (!storage.isFolder(Filelist::HASHED_FILES_DIR))
        return log.info("storage/hashed_files/ is NULL / not directory / does not exists: {0} Skipping.",
                        {storage.describe(Filelist::HASHED_FILES_DIR)});

    const double began = platform().clock().unixSeconds();
    ObsoleteFiles::folder()
        .list()
        .then(on(this, "listed",
                 [this, began](const std::vector<std::string>& names) {
                     onListed(names, platform().clock().unixSeconds() - began);
                 }))
        .failed(on(this, "unlisted", [] { log.info("Content directory listing failed. Skipping. Error: ioError"); }));
}

void ObsoleteFileRemoveService::onListed(const std::vector<std::string>& names, double seconds) {
    ObsoleteFiles& files = ObsoleteFiles::instance();
    files.isListed = true;
    files.listingSeconds = seconds;
    files.itemCount = names.size();
    if (names.empty()) return log.info("No files at /hashed_files/ directory. Skipping");

    std::ranges::copy_if(names, std::back_inserter(files.waiting), ObsoleteFiles::isObsolete);
    if (!files.waiting.empty()) scheduleDeletion();
}

// Each caller runs after the previous timer has fired, so _timer always names the one that is
// pending and onDispose() has no other to cancel.
void ObsoleteFileRemoveService::scheduleDeletion() {
    _timer = platform().timers().after(FILE_DELETE_DELAY, on<&ObsoleteFileRemoveService::deleteNext>(this));
}

void ObsoleteFileRemoveService::deleteNext() {
    // In the background no timer runs. Activation starts a full delay, after which this check is
    // made again.
    if (auto* app = context().find<IAppService>(); app && !app->isActive())
        return app->onActivated.addOnce(on<&ObsoleteFileRemoveService::scheduleDeletion>(this));

    // A restart since the listing may have brought another file list.
    ObsoleteFiles& files = ObsoleteFiles::instance();
    while (!files.waiting.empty() && !ObsoleteFiles::isObsolete(files.waiting.back())) files.waiting.pop_back();
    if (files.waiting.empty()) return files.report();

    const std::string name = files.waiting.back();
    files.waiting.pop_back();
    // The outcome counts even when this service has gone by then.
    const auto noteIn = [name, began = platform().clock().unixSeconds()](auto list) {
        // Looks the state up when it runs and captures no pointer to the service, which may have
        // been destroyed meanwhile.
        return unowned([=] {
            ObsoleteFiles& files = ObsoleteFiles::instance();
            (files.*list).push_back(name);
            // Counts the removals without the pauses between them: two that take 0.02 seconds each
            // give a total of 0.04 and an average of 0.02.
            files.deletionSeconds += platform().clock().unixSeconds() - began;
        });
    };
    // A failed removal doesn't break the chain. Its name isn't put back, so this process doesn't
    // try it again.
    ObsoleteFiles::folder()
        .remove(name)
        .then(noteIn(&ObsoleteFiles::deleted))
        .failed(noteIn(&ObsoleteFiles::failed))
        .always(on<&ObsoleteFileRemoveService::scheduleDeletion>(this));
}

// Ends the wait, not the work: the names still waiting stay in the process state.
void ObsoleteFileRemoveService::onDispose() { platform().timers().cancel(_timer); }

}  // namespace brinvale
