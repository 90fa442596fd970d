/*
 * Turns a list of steps into nodes and edges, and finds the way from head to tail that is expected
 * to take longest. The constructor links each step to those it waits for, ties the loose ends to
 * head and tail, and has findLongestPath() look for circles and mark that way. Afterwards the
 * sequence counts down the locks and unlocks the edges, and progress() reads how far the marked
 * way is open.
 */
#include "client/start/init/SequenceGraph.h"

#include <algorithm>
#include <unordered_map>
#include <unordered_set>

namespace brinvale {

SequenceGraph::SequenceGraph(const std::vector<Ref<SequenceStep>>& steps) {
    // Nodes and edges point at each other, so both lie in deques, where adding at the end moves
    // nothing.
    for (const auto& step : steps) _nodes.push_back({.step = step.get(), .expectedTime = step->expectedTime()});
    for (auto& node : _nodes)
        for (const auto isOfClass : node.step->_classBlocks) {
            // The first match in the order of adding is taken. Where none is found, no edge and no
            // lock is made.
            const auto other = std::ranges::find_if(_nodes, [&](auto& each) { return isOfClass(*each.step); });
            if (other != _nodes.end()) connect(*other, node);
        }
    for (auto& node : _nodes)
        if (node.after.empty()) connect(node, _tail);
    for (auto& node : _nodes)
        if (node.before.empty()) connect(_head, node);
    // Without steps the head leads straight to the tail, so the sequence still succeeds.
    if (_nodes.empty()) connect(_head, _tail);
    findLongestPath();
}

void SequenceGraph::connect(SequenceNode& begin, SequenceNode& end) {
    SequenceEdge& edge = _edges.emplace_back(SequenceEdge{begin, end});
    begin.after.push_back(&edge);
    end.before.push_back(&edge);
    ++end.locks;
}

void SequenceGraph::findLongestPath() {
    // From the head on, every node comes after all that it waits for.
    std::unordered_map<const SequenceNode*, int> longest, waiting;
    std::vector<SequenceNode*> ready{&_head};
    for (std::size_t i = 0; i < ready.size(); ++i)
        for (SequenceEdge* edge : ready[i]->after) {
            SequenceNode& end = edge->end;
            longest[&end] = std::max(longest[&end], longest[ready[i]] + end.expectedTime);
            if (++waiting[&end] == end.locks) ready.push_back(&end);
        }
    // The two are head and tail. Take three steps, two of them in a circle: the walk reaches head,
    // tail and the free step, 3 of 5, and the error names the other two. Steps that wait behind a
    // circle are named as well.
    if (ready.size() < _nodes.size() + 2) {
        std::string names;
        for (auto& node : _nodes)
            if (std::ranges::find(ready, &node) == ready.end())
                names += (names.empty() ? "" : ", ") + node.step->name();
        throw Error("Steps wait for each other in a circle: " + names);
    }

    // Of equally long ways into the tail, that counts which a walk from the head finds first, last edges first.
    std::vector<SequenceEdge*> intoTail, open = _head.after;
    std::unordered_set<const SequenceNode*> walked;
    while (!open.empty()) {
        SequenceEdge* edge = open.back();
        open.pop_back();
        if (&edge->end == &_tail) intoTail.push_back(edge);
        if (walked.insert(&edge->end).second) open.insert(open.end(), edge->end.after.begin(), edge->end.after.end());
    }

    // Goes back from the tail, each time over the edge whose beginning has the longest way behind
    // it, until the head, which has nothing before it.
    for (const auto* ways = &intoTail; !ways->empty(); ways = &_longestPath.back()->begin.before) {
        _longestPath.push_back(
            *std::ranges::max_element(*ways, {}, [&](const SequenceEdge* edge) { return longest[&edge->begin]; }));
        _longestPath.back()->isOnLongestPath = true;
    }
    std::ranges::reverse(_longestPath);
}

// With two steps of 10 and 883 that wait for nothing, the way leads through the second: 883 + 1000
// for the tail = 1883.
int SequenceGraph::longestTime() const {
    int time = 0;
    for (const SequenceEdge* edge : _longestPath) time += edge->end.expectedTime;
    return time;
}

// A step's share counts from the moment the edge into it opens, not from its end: in that example
// 883 once the head is passed, and 1883 once the step has succeeded.
int SequenceGraph::progress() const {
    int time = 0;
    for (const SequenceEdge* edge : _longestPath) {
        if (!edge->isUnlocked) break;
        time += edge->end.expectedTime;
    }
    return time;
}

}  // namespace brinvale
