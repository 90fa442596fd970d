#pragma once

#include <span>
#include <string>

#include "platform/Bytes.h"

namespace brinvale {

struct ZipEntry {
    std::string path;
    std::string content;
};

/// An archive of these files, in their order. The same files always give the same bytes.
Bytes zipOf(std::span<const ZipEntry> entries);

}  // namespace brinvale
