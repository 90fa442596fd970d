#pragma once

#include "engine/display/TextField.h"

namespace brinvale {

/// Tells testers how the drawing goes: frames a second, draw calls, textures and memory. It shows whatever it is put
/// on, usually the stage, and lets the pointer through.
class Statistics : public TextField {
public:
    void init() override;

private:
    void count(int milliseconds);

    int _frames = 0, _milliseconds = 0;
};

}  // namespace brinvale
