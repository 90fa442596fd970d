#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/Signal.h"
#include "base/Value.h"

namespace brinvale {

class DeviceService;

/// The bridge to one service of the device. Nothing that goes wrong beyond it reaches the caller: the answer is none.
class ExtensionWrapper : public Object {
public:
    explicit ExtensionWrapper(std::string_view extensionId) : _id(extensionId) {}
    void init() override;

    /// The service is there, even if it says that it can't work on this device; it is silent then.
    bool isSupported() const { return _service != nullptr; }
    Value call(std::string_view name, const std::vector<Value>& arguments = {});

    UISignal2<const std::string&, const std::string&> onStatus;  ///< code, text

protected:
    void onDispose() override { _service = nullptr; }

private:
    void forward(const std::string& code, const std::string& text) { onStatus.dispatch(code, text); }

    std::string _id;
    Ref<DeviceService> _service;
};

}  // namespace brinvale
