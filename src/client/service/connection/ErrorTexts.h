#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "client/game/protocol/ErrorCode.h"

/// What the error screens say about a failure.
namespace brinvale::ErrorCode {

std::string getTitle(std::string_view errorCode = {});
/// What a refusal by the server means for the player.
std::string getServerErrorText(std::string_view errorCode, std::string_view errorInfo);
/// The same for a failure of the client.
std::string getErrorText(std::string_view errorCode, std::string_view errorInfo);

/// Where the texts come from: the game's localization, and the texts of the first screens until it is there. A source
/// gives nothing for a key that it hasn't got.
using TextSource = std::function<std::optional<std::string>(std::string_view key)>;
void setTexts(TextSource source);

}  // namespace brinvale::ErrorCode
