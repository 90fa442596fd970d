/*
 * Chooses the title and text of an error screen from the cause, the kind of error and whether the
 * run has a tester.
 */
#include "client/ui/debug/ErrorMessage.h"

#include "base/Numbers.h"
#include "client/config/GameContext.h"
#include "client/config/ServerError.h"
#include "client/config/ServiceOfRun.h"
#include "client/config/SessionData.h"
#include "client/game/protocol/Secrets.h"
#include "client/service/connection/ErrorTexts.h"

namespace brinvale {

ErrorMessage ErrorMessage::of(const Error* cause, const std::string& errorInfo) {
    if (!cause) return {ErrorCode::getTitle(), errorInfo};
    // An error can come before there is a session; the wording for players is used then.
    const auto* session = serviceOfRun<SessionData>();
    const bool isTester = session && session->isTester();
    const std::string code = toText(cause->id());

    std::string text;
    if (dynamic_cast<const ServerError*>(cause)) {
        text = ErrorCode::getServerErrorText(code, code);
        if (isTester) text += "\n\n Error Message : " + cause->message() + "\n Error Code : " + code;
    } else {
        text = isTester ? cause->message() + "\n" + cause->trace() : ErrorCode::getErrorText(code, errorInfo);
    }
    // Masked last, so that the messages and traces shown to testers are covered too.
    return {ErrorCode::getTitle(code), Secrets::mask(text)};
}

}  // namespace brinvale
