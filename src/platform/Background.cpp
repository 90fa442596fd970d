/*
 * Runs jobs on a few worker threads and brings their outcome back to the main thread. start()
 * opens a line and queues a job, labour() runs it and queues a report, and deliver() matches
 * reports with open lines and calls whoever waits. The mutex guards the jobs, the reports and the
 * two flags beside them; the open lines belong to the main thread and are touched without it. A
 * report whose line is no longer open is dropped on delivery.
 */
#include "platform/Background.h"

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <ranges>
#include <set>
#include <thread>
#include <vector>

#include "base/Uncaught.h"

namespace brinvale {

struct Background::State {
    struct Job {
        Line line;
        Task work;
        Kind kind;
    };
    struct Report {
        Line line;
        Task call;
        bool last;
        std::exception_ptr error = {};
    };

    explicit State(bool inOrder) : inOrder(inOrder) {}

    void hire() {
        // Half the processor's threads, but 2 to 4: 6 give 3 and 16 give 4. An unknown number is
        // reported as 0 and gives 2.
        const auto wanted = std::clamp(std::thread::hardware_concurrency() / 2, 2u, 4u);
        while (threads.size() < wanted) threads.emplace_back([this] { labour(); });
    }

    void labour() {
        std::unique_lock lock(mutex);
        while (true) {
            auto job = jobs.end();
            // Takes the first job that may run now. A file job is passed over while another is in
            // hand, so file jobs keep their order and the rest can overtake them.
            workCame.wait(lock, [&] {
                job = std::find_if(jobs.begin(), jobs.end(),
                                   [&](const Job& j) { return j.kind != Kind::FILES || !filesInHand; });
                return stops || job != jobs.end();
            });
            if (stops) return;
            Job mine = std::move(*job);
            jobs.erase(job);
            if (mine.kind == Kind::FILES) filesInHand = true;

            lock.unlock();
            std::exception_ptr error;
            try {
                mine.work();
            } catch (...) {
                error = std::current_exception();
            }
            // Whatever the work captured is released here, outside the lock and before its end is
            // reported.
            mine.work = nullptr;
            lock.lock();

            if (mine.kind == Kind::FILES) {
                filesInHand = false;
                // A file job that was passed over may run now, and a sleeping thread must be woken
                // to look again.
                workCame.notify_one();
            }
            reports.push_back({mine.line, nullptr, true, error});
            reportCame.notify_one();
        }
    }

    const bool inOrder;

    // The main thread's: who waits, by the order of starting. Objects are held here and never travel.
    std::map<Line, Finished> open;
    std::set<Line> longLines;
    bool holdsLongBack = false;
    Line lastLine = 0;

    std::mutex mutex;
    std::condition_variable workCame, reportCame;
    std::deque<Job> jobs;
    std::vector<Report> reports;
    bool filesInHand = false;
    bool stops = false;
    std::vector<std::thread> threads;
};

Background::Background(bool inOrder) : _state(std::make_unique<State>(inOrder)) {}

Background::~Background() {
    {
        // What was to be written is written, even at the very end.
        std::unique_lock lock(_state->mutex);
        // Other jobs that haven't begun are dropped; the threads stop only after the file jobs,
        // since labour() leaves at once when it sees the flag.
        std::erase_if(_state->jobs, [](const State::Job& job) { return job.kind != Kind::FILES; });
        _state->reportCame.wait(lock, [&] { return _state->jobs.empty() && !_state->filesInHand; });
        _state->stops = true;
    }
    _state->workCame.notify_all();
    for (auto& thread : _state->threads) thread.join();
}

void Background::start(Task work, Finished finished, Kind kind) {
    const Line line = openLine();
    _state->open[line] = std::move(finished);
    if (kind == Kind::LONG) _state->longLines.insert(line);
    {
        std::lock_guard lock(_state->mutex);
        _state->hire();
        _state->jobs.push_back({line, std::move(work), kind});
    }
    _state->workCame.notify_one();
}

Background::Line Background::openLine() {
    _state->open[++_state->lastLine] = nullptr;
    return _state->lastLine;
}

void Background::report(Line line, Task call, bool last) {
    std::lock_guard lock(_state->mutex);
    _state->reports.push_back({line, std::move(call), last});
    _state->reportCame.notify_one();
}

void Background::closeLine(Line line) { _state->open.erase(line); }

bool Background::isBusy() const { return !_state->open.empty(); }

void Background::deliver() {
    std::vector<State::Report> reports;
    {
        std::lock_guard lock(_state->mutex);
        const bool holdsBack = std::exchange(_state->holdsLongBack, false);
        // The calls run later without the lock, so they may start new work. Long reports that are
        // held back return to the queue for a later delivery.
        for (auto& report : std::exchange(_state->reports, {}))
            (holdsBack && _state->longLines.contains(report.line) ? _state->reports : reports)
                .push_back(std::move(report));
    }
    // A stable sort, so that several reports of one line keep their order.
    if (_state->inOrder)
        std::stable_sort(reports.begin(), reports.end(), [](auto& a, auto& b) { return a.line < b.line; });
    for (auto& report : reports) {
        const auto line = _state->open.find(report.line);
        if (line == _state->open.end()) continue;
        // Moved out first, so that the function outlives its entry, which is erased before the
        // call.
        const Finished finished = std::move(line->second);
        if (report.last) _state->open.erase(line), _state->longLines.erase(report.line);
        if (finished) guarded([&] { finished(report.error); });
        if (report.call) guarded(report.call);
    }
}

void Background::wait(std::int64_t millis) {
    std::unique_lock lock(_state->mutex);
    _state->reportCame.wait_for(lock, std::chrono::milliseconds(millis), [&] { return !_state->reports.empty(); });
}

void Background::waitForAll(bool hasElseToDo) {
    State& state = *_state;
    // With three lines open, one of them long, this waits for two last reports. With only the long
    // one open and nothing else to do, it waits for that. The counts must match exactly, so a line
    // may send just one last report.
    state.holdsLongBack = hasElseToDo || state.open.size() > state.longLines.size();
    const auto isAwaited = [&](Line line) { return !state.holdsLongBack || !state.longLines.contains(line); };
    const auto awaited = std::ranges::count_if(state.open | std::views::keys, isAwaited);
    std::unique_lock lock(state.mutex);
    state.reportCame.wait(lock, [&] {
        return awaited == std::ranges::count_if(state.reports, [&](const State::Report& report) {
                   return report.last && state.open.contains(report.line) && isAwaited(report.line);
               });
    });
}

}  // namespace brinvale
