// Plays all sounds of the demo harbour into MP3 files: build-sounds TARGET

#include <lame/lame.h>

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <exception>
#include <filesystem>
#include <fstream>
#include <memory>
#include <stdexcept>

#include "content/tools/Tool.h"
#include "content/tools/sounds/Effects.h"
#include "content/tools/sounds/Music.h"

namespace brinvale::tools {

namespace {

/// The encoder hears this much of a round recording's end before its start, and of its start after its end; otherwise
/// it would begin out of silence, which clicks wherever the music comes again.
constexpr int LEAD = 1152;

/// The check sum of the encoder's own frame.
std::uint16_t sumOf(const unsigned char* bytes, int count) {
    std::uint16_t sum = 0;
    for (int i = 0; i < count; ++i) {
        sum ^= bytes[i];
        for (int bit = 0; bit < 8; ++bit) sum = static_cast<std::uint16_t>(sum & 1 ? sum >> 1 ^ 0xA001 : sum >> 1);
    }
    return sum;
}

/// Tells players to leave out the lead at both ends, too.
void hideLead(std::vector<unsigned char>& file) {
    const char name[] = "LAME";
    const auto tag = std::search(file.begin(), file.begin() + 400, name, name + 4);
    if (tag == file.begin() + 400) throw std::runtime_error("the MP3 file has no tag");
    const int before = (tag[21] << 4 | tag[22] >> 4) + LEAD, after = ((tag[22] & 15) << 8 | tag[23]) + LEAD;
    tag[21] = static_cast<unsigned char>(before >> 4);
    tag[22] = static_cast<unsigned char>((before & 15) << 4 | after >> 8);
    tag[23] = static_cast<unsigned char>(after);
    const std::uint16_t sum = sumOf(file.data(), 190);
    file[190] = static_cast<unsigned char>(sum >> 8);
    file[191] = static_cast<unsigned char>(sum);
}

std::vector<unsigned char> toMp3(const Recording& sound, int kilobits) {
    const std::unique_ptr<lame_global_flags, decltype(&lame_close)> encoder(lame_init(), lame_close);
    lame_set_in_samplerate(encoder.get(), Recording::RATE);
    lame_set_out_samplerate(encoder.get(), Recording::RATE);
    lame_set_brate(encoder.get(), kilobits);
    lame_set_quality(encoder.get(), 2);
    // Tells players the exact length, so that a waltz comes again without a gap.
    lame_set_bWriteVbrTag(encoder.get(), 1);
    if (lame_init_params(encoder.get()) < 0) throw std::runtime_error("the MP3 encoder doesn't start");

    std::vector<float> left = sound.left(), right = sound.right();
    if (sound.isRound())
        for (auto* side : {&left, &right}) {
            const std::vector<float> start(side->begin(), side->begin() + LEAD);
            side->insert(side->begin(), side->end() - LEAD, side->end());
            side->insert(side->end(), start.begin(), start.end());
        }
    const std::size_t length = left.size();
    std::vector<unsigned char> file(length * 5 / 4 + 16'384);
    int size = lame_encode_buffer_ieee_float(encoder.get(), left.data(), right.data(), static_cast<int>(length),
                                             file.data(), static_cast<int>(file.size()));
    if (size < 0) throw std::runtime_error("the MP3 encoder has failed");
    size += lame_encode_flush(encoder.get(), file.data() + size, static_cast<int>(file.size()) - size);
    lame_get_lametag_frame(encoder.get(), file.data(), file.size());
    file.resize(static_cast<std::size_t>(size));
    if (sound.isRound()) hideLead(file);
    return file;
}

void write(const std::filesystem::path& path, const Recording& sound, int kilobits) {
    const std::vector<unsigned char> file = toMp3(sound, kilobits);
    std::filesystem::create_directories(path.parent_path());
    std::ofstream out(path, std::ios::binary);
    out.write(reinterpret_cast<const char*>(file.data()), static_cast<std::streamsize>(file.size()));
    if (!out.flush()) throw std::runtime_error("can't write " + path.string());
    std::printf("%-32s %6.2f s  loudness %.3f  peak %.2f  %4zu KB\n", path.filename().c_str(), sound.seconds(),
                sound.loudness(), sound.peak(), file.size() / 1024);
}

void build(const std::filesystem::path& folder) {
    for (const Effect& effect : effects()) {
        Recording sound(effect.seconds);
        effect.play(sound);
        sound.addRoom(0.18, 0.5);
        sound.soften(9000);
        sound.level(effect.loudness);
        for (const std::string& name : effect.names) write(folder / "fx" / (name + ".mp3"), sound, 96);
    }
    for (auto& [name, sound] : {std::pair("harbour", harbour()), std::pair("sea", sea())}) {
        Recording soft = sound;
        soft.soften(3500);
        soft.level(0.028);
        write(folder / "ambient" / (std::string(name) + ".mp3"), soft, 64);
    }
    write(folder / "music/city.mp3", cityWaltz(), 112);
    write(folder / "music/map.mp3", mapWaltz(), 112);
}

}  // namespace

}  // namespace brinvale::tools

int main(int count, char** arguments) {
    using namespace brinvale::tools;
    return runTool(count == 2, "build-sounds TARGET", [&] { build(arguments[1]); });
}
