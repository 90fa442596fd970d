/*
 * Keeps the answer and what is still to be told about it as separate entries of one file, so
 * clearing the messages after they were told leaves the answer itself in place.
 */
#include "client/service/login/GDPRConsent.h"

#include "client/service/login/storage/KorvaneAppStorage.h"

namespace brinvale {

namespace {

constexpr const char* GDPR_YES = "gdpr_agreed";
constexpr const char* GDPR_YES_SEND = "gdpr_yes_send";
constexpr const char* GDPR_NO_SEND = "gdpr_no_send";

KorvaneAppStorage& consentFile() { return KorvaneAppStorage::forAddress("gdpr"); }

}  // namespace

// Anything but "yes", such as the "no" of a refusal, counts as not agreed.
bool GDPRConsent::gdprOk() { return consentFile().getItem(GDPR_YES) == "yes"; }
bool GDPRConsent::sendYes() { return consentFile().getItem(GDPR_YES_SEND) == "yes"; }
bool GDPRConsent::sendNo() { return consentFile().getItem(GDPR_NO_SEND) == "yes"; }

void GDPRConsent::answer(bool agreed) {
    consentFile().setItem(agreed ? GDPR_YES_SEND : GDPR_NO_SEND, "yes");
    consentFile().setItem(GDPR_YES, agreed ? "yes" : "no");
}

void GDPRConsent::clearSends() {
    // Writes only the entries that are set, so repeated calls leave the file alone.
    for (const char* key : {GDPR_NO_SEND, GDPR_YES_SEND})
        if (consentFile().getItem(key) == "yes") consentFile().setItem(key, "");
}

}  // namespace brinvale
