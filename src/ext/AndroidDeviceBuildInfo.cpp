/*
 * Reads a few known properties from a build.prop file and writes them as JSON under short names.
 * One table drives both directions, so a new property needs a row there and a field in the struct.
 */
#include "ext/AndroidDeviceBuildInfo.h"

#include <fstream>

#include "platform/Json.h"

namespace brinvale {

namespace {

constexpr struct {
    std::string_view property;
    std::string_view jsonName;
    std::optional<std::string> AndroidDeviceBuildInfo::*field;
} BUILD_PROPERTIES[] = {
    {"ro.build.version.sdk=", "av", &AndroidDeviceBuildInfo::androidSdkVersion},
    {"ro.product.model=", "pm", &AndroidDeviceBuildInfo::productModel},
    {"ro.product.brand=", "pb", &AndroidDeviceBuildInfo::productBrand},
    {"ro.product.manufacturer=", "pf", &AndroidDeviceBuildInfo::productManufacturer},
    {"ro.build.version.release=", "vr", &AndroidDeviceBuildInfo::versionRelease},
};

}  // namespace

AndroidDeviceBuildInfo::AndroidDeviceBuildInfo(const std::filesystem::path& path) {
    std::ifstream file(path);
    hasData = file.is_open();
    for (std::string line; std::getline(file, line);) {
        // A # anywhere drops the whole line, not only at its start.
        if (line.find('#') != line.npos) continue;
        for (const auto& known : BUILD_PROPERTIES) {
            if (line.find(known.property) == line.npos) continue;
            const std::size_t value = line.find('=') + 1;
            // The value ends at a second = or at the end of the line: "ro.product.model=A1=b"
            // gives "A1". A later line with the same property replaces it.
            this->*known.field = line.substr(value, line.find('=', value) - value);
            break;
        }
    }
}

std::string AndroidDeviceBuildInfo::toJson() const {
    Json json;
    // A property that wasn't found becomes null; without a file nothing is set at all.
    for (const auto& known : BUILD_PROPERTIES)
        if (const auto& value = this->*known.field; hasData) json.set(known.jsonName, value ? Json(*value) : Json());
    return json.write();
}

}  // namespace brinvale
