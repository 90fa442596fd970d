/*
 * Queues the player's tasks, sends them in numbered collections and works in the replies. A clock
 * trigger calls update(), which picks the tasks at the front of the queue once they are due;
 * sendTaskCollection() writes, signs and posts them. A good reply removes them, then serves
 * receipts, listeners, pushed state and those waiting for an empty queue, in that order. Any
 * failed attempt goes through handleTaskCollectionFailed(), which resends or declares the loss.
 * Since callbacks may stop the stack at many points, _clock is tested again after them.
 */
#include "client/service/connection/CommunicationStack.h"

#include <algorithm>

#include "base/Log.h"
#include "base/Time.h"
#include "base/Uncaught.h"
#include "client/config/GameContext.h"
#include "client/config/ServerError.h"
#include "client/config/SessionData.h"
#include "client/game/protocol/ErrorCode.h"
#include "client/logging/LogTag.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/service/connection/task/SaveSettingTask.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "platform/Codecs.h"
#include "platform/Platform.h"

namespace brinvale {

namespace {

constexpr int LEAST_SYNC_INTERVAL = 2;  // seconds
constexpr std::size_t KEPT_REPLIES = 3;
constexpr std::int64_t FINISH_PATIENCE = 5000;  // milliseconds
// Where the attempts go that fakeIOError() wants to fail: to the own machine instead of the
// server, so that they take the ordinary error path.
constexpr const char* NOBODY = "http://127.0.0.1:9/";

}  // namespace

CommunicationStack::CommunicationStack(int syncInterval)
    : _clock(refOf(&context().synchronizedTime())),
      _session(refOf(&context().sessionData())),
      _settings(refOf(&context().gameSettings())) {
    // Goes through the setter so that the lower limit holds here too: 1 becomes 2.
    setSyncInterval(syncInterval);
}

void CommunicationStack::start() { armScheduler(); }

void CommunicationStack::setSyncInterval(int seconds) { _syncInterval = std::max(LEAST_SYNC_INTERVAL, seconds); }

void CommunicationStack::addTask(Task task, bool triggerUpdate) {
    if (!_clock) return;
    const std::int64_t now = _clock->timestamp();
    task.setTimestamp(now);
    // Only the first task sets the deadline; later ones don't put it off. With an interval of 5,
    // tasks queued at 100 and 103 are both due at 105.
    if (_tasks.empty()) _nearestTimeToGo = now + _syncInterval;
    // What is under way stays as it was sent, so that it can be sent again.
    const bool isLastUnderWay = _tasks.size() == _totalTasksSent;
    // An empty queue also counts as under way, 0 being equal to 0, so back() is never called on an
    // empty deque. Otherwise the task is merged into the last one if that accepts it, and appended
    // if not.
    if (isLastUnderWay || !_tasks.back().merge(task)) _tasks.push_back(std::move(task));
    if (!triggerUpdate) return;
    _nearestTimeToGo = now;
    update();
}

void CommunicationStack::update() {
    if (!_clock || _waitingForResponse || synchroPaused) return;
    const bool isDue = !_tasks.empty() && (_nearestTimeToGo <= _clock->timestamp() || _afterFinish);
    // Changed settings travel with a collection that is about to leave, or start a new one when
    // nothing is queued. While tasks are still gathering they wait, so that several changes make
    // one task.
    if (isDue || _tasks.empty()) saveGameSettings();
    if (!isDue) return;
    // A long queue leaves in portions: 120 tasks go as 50, 50 and 20, each after the one before is
    // confirmed.
    _totalTasksSent = std::min(TOTAL_TASKS_PER_COLLECTION, _tasks.size());
    // The models already contain the effects of everything queued. Only when the whole queue
    // leaves does their state match what the server will know after this collection.
    if (_models && _tasks.size() == _totalTasksSent) _snapshot = _models->snapshot();
    sendTaskCollection();
}

void CommunicationStack::saveGameSettings() {
    if (!_settings->changed()) return;
    addTask(SaveSettingTask(*_settings));
    _settings->setChanged(false);
}

// Serves first attempts and resends alike. It changes neither the tasks nor their number, so a
// resend repeats the collection under the same id.
void CommunicationStack::sendTaskCollection() {
    if (!_clock) return;
    if (_call) _call->close();
    const auto watchdog = on<&CommunicationStack::onWatchdogTimeout>(this);
    // Removed and added again so that the full delay counts from this attempt.
    _clock->removeTrigger(watchdog);
    _clock->addTrigger(watchdog, WATCHDOG_DELAY);
    ++_sendTriesCount;
    _waitingForResponse = true;
    _sendTime = platform().clock().millis();

    // Written anew for each attempt because it carries the current time. The signature is taken
    // over the plain text, before it is encoded for the form.
    std::string data = getData();
    const std::string form = "data=" + urlEncode(data) + "&sig=" + signatureOf(data, _session->sessionId()) +
                             "&pid=" + toText(_session->pid()) + "&session_id=" + urlEncode(_session->sessionId());

    const bool isMeantToFail = _fakeIOErrorCount > 0;
    if (isMeantToFail) --_fakeIOErrorCount;
    _call = platform().http().send(_aes.post(isMeantToFail ? NOBODY : _session->synchronizeURL(), form));
    _call->onStatus.add(on(this, "status", [this](int status) { _httpStatus += toText(status) + ";"; }));
    _call->onComplete.add(on<&CommunicationStack::onTaskCollectionResponse>(this));
    _call->onError.add(on<&CommunicationStack::onTaskCollectionIOError>(this));
    log.debug("\nSendTask: \n");
    log.debug(data);
    // Moved only now, after signing and logging. Resends differ from the first attempt just in
    // their time, so they aren't kept.
    if (_sendTriesCount == 1) _lastSentMsg = std::move(data);
    signalCollectionSent.dispatch();
}

std::string CommunicationStack::getData() const {
    std::string data = "<xml>\n";
    data.reserve(_totalTasksSent * 192 + 64);
    for (std::size_t i = 0; i < _totalTasksSent; ++i) _tasks[i].write(data);
    data.append("<task_id>").append(toText(_collectionId)).append("</task_id>\n");
    data.append("<time>").append(toText(_clock->timestamp())).append("</time>\n</xml>");
    return data;
}

void CommunicationStack::onTaskCollectionResponse(const Bytes& data) {
    resetTimersAndTriggers();
    // A status of 0 isn't taken for a failure; decrypting and parsing then decide whether the
    // reply is usable.
    if (_call->status() != 200 && _call->status() != 0) return handleTaskCollectionFailed(ErrorCode::TASK_IO_ERROR);

    std::string text;
    XmlDocument reply;
    try {
        text = _aes.decryptFromBase64(asText(data));
        reply = XmlDocument::parse(text, "the server's reply");
    } catch (const Error&) {
        return handleTaskCollectionFailed(ErrorCode::TASK_CORRUPTED_XML);
    }
    log.debug("\nResponseData: \n");
    log.debug(text);
    _communicationLog.push_back(std::move(text));
    if (_communicationLog.size() > KEPT_REPLIES) _communicationLog.pop_front();

    if (!_clock || reportsError(reply)) return;  // that has stopped the game; the collection stays under way for good
    const int confirmed = parseLeadingInt(reply.root().textOf("task_id"));
    // A reply to another number confirms nothing: the tasks stay queued and are sent again.
    if (confirmed != _collectionId) return handleTaskCollectionFailed(ErrorCode::TASK_WRONG_COLLECTION_ID);

    // Any of those who hear of it may end the run.
    const std::size_t confirmedTasks = _totalTasksSent;
    // Sets _totalTasksSent to 0, which is why the count was saved above. It comes before the
    // callbacks, so that they meet a queue without the confirmed tasks and can add new ones.
    confirmCollection();
    handOutReceipts(confirmedTasks);
    dispatchEvent(CommunicationStackEvent(CommunicationStackEvent::RESPONSE_RECIEVED, confirmed));
    if (_clock) parseResponseData(reply);
    runCallbacks();
    dispatchEvent(CommunicationStackEvent(CommunicationStackEvent::RESPONSE_PARSED, confirmed));
    // When finish() is waiting and tasks remain, the next portion leaves at once instead of
    // gathering.
    if (_afterFinish) update();
}

// Looks at the result of the whole reply first and then at each task; the first error found is
// logged and ends the search.
bool CommunicationStack::reportsError(const XmlNode& reply) const {
    const auto error = [](const XmlNode& node) {
        const int code = parseLeadingInt(node.textOf("error_code"));
        const std::string_view description = node.textOf("desc");
        return description.empty() ? ServerError(code) : ServerError(code, std::string(description));
    };
    if (reply.textOf("result") == "ERROR") {
        const ServerError cause = error(reply);
        const bool isInFuture = cause.serverCode() == ErrorCode::COLLECTION_IN_FUTURE;
        log.errorVerbose(isInFuture ? "Task collection error: Future collection." : "Task collection error.", {},
                         {LogTag::COMMUNICATION}, &cause);
        return true;
    }
    for (const XmlNode task : reply.children("task")) {
        if (task.textOf("result") != "ERROR") continue;
        const ServerError cause = error(task);
        log.errorVerbose("Task error.", {}, {LogTag::COMMUNICATION}, &cause);
        return true;
    }
    return false;
}

void CommunicationStack::confirmCollection() {
    _tasks.erase(_tasks.begin(), _tasks.begin() + static_cast<std::ptrdiff_t>(_totalTasksSent));
    _totalTasksSent = 0;
    ++_collectionId;
    _nearestTimeToGo = _clock->timestamp() + _syncInterval;
    _waitingForResponse = false;
    _sendTriesCount = 0;
    _httpStatus.clear();
    // The last attempt before a loss may still be answered.
    _isLost = false;
    // A loss has removed the update() trigger, so a late confirmation has to set it again.
    armScheduler();
}

void CommunicationStack::handOutReceipts(std::size_t confirmedTasks) {
    // With 5 tasks confirmed, places 3 and 7 become 0 and 2: the first receipt is due, the second
    // waits. The min() keeps the unsigned place from wrapping below 0. All places are lowered
    // before any callback runs, since receipts added by a callback already count from the
    // shortened queue.
    for (Receipt& receipt : _receipts) receipt.place -= std::min(receipt.place, confirmedTasks);
    // Looking at the front is enough, as places never decrease towards the back.
    while (_clock && !_receipts.empty() && _receipts.front().place == 0) {
        const Callback<> callback = std::move(_receipts.front().callback);
        // Taken off before the call, because the callback may add receipts or stop the stack,
        // which clears them.
        _receipts.pop_front();
        guarded([&] { callback(); });
    }
}

void CommunicationStack::parseResponseData(const XmlNode& reply) {
    // Has to run before the snapshot is dropped, as applyPush() compares against it.
    if (const XmlNode push = reply.child("push")) guarded([&] { applyPush(push); });
    _snapshot.reset();
    const double time = parseLeadingReal(reply.textOf("time"));
    if (!_clock || !(time > 0 && time < END_OF_TIME)) return;  // an absent one says nothing
    // Passes along the milliseconds since sending. If the clock goes back from 1000 to 900 with an
    // interval of 5, a deadline of 1005 is brought forward to 905 below.
    _clock->updateTimestamp(toTime(time), platform().clock().millis() - _sendTime);
    if (!_clock) return;
    // Time may have gone back; what the player does is saved all the same.
    _nearestTimeToGo = std::min(_nearestTimeToGo, _clock->timestamp() + _syncInterval);
    _clock->removeTrigger(on<&CommunicationStack::update>(this));
    armScheduler();
}

void CommunicationStack::applyPush(const XmlNode& push) {
    if (const XmlNode interval = push.child("sync_interval")) {
        // The bound also turns away NaN, for which the comparison is false, so toInt32() gets only
        // values within a day. Zero and negative numbers pass and are raised to the minimum by the
        // setter.
        if (const double seconds = parseReal(interval.text());
            std::abs(seconds) <= SynchronizedTime::ONE_DAY_IN_SECONDS)
            setSyncInterval(toInt32(seconds));
        else
            log.warn("The pushed sync_interval \"{0}\" makes no sense and is left out", {interval.text()});
    }
    if (!_models) return;
    // Must be taken before apply() changes the models. Without a snapshot of the collection, the
    // push itself and the level before it provide the expectation.
    const StateSnapshot expected = _snapshot ? *_snapshot : StateSnapshot::ofPush(push, _models->level());
    _models->apply(push);
    const std::string report = expected.compare(push, _models->level());
    // Only the first difference is logged, however many follow.
    if (report.empty() || _diffAlreadyLogged) return;
    _diffAlreadyLogged = true;
    log.warnVerbose(report + "##########\n" + commLog(), {}, {LogTag::DIFF});
}

void CommunicationStack::onTaskCollectionIOError() {
    resetTimersAndTriggers();
    handleTaskCollectionFailed(ErrorCode::TASK_IO_ERROR);
}

void CommunicationStack::onWatchdogTimeout() {
    // Marks a timeout among the HTTP statuses that are collected for the loss message.
    _httpStatus += "T;";
    handleTaskCollectionFailed(ErrorCode::WATCHDOG_TIMEOUT);
}

void CommunicationStack::handleTaskCollectionFailed(std::string_view code) {
    if (_isLost) return;
    // Failures 1 to 8 lead to another attempt; the ninth makes the count 9, which is above the
    // limit.
    if (_sendTriesCount > MAX_RESEND_COUNT) {
        _isLost = true;
        _clock->removeTrigger(on<&CommunicationStack::update>(this));
        log.warnVerbose("Task collection failed with ErrorCode: {0} HTTP status {1}", {code, _httpStatus},
                        {LogTag::COMMUNICATION});
        dispatchEvent(CommunicationStackEvent(CommunicationStackEvent::LOST_CONNECTION));
        _lossNotice();
        return;
    }
    // Attempts start at least RESEND_DELAY apart: one that fails after 2 seconds waits another 30,
    // while one that used up the 32 is repeated at once.
    const double wait = RESEND_DELAY - static_cast<double>(platform().clock().millis() - _sendTime) / 1000;
    if (wait > 0)
        _clock->addTrigger(on<&CommunicationStack::sendTaskCollection>(this), wait);
    else
        sendTaskCollection();
}

void CommunicationStack::tellOfLoss(const Callback<>& notice) {
    _lossNotice = notice;
    if (_isLost) _lossNotice();
}

void CommunicationStack::tryToReconnect() {
    if (!_clock) return;
    _isLost = synchroPaused = false;
    armScheduler();
    if (!_waitingForResponse) return;
    resetTimersAndTriggers();
    // Grants a full new set of attempts, still for the same collection.
    _sendTriesCount = 0;
    _httpStatus.clear();
    sendTaskCollection();
}

void CommunicationStack::onStackEmpty(const Callback<>& callback) {
    _collectionCompleteCallbacks.push_back(callback);
    runCallbacks();
}

void CommunicationStack::runCallbacks() {
    if (!stackEmpty()) return;
    // The list is taken out first, so a callback that registers another one doesn't disturb the
    // loop. Tasks leave the queue only when confirmed, so an empty queue means that none is
    // outstanding.
    for (const auto& callback : std::exchange(_collectionCompleteCallbacks, {})) guarded([&] { callback(); });
    endFinish(true);
}

void CommunicationStack::finish(const Callback<bool>& then) {
    if (!_clock) return then(stackEmpty());
    _afterFinish = then;
    platform().timers().cancel(_finishTimer);
    _finishTimer = platform().timers().after(FINISH_PATIENCE, on(this, "giveUp", [this] { endFinish(false); }));
    // Neither a loss nor a pending resend delay is waited out: the collection under way is sent
    // again immediately.
    if (_isLost || _clock->hasTrigger(on<&CommunicationStack::sendTaskCollection>(this))) tryToReconnect();
    // Needed although update() saves too, because update() returns early while a reply is awaited.
    // The settings must be in the queue before runCallbacks() judges whether it is empty.
    saveGameSettings();
    update();
    runCallbacks();
}

void CommunicationStack::endFinish(bool everythingConfirmed) {
    if (!_afterFinish) return;
    platform().timers().cancel(_finishTimer);
    // Emptied before the call, so that of the timer and the confirmation only the first gets to
    // answer.
    std::exchange(_afterFinish, nullptr)(everythingConfirmed);
}

void CommunicationStack::armScheduler() {
    if (_clock) _clock->addTrigger(on<&CommunicationStack::update>(this), 1, true);
}

// Takes back both the watchdog and a planned resend, so that neither fires for an attempt that has
// been answered; the update() trigger stays.
void CommunicationStack::resetTimersAndTriggers() {
    if (!_clock) return;
    _clock->removeTrigger(on<&CommunicationStack::onWatchdogTimeout>(this));
    _clock->removeTrigger(on<&CommunicationStack::sendTaskCollection>(this));
}

std::string CommunicationStack::commLog() const {
    std::string text = "LAST SENT:\n" + _lastSentMsg + "\nRESPONSES:\n";
    // Runs backwards: the newest reply comes first.
    for (auto reply = _communicationLog.rbegin(); reply != _communicationLog.rend(); ++reply) {
        if (reply != _communicationLog.rbegin()) text += "\n###\n";
        text += *reply;
    }
    return text;
}

void CommunicationStack::onDispose() {
    // Whoever waits for the end hears of this one, too, but not while everything is being taken apart.
    if (_afterFinish)
        platform().timers().after(0, unowned([then = std::exchange(_afterFinish, nullptr)] { then(false); }));
    platform().timers().cancel(_finishTimer);
    if (_call) _call->close();
    // A null clock marks the stack as stopped: from here on addTask() drops tasks, and update()
    // and sendTaskCollection() return at once.
    _clock = nullptr;
    _receipts.clear();
    ContextEventDispatcher::onDispose();
}

}  // namespace brinvale
