#pragma once

#include <deque>
#include <vector>

#include "client/start/init/SequenceStep.h"

namespace brinvale {

struct SequenceEdge;

/// A step and what it waits for. The graph's head and tail have no step.
struct SequenceNode {
    SequenceStep* step = nullptr;
    int expectedTime = 0;
    int locks = 0;                      ///< how many of the edges before are still locked
    std::vector<SequenceEdge*> before;  ///< in order of creation, as those after
    std::vector<SequenceEdge*> after;
    std::int64_t time = 0;  ///< when the step began; once it has ended, how long it took
};

struct SequenceEdge {
    SequenceNode& begin;
    SequenceNode& end;
    bool isUnlocked = false;
    bool isOnLongestPath = false;
};

/// Who waits for whom, from a head that starts everything to a tail that waits for everybody. The order in which the
/// steps were added decides every tie.
class SequenceGraph {
public:
    static constexpr int TAIL_EXPECTED_TIME = 1000;

    /// Throws when steps wait for each other in a circle.
    explicit SequenceGraph(const std::vector<Ref<SequenceStep>>& steps);
    SequenceGraph(const SequenceGraph&) = delete;
    SequenceGraph& operator=(const SequenceGraph&) = delete;

    SequenceNode& head() { return _head; }
    bool isTail(const SequenceNode& node) const { return &node == &_tail; }
    const std::deque<SequenceNode>& nodes() const { return _nodes; }

    /// The expected time of the longest way from head to tail, and how much of it has been unlocked in one piece.
    int longestTime() const;
    int progress() const;

private:
    void connect(SequenceNode& begin, SequenceNode& end);
    void findLongestPath();

    SequenceNode _head;
    SequenceNode _tail{.expectedTime = TAIL_EXPECTED_TIME};
    std::deque<SequenceNode> _nodes;
    std::deque<SequenceEdge> _edges;
    std::vector<SequenceEdge*> _longestPath;
};

}  // namespace brinvale
