#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>

#include "base/OrderedMap.h"
#include "platform/Bytes.h"

namespace brinvale {

/// The packed content as a content server offers it: three lists that name every file by what is in it, and the files
/// under those names. They can be had under their own names, too. Nothing but what stands in the folder is ever served:
/// links aren't followed.
///
/// A theme has a main list of its own, in which the files of its folder ("Lantern/atlas/building/inn_1.xml") stand in
/// for the usual ones.
class ContentShelf {
public:
    static constexpr std::string_view MAIN_LIST = "filelist.xml";
    static constexpr std::string_view LOCALIZATION_LIST = "loca_filelist.xml";
    static constexpr std::string_view DEFINITION_LIST = "definition_filelist.xml";

    struct File {
        std::filesystem::path path;
        std::string hashedName;  ///< "hashed_files/…"
        std::uint32_t crc = 0;
        std::filesystem::file_time_type changed;
        std::uintmax_t size = 0;
    };

    /// The name of a theme's main list; none is the usual one.
    static std::string mainListOf(std::string_view theme);

    /// Without a folder the shelf is empty.
    explicit ContentShelf(std::filesystem::path folder);

    /// Looks for files that were packed anew.
    void refresh();

    /// From now on the definitions have the dates of the season that began at this second.
    void setSeason(std::int64_t start);

    /// A file by the name that the game knows it by ("definitions.zip"), or nullptr.
    const File* find(std::string_view name) const { return _files.find(name); }
    /// The content of a file or list, by whichever of its names.
    std::optional<Bytes> read(std::string_view name);
    /// A file of the folder "harbour", which is the server's own and is not offered.
    std::optional<std::string> readOwn(const std::string& name) const;

private:
    void digest(OrderedMap<std::string, File>& files, const std::vector<std::string>& names) const;
    Bytes contentOf(std::string_view name, const std::filesystem::path& path) const;
    std::string list(std::string_view which, std::string_view theme = "") const;

    std::filesystem::path _folder;
    std::optional<std::int64_t> _season;
    OrderedMap<std::string, File> _files;                    // by their own names
    std::map<std::string, std::string, std::less<>> _names;  // from hashed names to their own
};

}  // namespace brinvale
