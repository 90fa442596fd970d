#pragma once

namespace brinvale {

class XmlNode;

/// Makes every model of the run and their controller, fills them from the reply to the game login, and starts the
/// communication stack. The run must have its definitions, clock, all settings, dispatcher and stack by then.
void createModels(const XmlNode& login);

}  // namespace brinvale
