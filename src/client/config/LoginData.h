#pragma once

#include "base/Object.h"
#include "platform/Xml.h"

namespace brinvale {

/// The game server's whole answer to the login, for whoever fills itself from it during start-up.
class LoginData : public Object {
public:
    explicit LoginData(XmlDocument data) : _data(std::move(data)) {}

    const XmlDocument& data() const { return _data; }

private:
    XmlDocument _data;
};

}  // namespace brinvale
