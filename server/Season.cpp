#include "server/Season.h"

#include <pugixml.hpp>
#include <sstream>

#include "base/Error.h"
#include "base/Numbers.h"
#include "platform/Zip.h"
#include "platform/ZipWriter.h"

namespace brinvale {

namespace {

std::string withDatesOf(const std::string& text, std::int64_t start) {
    pugi::xml_document file;
    if (text.find(" season=\"") == std::string::npos || !file.load_buffer(text.data(), text.size())) return text;
    for (const pugi::xpath_node& date : file.select_nodes("//*[@season]"))
        date.node().text().set(toText(start + parseLeadingInt(date.node().attribute("season").value())).c_str());
    std::ostringstream dated;
    file.save(dated, "", pugi::format_raw);
    return dated.str();
}

}  // namespace

std::int64_t Season::startOf(std::int64_t founded, std::int64_t now) {
    const std::int64_t into = ((now - founded) % LENGTH + LENGTH) % LENGTH;  // also on a clock that was set back
    return now - into;
}

Bytes Season::dated(Bytes definitions, std::int64_t start) {
    try {
        const ZipArchive archive(definitions, "definitions.zip");
        std::vector<ZipEntry> files;
        bool hasMoved = false;
        for (int i = 0; i < archive.count(); ++i) {
            if (archive.isFolder(i)) continue;
            const std::string text(asText(archive.content(i)));
            hasMoved |= files.emplace_back(archive.name(i), withDatesOf(text, start)).content != text;
        }
        return hasMoved ? zipOf(files) : definitions;
    } catch (const Error&) {
        return definitions;  // whoever reads them says what is wrong
    }
}

}  // namespace brinvale
