#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Signal.h"
#include "client/dispatcher/ContextEventDispatcher.h"
#include "client/game/protocol/AES.h"
#include "client/service/connection/SynchronizedModels.h"
#include "client/service/connection/task/Task.h"
#include "platform/Http.h"
#include "platform/Timers.h"

namespace brinvale {

class GameSettingsModel;
class SessionData;
class SynchronizedTime;

struct CommunicationStackEvent : Event {
    /// A collection is confirmed; what its reply pushes comes right after.
    static constexpr std::string_view RESPONSE_RECIEVED = "CommunicationStackEvent.RESPONSE_RECIEVED";
    /// The whole reply is worked in.
    static constexpr std::string_view RESPONSE_PARSED = "CommunicationStackEvent.RESPONSE_PARSED";
    static constexpr std::string_view LOST_CONNECTION = "CommunicationStackEvent.LOST_CONNECTION";

    explicit CommunicationStackEvent(std::string_view type, int collectionId = -1)
        : Event(type), collectionId(collectionId) {}

    int collectionId;
};

/// The one way by which the game server learns what the player did.
///
/// The models have changed already when a task is queued here. Tasks gather for a few seconds and leave as one signed
/// and encrypted collection; there is never more than one under way. The same tasks are sent again, under the same
/// number, until the server confirms them: it applies each number once. After nine attempts the connection counts as
/// lost, and waits for the player. A refusal by the server ends the run through the log.
class CommunicationStack : public ContextEventDispatcher {
public:
    static constexpr int MAX_RESEND_COUNT = 8;
    static constexpr int WATCHDOG_DELAY = 32;  // seconds, like the next
    static constexpr int RESEND_DELAY = 32;
    static constexpr std::size_t TOTAL_TASKS_PER_COLLECTION = 50;

    explicit CommunicationStack(int syncInterval);

    /// Begins to send. Tasks may be queued before.
    void start();
    /// Ends for good: tasks that come later are dropped.
    void stop() { dispose(); }

    /// Queues a task; with `triggerUpdate` it needn't wait for others.
    void addTask(Task task, bool triggerUpdate = false);

    /// Calls once, as soon as the server has confirmed everything.
    void onStackEmpty(const Callback<>& callback);
    /// Calls once, when the server confirms the task that was queued last, before what its reply pushes.
    void onLastTaskConfirmed(const Callback<>& callback) { _receipts.push_back({_tasks.size(), callback}); }

    /// Before a restart or the end of the program: sends at once what is queued, and calls when the server has
    /// confirmed it, or after a few seconds all the same. Tells whether everything was confirmed.
    void finish(const Callback<bool>& then);

    /// Seconds for which tasks gather, at least 2.
    void setSyncInterval(int seconds);

    /// The collection that gathers or is under way; 1 at the start of a run.
    int collectionId() const { return _collectionId; }
    bool waitingForResponse() const { return _waitingForResponse; }
    std::size_t tasksWaitingCount() const { return _tasks.size(); }
    bool stackEmpty() const { return _tasks.empty(); }

    /// After every attempt to send.
    BrinvaleSignal<> signalCollectionSent;

    /// Nothing is sent any more until the player wants to try again, or a late reply arrives after all.
    bool isLost() const { return _isLost; }
    /// Who tells the player: called at every loss, and at once when the connection is lost already.
    void tellOfLoss(const Callback<>& notice);
    void tryToReconnect();

    void setModels(std::shared_ptr<SynchronizedModels> models) { _models = std::move(models); }

    /// The last collection and the last replies, for error reports.
    std::string commLog() const;

    // For testers: holds back new collections; lets the next attempts fail.
    bool synchroPaused = false;
    void fakeIOError(int count) { _fakeIOErrorCount = count; }

protected:
    void onDispose() override;

private:
    struct Receipt {
        std::size_t place;  ///< of its task in the queue, from 1
        Callback<> callback;
    };

    void update();
    void saveGameSettings();
    void sendTaskCollection();
    std::string getData() const;

    void onTaskCollectionResponse(const Bytes& data);
    void onTaskCollectionIOError();
    void onWatchdogTimeout();
    void handleTaskCollectionFailed(std::string_view code);
    bool reportsError(const XmlNode& reply) const;
    void confirmCollection();
    void handOutReceipts(std::size_t confirmedTasks);
    void parseResponseData(const XmlNode& reply);
    void applyPush(const XmlNode& push);
    void runCallbacks();
    void armScheduler();
    void resetTimersAndTriggers();
    void endFinish(bool everythingConfirmed);

    AES _aes;
    Ref<SynchronizedTime> _clock;  // none once the stack has stopped
    Ref<SessionData> _session;
    Ref<GameSettingsModel> _settings;
    std::shared_ptr<SynchronizedModels> _models;

    int _syncInterval = 0;
    std::deque<Task> _tasks;            // those under way come first, and stay until they are confirmed
    std::size_t _totalTasksSent = 0;    // how many of them are under way
    std::int64_t _nearestTimeToGo = 0;  // server second
    int _collectionId = 1;
    bool _waitingForResponse = false;
    bool _isLost = false;
    int _sendTriesCount = 0;
    std::int64_t _sendTime = 0;
    Ref<HttpCall> _call;
    int _fakeIOErrorCount = 0;

    std::string _httpStatus;
    std::string _lastSentMsg;
    std::deque<std::string> _communicationLog;
    std::optional<StateSnapshot> _snapshot;  // of the collection under way
    bool _diffAlreadyLogged = false;

    std::vector<Callback<>> _collectionCompleteCallbacks;
    std::deque<Receipt> _receipts;
    Callback<> _lossNotice;
    Callback<bool> _afterFinish;
    TimerId _finishTimer = 0;
};

}  // namespace brinvale
