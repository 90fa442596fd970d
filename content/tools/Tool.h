#pragma once

#include <cstdio>
#include <exception>

namespace brinvale::tools {

/// The whole of a tool's main(): it tells how it is called when the arguments don't fit, and what went wrong when its
/// work throws. Answers the exit code.
template <class Work>
int runTool(bool argumentsFit, const char* usage, Work work) {
    if (!argumentsFit) return std::fprintf(stderr, "%s\n", usage), 2;
    try {
        work();
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}

}  // namespace brinvale::tools
