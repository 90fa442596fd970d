#pragma once

#include <map>
#include <string>
#include <vector>

namespace brinvale::tools {

/// The package's property map: all classes that views may name, with what views may set on them.
std::string propertyMap();

/// Loads a package and builds each of its views in all its states, without a screen. Answers everything that is wrong,
/// each with its place in the package: "model/panel.txt:12: …".
std::vector<std::string> checkViews(const std::string& package, const std::map<std::string, std::string>& texts);

}  // namespace brinvale::tools
