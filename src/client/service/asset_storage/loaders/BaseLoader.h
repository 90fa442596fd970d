#pragma once

#include <cstdint>
#include <functional>
#include <set>
#include <string>
#include <string_view>

#include "client/dispatcher/ContextEventDispatcher.h"
#include "platform/Bytes.h"

namespace brinvale {

class Bitmap;
class Error;
class Folder;
class HttpCall;
class SessionData;
class Texture;

/// Loads one asset, a try at a time. Each file comes from the first place that has it: the copy that an earlier
/// download has left on the device, the copy that came with the application, the content server. A kind of asset only
/// names its files and builds the asset from them.
class BaseLoader : public ContextEventDispatcher {
public:
    /// A try has ended, either way. Never dispatched inside start().
    static constexpr std::string_view COMPLETE = "complete";
    /// For reading a copy, and for a download in which nothing moves.
    static constexpr int TIMEOUT_SECONDS = 90;

    /// Tells a tester which assets came with the application and which were downloaded, and stops counting for good.
    static std::string finishAssetTracking();

    /// Begins a try. A forced one passes over the copies on the device.
    void start(bool forceDownload);
    /// Makes a loader that has failed wait for its next try.
    void resetStatus() { _status = Status::INITIATED; }

    bool initiated() const { return _status == Status::INITIATED; }
    bool running() const { return _status == Status::RUNNING; }
    bool success() const { return _status == Status::SUCCESS; }
    bool failed() const { return _status == Status::FAILED; }

    int tryCount() const { return _tryCount; }
    bool switchCDN() const;
    bool wasLastTry() const;
    /// The second of the program's clock in which the last try ended.
    std::int64_t timestamp() const { return _timestamp; }

    std::string_view loaderType() const { return _type; }
    const std::string& key() const { return _key; }
    const std::string& subfolder() const { return _subfolder; }
    /// None, and 0 bytes, until it has loaded.
    const Ref<Object>& asset() const { return _asset; }
    std::int64_t size() const { return _size; }
    const std::string& file() const { return _file; }

    std::string getDebugStatus() const;

protected:
    /// One file of an asset.
    struct Content {
        std::string url;
        std::string hash = {};  ///< its hashed name; empty for one that is never kept on the device
        std::uint32_t crc = 0;
        bool uncached = false;  ///< asks in a way that no copy on the way can answer
    };

    /// A loader without a session fetches from servers that aren't ours: no check sum is missed, and no failure is a
    /// warning.
    BaseLoader(std::string_view type, Ref<SessionData> session, std::string_view key, std::string_view subfolder);

    /// Asks for the asset's first file.
    virtual void load() = 0;
    /// Lets go of what a try has built so far.
    virtual void release() {}
    /// Whether downloads are saved on the device.
    virtual bool cacheData() const;

    /// A file in this loader's folder, as the file list and the session know it now.
    Content listed(const std::string& name, bool uncached) const;
    bool isForced() const { return _forceDownload; }
    bool isForcedOrRetried() const { return _forceDownload || _tryCount > 1; }
    /// The address of the file that was asked for last.
    const std::string& url() const { return _content.url; }

    /// Fetches a file, one at a time. The callback comes in a later turn and only in the foreground; it asks for the
    /// next file or ends the try.
    void getContent(Content content, std::function<void(Bytes)> onLoaded);
    void getPicture(Content content, std::function<void(const Ref<Bitmap>&)> onLoaded);

    /// What a picture takes in memory.
    static std::int64_t sizeOf(const Bitmap& bitmap);
    static std::int64_t sizeOf(const Texture& texture);

    void onSuccess(Ref<Object> asset, std::int64_t size);
    /// Nothing can be made of the file that came last. Its copies on the device aren't read again.
    void onFail(const std::string& message, std::string_view tag);

    void onDispose() override;

private:
    enum class Status { INITIATED, RUNNING, SUCCESS, FAILED, DISPOSED };

    void fetch(Content content);
    void readSavedCopy();
    void onSavedCopy(const Bytes& bytes);
    void passOverSavedCopy();
    void readPackagedCopy();
    void read(const Folder& folder, void (BaseLoader::*onRead)(const Bytes&), void (BaseLoader::*otherwise)());
    void onReadingTimeout();
    void swapSavedFileWithDownloaded();

    void download();
    void watchDownload();
    void onDownloaded(const Bytes& bytes);
    void onDownloadError(const Error& error);
    void onDownloadTimeout();
    void failDownload(const std::string& step);

    bool passesCheck(const Bytes& bytes) const;
    void saveData(const Bytes& bytes);
    void removeSavedCopy();
    void handOn(const Bytes& bytes);
    void callBack(std::function<void()> call);

    const Object* nextStep();
    void stopFetching();
    void fail(const std::string& message, std::initializer_list<std::string_view> tags);
    void endTry(Status status);
    bool isOurs() const { return _session != nullptr; }

    const std::string_view _type;
    const Ref<SessionData> _session;
    const std::string _key, _subfolder;

    Status _status = Status::INITIATED;
    bool _forceDownload = false;
    int _tryCount = 0;
    std::int64_t _timestamp = 0;
    Ref<Object> _asset;
    std::int64_t _size = 0;
    std::set<std::string> _badPackagedFiles;

    // The file that is being fetched.
    Content _content;
    std::string _requestUrl;
    std::string _fileName;  // of its copies on the device; empty when it can't have any
    std::function<void(Bytes)> _onBytes;
    std::function<void(const Ref<Bitmap>&)> _onPicture;
    bool _isPackagedFile = false;
    bool _isSavedFile = false;     // the bytes at hand are those of the saved copy
    bool _isSavedFileBad = false;  // what comes next takes its place
    Ref<Object> _step;             // owns the callbacks of what is awaited, so that they end with it
    Ref<HttpCall> _call;
    int _downloadTimeout = -1, _readingTimeout = -1;

    // For the debug status.
    int _lastHttpStatus = 0;
    std::int64_t _lastTimeoutReset = 0;
    std::string _savedFilePath, _file;
};

}  // namespace brinvale
