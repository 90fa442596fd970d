#pragma once

#include "ext/VideoExtension.h"

namespace brinvale {

class VideoScreen;

/// A rewarded video for devices that have none: a picture of our own for three seconds. There is always one ready.
class StandInVideo : public VideoExtension {
public:
    static constexpr int LENGTH_MS = 3000;

    void start(const std::string&) override { _isActive = true; }
    std::string version() const override { return "stand-in"; }
    void setActive(bool active) override { _isActive = active; }
    bool isActive() const { return _isActive; }
    bool isReady() const override { return true; }
    void show(const std::string& placement) override;

private:
    Ref<VideoScreen> _screen;
    bool _isActive = true;
};

}  // namespace brinvale
