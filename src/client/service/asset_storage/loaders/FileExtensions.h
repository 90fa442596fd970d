#pragma once

/// What loaders add to a key. Archives and raw files have theirs in the key.
namespace brinvale::FileExtensions {

inline constexpr char BITMAP[] = ".pngq";
inline constexpr char G3D_MODEL[] = ".g3d";
inline constexpr char XML[] = ".xml";
inline constexpr char SOUND[] = ".mp3";

}  // namespace brinvale::FileExtensions
