#pragma once

#include <cstddef>
#include <cstdint>

/// The one table of bounds for what comes from outside. Whatever is larger is refused with an error that names it.
namespace brinvale::limits {

inline constexpr std::size_t MEBIBYTE = 1024 * 1024;

inline constexpr std::size_t FILE_BYTES = 512 * MEBIBYTE;
inline constexpr std::size_t HTTP_BYTES = 64 * MEBIBYTE;  ///< as much as the largest thing that could be made of it
inline constexpr int HTTP_CONNECT_SECONDS = 30;
inline constexpr int HTTP_SILENT_SECONDS = 120;  ///< without a byte; callers give up earlier by their own timers
inline constexpr int HTTP_REDIRECTS = 10;
inline constexpr int HTTP_CONNECTIONS = 8;

inline constexpr std::size_t ARCHIVE_ENTRIES = 65'535;
inline constexpr std::size_t ARCHIVE_ENTRY_BYTES = 256 * MEBIBYTE;  ///< unpacked

inline constexpr std::size_t XML_BYTES = 64 * MEBIBYTE;
inline constexpr int XML_DEPTH = 256;
inline constexpr std::size_t JSON_BYTES = 64 * MEBIBYTE;
inline constexpr int JSON_DEPTH = 256;

inline constexpr std::size_t DEFINITION_BYTES = 16 * MEBIBYTE;  ///< of all files together, unpacked
inline constexpr std::size_t DEFINITIONS = 20'000;

inline constexpr int PICTURE_SIDE = 16'384;
inline constexpr std::int64_t PICTURE_PIXELS = 64 * 1024 * 1024;
inline constexpr std::size_t PICTURE_NOTES_BYTES = 16 * MEBIBYTE;  ///< texts and profiles that a picture carries

inline constexpr std::size_t SCENE_BYTES = 64 * MEBIBYTE;
inline constexpr std::size_t SCENE_CORNERS = 4'000'000;  ///< of all parts, those that triangles share counted each time

inline constexpr std::size_t SOUND_BYTES = 64 * MEBIBYTE;
inline constexpr int SOUND_SECONDS = 20 * 60;

inline constexpr std::size_t ADDRESS_BYTES = 8'192;

}  // namespace brinvale::limits
