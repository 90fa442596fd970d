/*
 * Looks up a device service, forwards its status signals and turns its standard exceptions into a
 * log line and an answer of none.
 */
#include "zcommon/ExtensionWrapper.h"

#include "base/Log.h"
#include "platform/Platform.h"

namespace brinvale {

void ExtensionWrapper::init() {
    try {
        _service = platform().device().service(_id);
        // A service that says it isn't supported is kept all the same, so call still reaches it,
        // but its status isn't forwarded.
        if (_service && _service->call("isSupported", {}).asBool())
            _service->onStatus.add(on<&ExtensionWrapper::forward>(this));
    } catch (const std::exception& error) {
        // Also drops a service that was found but threw while it was asked, so isSupported gives
        // false.
        _service = nullptr;
        log.debug("The extension {0} can't be reached: {1}", {_id, error.what()});
    }
}

Value ExtensionWrapper::call(std::string_view name, const std::vector<Value>& arguments) {
    if (!_service) {
        log.debug("Context is not initialized or wrong platform! Can't call function: {0}", {name});
        return {};
    }
    try {
        return _service->call(name, arguments);
    } catch (const std::exception& error) {
        log.debug("Method call failed! {0}: {1}", {name, error.what()});
        return {};
    }
}

}  // namespace brinvale
