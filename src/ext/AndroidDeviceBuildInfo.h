#pragma once

#include <filesystem>
#include <optional>
#include <string>

namespace brinvale {

/// What an Android system's build properties say about the device.
struct AndroidDeviceBuildInfo {
    explicit AndroidDeviceBuildInfo(const std::filesystem::path& path = "/system/build.prop");

    /// "null" without data.
    std::string toJson() const;

    bool hasData = false;  ///< the file could be read
    std::optional<std::string> androidSdkVersion, productModel, productBrand, productManufacturer, versionRelease;
};

}  // namespace brinvale
