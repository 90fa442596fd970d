#pragma once

#include <filesystem>
#include <string>

namespace brinvale::tools {

/// Reads a source of the game data and spells out what it leaves unsaid, in the form that the game reads. The rules are
/// told in content/definitions/README.md. The measures are what pack-world has found out about the pictures.
std::string spellOut(const std::filesystem::path& source, const std::string& measures = "");

}  // namespace brinvale::tools
