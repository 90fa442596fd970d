#pragma once

#include <string_view>

#include "engine/scene3d/Scene3D.h"
#include "platform/Bytes.h"

namespace brinvale {

/// Reads a ".g3d" file: binary glTF, as every modelling tool exports it. The name tells errors which file it was.
///
/// Every mesh on a node becomes a part with the node's name; materials that blend make it transparent. Pictures stay
/// outside: the file only names them. The file's y, up, is the scene's z, and its z, the front, the scene's −y.
Ref<Scene3D> readScene(const Bytes& file, std::string_view name);

}  // namespace brinvale
