#pragma once

#include <filesystem>
#include <string>

namespace brinvale::tools {

/// Reads a source of the game data and spells out what it leaves unsaid, in the form that the game reads. The rules are
/// told in content/definitions/README.md.
std::string spellOut(const std::filesystem::path& source);

}  // namespace brinvale::tools
