/*
 * Runs a try as a chain of asynchronous steps. start() calls the subclass's load(), which asks for
 * a file; fetch() picks the place to get it from, and handOn() passes the bytes or the decoded
 * picture to the subclass's callback. That callback asks for another file or ends the try, and
 * success and failure meet in endTry(), which dispatches COMPLETE. What is awaited is held by
 * _step, _call and two timers; stopFetching() drops them together, so that a late answer can't
 * disturb a later step.
 */
#include "client/service/asset_storage/loaders/BaseLoader.h"

#include <fmt/format.h>

#include "base/Log.h"
#include "base/Numbers.h"
#include "client/config/Filelist.h"
#include "client/config/GameContext.h"
#include "client/config/SessionData.h"
#include "client/game/settings/AppConfig.h"
#include "client/logging/LogTag.h"
#include "client/service/app/IAppService.h"
#include "client/service/asset_storage/LoadersManager.h"
#include "client/service/asset_storage/loaders/AssetTracking.h"
#include "client/utils/Uncached.h"
#include "engine/Texture.h"
#include "platform/Codecs.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

Folder savedCopies() { return platform().files().storage().folder(Filelist::HASHED_FILES_DIR); }
Folder packagedCopies() { return platform().files().application().folder(Filelist::HASHED_FILES_DIR); }

}  // namespace

std::string BaseLoader::finishAssetTracking() { return AssetTracking::instance().finish(); }

BaseLoader::BaseLoader(std::string_view type, Ref<SessionData> session, std::string_view key,
                       std::string_view subfolder)
    : _type(type), _session(std::move(session)), _key(key), _subfolder(subfolder) {}

// True after the 6th of 12 tries and no other, which is also why fail() writes its log entry at
// most once a load.
bool BaseLoader::switchCDN() const { return _tryCount == LoadersManager::TOTAL_TRY_COUNT; }
bool BaseLoader::wasLastTry() const { return _tryCount == 2 * LoadersManager::TOTAL_TRY_COUNT; }
bool BaseLoader::cacheData() const { return !appConfig().DEV && appConfig().KEEPS_DOWNLOADS; }

// Four bytes a pixel, multiplied in 64 bits: 1024 x 512 pixels give 2,097,152.
std::int64_t BaseLoader::sizeOf(const Bitmap& bitmap) { return std::int64_t{4} * bitmap.width() * bitmap.height(); }

std::int64_t BaseLoader::sizeOf(const Texture& texture) {
    return std::int64_t{4} * toInt32(texture.nativeWidth()) * toInt32(texture.nativeHeight());
}

void BaseLoader::start(bool forceDownload) {
    // Counted before load(), so that isForcedOrRetried() already holds inside the load() of a
    // second try.
    ++_tryCount;
    _status = Status::RUNNING;
    _forceDownload = forceDownload;
    load();
}

// Needs a session, whose address it reads anew at each call; a try after a change of server
// therefore asks the new one.
BaseLoader::Content BaseLoader::listed(const std::string& name, bool uncached) const {
    const Filelist* filelist = context().find<Filelist>();
    const std::string hash = filelist ? filelist->getHash(_subfolder + name) : "Missing filelist";
    return {_session->contentURL() + hash, hash, filelist ? filelist->getCRC32(_subfolder + name) : 0, uncached};
}

// Of the two callbacks just one is set at a time, and handOn() tells by it whether to decode.
void BaseLoader::getContent(Content content, std::function<void(Bytes)> onLoaded) {
    _onBytes = std::move(onLoaded);
    _onPicture = nullptr;
    fetch(std::move(content));
}

void BaseLoader::getPicture(Content content, std::function<void(const Ref<Bitmap>&)> onLoaded) {
    _onBytes = nullptr;
    _onPicture = std::move(onLoaded);
    fetch(std::move(content));
}

void BaseLoader::fetch(Content content) {
    _content = std::move(content);
    _requestUrl = _content.uncached ? uncached(_content.url) : _content.url;
    _fileName = Filelist::fileName(_content.hash);
    _isPackagedFile = _isSavedFile = _isSavedFileBad = false;

    if (_forceDownload || _fileName.empty()) return download();
    // In DEV saved copies are passed over, as the default cacheData() doesn't write them there
    // either.
    appConfig().DEV ? readPackagedCopy() : readSavedCopy();
}

void BaseLoader::readSavedCopy() {
    _savedFilePath = _content.hash;
    if (!savedCopies().exists(_fileName)) return readPackagedCopy();
    read(savedCopies(), &BaseLoader::onSavedCopy, &BaseLoader::passOverSavedCopy);
}

// A wrong checksum leads straight to the server, whereas a copy that can't be read still gives the
// packaged one a chance.
void BaseLoader::onSavedCopy(const Bytes& bytes) {
    // Set before the bytes are used, so that onFail() removes this copy if they turn out to be
    // useless.
    _isSavedFile = true;
    if (passesCheck(bytes)) return handOn(bytes);
    log.warn("Wrong checksum for saved file: {0} {1}", {_savedFilePath, _key});
    swapSavedFileWithDownloaded();
}

void BaseLoader::passOverSavedCopy() {
    // Lets saveData() write over the file, which it would otherwise leave as it is.
    _isSavedFileBad = true;
    readPackagedCopy();
}

void BaseLoader::readPackagedCopy() {
    if (!PackagedFiles::instance().names.contains(_fileName) || _badPackagedFiles.contains(_fileName) ||
        !packagedCopies().exists(_fileName))
        return download();

    // Set before reading, because onReadingTimeout() tells by it which of the two copies was too
    // slow.
    _isPackagedFile = true;
    AssetTracking::instance().notePackaged(_key);
    read(packagedCopies(), &BaseLoader::handOn, &BaseLoader::download);
}

// The timer and the step must come after stopFetching(), which would drop them. A read that fails
// goes on to the given other way within the same try.
void BaseLoader::read(const Folder& folder, void (BaseLoader::*onRead)(const Bytes&), void (BaseLoader::*otherwise)()) {
    stopFetching();
    _file = folder.describe(_fileName);
    _readingTimeout = platform().timers().after(TIMEOUT_SECONDS * 1000, on<&BaseLoader::onReadingTimeout>(this));
    const Object* step = nextStep();
    folder.read(_fileName)
        .then(on(step, "read", [this, onRead](const Bytes& bytes) { (this->*onRead)(bytes); }))
        .failed(on(step, "unread", [this, otherwise](const Error& error) {
            log.warnVerbose("createStreamForPath error", {}, {LogTag::NEED_CHECK}, &error);
            (this->*otherwise)();
        }));
}

void BaseLoader::onReadingTimeout() {
    log.debug("Timeout occurred. (Storage) {0}", {getDebugStatus()});
    _isPackagedFile ? download() : swapSavedFileWithDownloaded();
}

void BaseLoader::swapSavedFileWithDownloaded() {
    removeSavedCopy();
    download();
}

void BaseLoader::download() {
    stopFetching();
    // From here on the bytes are the server's, so a failure mustn't be blamed on a copy that was
    // read before.
    _isPackagedFile = _isSavedFile = false;
    AssetTracking::instance().noteDownloaded(_key);
    watchDownload();
    _call = platform().http().send({.url = _requestUrl});
    _call->onStatus.add(on(this, "status", [this](int status) { _lastHttpStatus = status; }));
    _call->onProgress.add(on<&BaseLoader::watchDownload>(this));
    _call->onComplete.add(on<&BaseLoader::onDownloaded>(this));
    _call->onError.add(on<&BaseLoader::onDownloadError>(this));
}

// Each progress event starts the time anew: progress at second 80 moves the timeout from second 90
// to second 170.
void BaseLoader::watchDownload() {
    platform().timers().cancel(_downloadTimeout);
    _downloadTimeout = platform().timers().after(TIMEOUT_SECONDS * 1000, on<&BaseLoader::onDownloadTimeout>(this));
    _lastTimeoutReset = platform().clock().millis();
}

void BaseLoader::onDownloaded(const Bytes& bytes) {
    constexpr int FIRST_ERROR_STATUS = 400;
    // A completed call may still carry an error status, and its body is then neither checked nor
    // saved. The status has to be read before stopFetching() lets go of the call.
    if (_call->status() >= FIRST_ERROR_STATUS) return failDownload("onURLIOErrorHandler");
    stopFetching();
    if (!passesCheck(bytes))
        return onFail("onURLCompleteHandler: Wrong checksum for " + _requestUrl + " " + _key,
                      "BaseLoader.onURLCompleteHandler");
    saveData(bytes);
    handOn(bytes);
}

void BaseLoader::onDownloadError(const Error& error) {
    failDownload(error.id() == HttpCall::NETWORK_ERROR ? "onURLIOErrorHandler" : "onURLSecurityErrorHandler");
}

void BaseLoader::onDownloadTimeout() {
    log.debug("Timeout occurred (NET) {0}", {getDebugStatus()});
    failDownload("handleTimeout");
}

// Uses fail() and not onFail(), since no file has come whose copies would have to be ruled out.
void BaseLoader::failDownload(const std::string& step) {
    const std::string status = toText(_lastHttpStatus);
    fail(step + ": " + _requestUrl + "; status " + status, {"BaseLoader." + step, "HTTPStatus" + status});
}

bool BaseLoader::passesCheck(const Bytes& bytes) const {
    const Filelist* filelist = context().find<Filelist>();
    if (!filelist || !filelist->enabledCRCChecks()) return true;
    const std::string what = _requestUrl + " " + _key;
    // A checksum of 0 means that none is known, and the bytes pass.
    if (_content.crc == 0) {
        if (isOurs() && !appConfig().DEV) log.warn("Missing CRC32 info for: {0}", {what});
        return true;
    }

    const std::uint32_t crc = crc32(bytes);
    if (crc == _content.crc)
        log.info("CRC32 ok for: {0}  Data length: {1}", {what, bytes.size()});
    else
        log.info("Wrong checksum for: {0} calculated: {1}  given: {2} Data length: {3}",
                 {what, crc, _content.crc, bytes.size()});
    return crc == _content.crc;
}

void BaseLoader::saveData(const Bytes& bytes) {
    if (!cacheData() || bytes.empty() || _fileName.empty()) return;
    _file = savedCopies().describe(_fileName);
    // A copy already there stays, even after a forced download, unless this fetch has found it
    // bad.
    if (!_isSavedFileBad && savedCopies().exists(_fileName)) return;

    // If the subclass can make nothing of these bytes, onFail() then removes the copy written
    // here.
    _isSavedFile = true;
    // A full disk costs no more than the next run's download.
    savedCopies().write(_fileName, bytes).failed(unowned([file = _file](const Error& error) {
        log.infoVerbose("saveData() File: {0} Stream: {1} ", {file, error.message()}, {LogTag::NEED_CHECK}, &error);
    }));
}

void BaseLoader::removeSavedCopy() {
    // The storage does one thing after the other: what is saved from here on comes after this.
    _isSavedFileBad = true;
    if (savedCopies().isFolder(_fileName)) return;
    savedCopies().remove(_fileName).failed(
        unowned([] { log.info("callLoadFromNet() - couldn't delete saved file with wrong checksum: ioError"); }));
}

void BaseLoader::handOn(const Bytes& bytes) {
    if (bytes.empty()) return onFail("onURLCompleteHandler: 0 bytes" + _requestUrl, "BaseLoader.onURLCompleteHandler");
    // The callback is copied because it may ask for the next file, which replaces _onBytes while
    // it runs. The bytes are copied because the call may have to wait for the foreground.
    if (_onBytes) return callBack([call = _onBytes, bytes = bytes]() mutable { call(std::move(bytes)); });

    // Takes the place of the reading's step. After a copy was read, the reading timer still runs
    // and so covers the decoding as well.
    const Object* step = nextStep();
    platform()
        .images()
        .decode(bytes, _content.url)
        .then(on(step, "decoded",
                 [this](const Ref<Bitmap>& bitmap) { callBack([call = _onPicture, bitmap] { call(bitmap); }); }))
        .failed(on(step, "undecoded",
                   [this] { onFail("onIOErrorHandler: " + _requestUrl, "BaseLoader.onIOErrorHandler"); }));
}

void BaseLoader::callBack(std::function<void()> call) {
    // Comes before the wait for the foreground, so that no timeout can strike during it.
    stopFetching();
    // Some devices end a program that makes textures in the background.
    auto* app = context().find<IAppService>();
    if (!app || app->isActive()) return call();
    // Goes through callBack() again, so the state is checked anew on activation. The new step owns
    // the wait, and disposal ends it.
    app->onActivated.addOnce(on(nextStep(), "activated", [this, call = std::move(call)] { callBack(call); }));
}

// The previous step goes when it is replaced, and the callbacks it owns go with it.
const Object* BaseLoader::nextStep() {
    _step = make<Object>();
    return _step.get();
}

// May be called repeatedly. Each member is reset before its timer is cancelled or its call closed,
// so nothing that runs meanwhile finds the old value.
void BaseLoader::stopFetching() {
    platform().timers().cancel(std::exchange(_downloadTimeout, -1));
    platform().timers().cancel(std::exchange(_readingTimeout, -1));
    if (_call) std::exchange(_call, nullptr)->close();
    _step = nullptr;
}

void BaseLoader::onSuccess(Ref<Object> asset, std::int64_t size) {
    // Asset and size are set before endTry(), whose listeners may read them at once.
    _asset = std::move(asset);
    _size = size;
    endTry(Status::SUCCESS);
}

// The names of bad packaged files live in this loader, so another loader of the same file still
// reads the packaged copy.
void BaseLoader::onFail(const std::string& message, std::string_view tag) {
    // These bytes are of no use, so no later try may find them again.
    if (_isPackagedFile) _badPackagedFiles.insert(_fileName);
    if (_isSavedFile) removeSavedCopy();
    fail(message, {tag});
}

void BaseLoader::fail(const std::string& message, std::initializer_list<std::string_view> tags) {
    stopFetching();
    release();
    if (switchCDN()) {
        const std::string text = std::string(_type) + ":" + _subfolder + _key + "; " + message;
        isOurs() ? log.warnVerbose(text, {}, tags) : log.infoVerbose(text, {}, tags);
    }
    endTry(Status::FAILED);
}

void BaseLoader::endTry(Status status) {
    // A disposed loader keeps its DISPOSED status and dispatches nothing.
    if (isDisposed()) return;
    _status = status;
    // Whole seconds, rounded down: 12,999 milliseconds give 12. Set before the dispatch, like the
    // status, for listeners that read them.
    _timestamp = platform().clock().millis() / 1000;
    dispatch(COMPLETE);
}

std::string BaseLoader::getDebugStatus() const {
    // Indexed by the value of Status, so the names must keep the order of that enum.
    constexpr std::string_view STATUS_NAMES[] = {"INITIATED", "RUNNING", "SUCCESS", "FAILED", "DISPOSED"};
    return fmt::format(
        "key {} _status {} timestamp {} tryCount {} lastHttpStatus {} success {} failed {} disposed {} "
        "downloadTimeoutID: {} loadFromCacheTimeoutID: {} _lastTImeoutResetTime: {:.2f}s _savedFilePath: {} "
        "_isPackagedFile: {} _processContent: {}",
        _key, STATUS_NAMES[static_cast<int>(_status)], _timestamp, _tryCount, _lastHttpStatus, success(), failed(),
        isDisposed(), _downloadTimeout, _readingTimeout,
        static_cast<double>(platform().clock().millis() - _lastTimeoutReset) / 1000,
        _savedFilePath.empty() ? "null" : _savedFilePath, _isPackagedFile, _onPicture != nullptr);
}

void BaseLoader::onDispose() {
    // Fetching stops first, so that no callback can reach what release() lets go of.
    stopFetching();
    release();
    _asset = nullptr;
    _size = 0;
    _status = Status::DISPOSED;
    ContextEventDispatcher::onDispose();
}

}  // namespace brinvale
