#pragma once

#include <string>

namespace brinvale {

class XmlNode;

/// The reply's element to a request for the friend list: the invented people of harbour.xml, the same for everyone.
std::string friendListOf(const XmlNode& figures);

}  // namespace brinvale
