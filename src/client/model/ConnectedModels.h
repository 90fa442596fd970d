#pragma once

#include "client/service/connection/SynchronizedModels.h"

namespace brinvale {

/// The models of the current run for its connection.
class ConnectedModels : public SynchronizedModels {
public:
    int level() const override;
    StateSnapshot snapshot() const override;
    void apply(const XmlNode& push) override;
};

}  // namespace brinvale
