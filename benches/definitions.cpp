/*
 * Measures reading a large archive of definitions into the game's database against unzipping and
 * parsing the same bytes with libzip and pugixml alone. The archive is made in memory by repeating
 * the demo's items until there are at least ten thousand. Thirty rounds run both sides in turn,
 * and the figure is the ratio of their best processor times.
 */
#include <zip.h>

#include <ctime>
#include <fstream>
#include <limits>
#include <pugixml.hpp>
#include <sstream>

#include "base/Turn.h"
#include "benches/Bench.h"
#include "client/game/definition/DefinitionsDatabase.h"
#include "platform/Zip.h"

using namespace brinvale;

namespace {

constexpr int DEFINITIONS = 10'000;

/// The demo's definitions over and over, under ids of their own, until there are enough.
Bytes largeArchive(const ZipArchive& demo) {
    // One growing text for each file of the demo, under the same index, so that the copies end up
    // in the file their originals came from.
    std::vector<std::string> files(demo.count());
    // The count is checked only after a full pass over the demo, so it can overshoot: with 300
    // items, 34 passes make 10'200. The demo must hold at least one item, or the loop wouldn't
    // end.
    for (int id = 0, made = 0; made < DEFINITIONS; ++id)
        for (int i = 0; i < demo.count(); ++i) {
            const Bytes content = demo.content(i);
            pugi::xml_document document;
            document.load_buffer(content.data(), content.size());
            for (pugi::xml_node item : document.document_element().children("item")) {
                // An id of 7 becomes 7_0 in the first pass and 7_1 in the second. The content is
                // parsed afresh in each pass, so the suffixes don't pile up.
                item.child("def_id").text().set(
                    (std::string(item.child_value("def_id")) + "_" + std::to_string(id)).c_str());
                std::ostringstream text;
                item.print(text, "", pugi::format_raw);
                files[i] += text.str();
                ++made;
            }
        }

    zip_error_t error;
    zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, &error);
    // Closing the archive gives up its reference to the source; this extra one keeps the written
    // bytes readable afterwards.
    zip_source_keep(target);
    zip_t* archive = zip_open_from_source(target, ZIP_TRUNCATE, &error);
    for (int i = 0; i < demo.count(); ++i) {
        // The items need a single root to be a document again. libzip doesn't copy this text and
        // reads it only in zip_close, so the strings must stay unchanged until then.
        files[i] = "<data>" + files[i] + "</data>";
        zip_file_add(archive, demo.name(i).c_str(), zip_source_buffer(archive, files[i].data(), files[i].size(), 0), 0);
    }
    zip_close(archive);

    zip_source_open(target);
    // The position at the end tells the size; the source is then rewound so that reading starts at
    // the first byte.
    zip_source_seek(target, 0, SEEK_END);
    Bytes bytes(static_cast<std::size_t>(zip_source_tell(target)));
    zip_source_seek(target, 0, SEEK_SET);
    zip_source_read(target, bytes.data(), bytes.size());
    zip_source_free(target);
    return bytes;
}

void unzipAndParse(const Bytes& bytes) {
    zip_error_t error;
    zip_t* archive =
        zip_open_from_source(zip_source_buffer_create(bytes.data(), bytes.size(), 0, &error), ZIP_RDONLY, &error);
    for (zip_int64_t i = 0; i < zip_get_num_entries(archive, 0); ++i) {
        zip_stat_t entry;
        zip_stat_index(archive, i, 0, &entry);
        std::vector<char> text(entry.size);
        zip_file_t* file = zip_fopen_index(archive, i, 0);
        zip_fread(file, text.data(), text.size());
        zip_fclose(file);
        pugi::xml_document document;
        document.load_buffer(text.data(), text.size());
    }
    // The archive was only read, so it is let go without writing anything.
    zip_discard(archive);
}

}  // namespace

void definitionFigures(Bench& bench) {
    if (!bench.wants("definitions")) return;
    const std::string packed = [] {
        std::ifstream file(DEMO_CONTENT "/definitions.zip", std::ios::binary);
        return std::string(std::istreambuf_iterator<char>(file), {});
    }();
    const Bytes archive = largeArchive(ZipArchive(Bytes(packed.begin(), packed.end()), "definitions.zip"));

    // Only the reading counts: the game lets go of its definitions at another time.
    std::clock_t ours = std::numeric_limits<std::clock_t>::max(), theirs = ours;
    // Keeps the smallest time seen. The best values start at the largest clock_t, so the first
    // round replaces them.
    const auto measure = [](std::clock_t& best, auto work) {
        const std::clock_t start = std::clock();
        work();
        best = std::min(best, std::clock() - start);
    };
    // A new database in each round makes every reading start from nothing; disposing of it and
    // ending the turn happen outside the measured calls.
    for (int round = 0; round < 30; ++round) {
        const auto definitions = make<DefinitionsDatabase>();
        Bytes downloaded = archive;  // the game hands over what it has, without a copy
        measure(ours, [&] { definitions->readArchive(ZipArchive(std::move(downloaded), "definitions.zip")); });
        measure(theirs, [&] { unzipAndParse(archive); });
        definitions->dispose();
        Turn::end();
    }
    // 30 ticks against 20 would give 1.5, within the limit of 2.
    bench.figure("definitions", static_cast<double>(ours) / static_cast<double>(theirs), "of libzip and pugixml alone",
                 2);
}
