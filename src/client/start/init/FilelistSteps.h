#pragma once

#include <deque>
#include <string>

#include "client/start/init/SequenceStep.h"
#include "platform/Http.h"
#include "platform/Timers.h"

namespace brinvale {

/// Loads the session's three file lists, one after the other. A failure starts the pass over after a pause; when the
/// primary content servers keep failing, the session moves to the secondary ones.
class FilelistInitStep : public SequenceStep {
public:
    FilelistInitStep();
    void start() override;
    void cancel() override { stopLoading(); }

private:
    void loadNext();
    void watchSilence();
    void onComplete(const Bytes& reply);
    void onError(const Error& error);
    void retryOrFail(const std::string& reason, int id);
    void stopLoading();

    std::deque<std::string> _addresses;
    Ref<HttpCall> _call;
    TimerId _timer = 0;  // of the server's silence, or of the next try
    int _retries = 0;
};

/// Reads which files came with the application.
class PackagedFilelistInitStep : public SequenceStep {
public:
    PackagedFilelistInitStep() : SequenceStep("packaged_filelist") {}
    void start() override;
    void cancel() override;

private:
    void onRead(const Bytes& list);
    void onError(const Error& error);

    TimerId _retryTimer = 0;
    int _retries = 0;
};

}  // namespace brinvale
