#pragma once

#include "engine/display/TextField.h"

namespace brinvale {

/// Tells testers how the drawing goes: frames a second, draw calls, textures and memory. It keeps to the stage's right
/// edge, just below the middle, where a game has least to show, and lets the pointer through.
class Statistics : public TextField {
public:
    void init() override;

private:
    void count(int milliseconds);
    void tell();

    int _frames = 0, _milliseconds = 0;
};

}  // namespace brinvale
