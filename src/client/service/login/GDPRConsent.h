#pragma once

namespace brinvale {

/// The player's answer to the privacy notice, kept in the device's file "gdpr" and told with every login until the
/// server has recorded it.
class GDPRConsent {
public:
    /// Only a consent is final; after a refusal the question comes again.
    static bool gdprOk();
    static void answer(bool agreed);

    /// What is still to be told.
    static bool sendYes();
    static bool sendNo();
    static void clearSends();
};

}  // namespace brinvale
