/*
 * Checks sounds by what the mixer puts out and by when their channels end. The fixture holds a
 * test machine whose clock the tests move by hand, while mixer.record() takes the samples for a
 * stretch of time. Pitches are measured with hear(), a long sound is compared sample by sample
 * with its decoded file, and the remaining tests watch completion callbacks and refused files. The
 * tests that listen call recordInMemory() before they play.
 */
#include "engine/sound/Sound.h"

#include <cmath>
#include <fstream>
#include <iterator>
#include <numbers>

#include "base/ProcessState.h"
#include "doubles/TestPlatform.h"
#include "engine/sound/SoundMixer.h"
#include "platform/Limits.h"

using namespace brinvale;

namespace {

/// Half a second: a quarter at 440 Hz, a quarter at 880 Hz.
Bytes tones() {
    std::ifstream file(TEST_DATA "/tones.mp3", std::ios::binary);
    return Bytes(std::istreambuf_iterator<char>(file), {});
}

struct SoundTest : testing::Test {
    // The members still exist while this body runs, so the state is reset before the machine goes.
    ~SoundTest() override { ProcessState::reset(); }

    /// Plays the next milliseconds and tells how loud a pitch was in them.
    double hear(double hertz, int milliseconds) {
        std::vector<float> heard;
        for (int time = 0; time < milliseconds; time += 10) {
            machine.advance(10);
            const auto more = mixer.record(10);
            heard.insert(heard.end(), more.begin(), more.end());
        }
        double sine = 0, cosine = 0;
        for (std::size_t i = 0; i < heard.size(); i += 2) {
            // The samples of two channels alternate and one channel is measured. Since i counts
            // both, the angle has pi where a single channel would need 2 pi. A sine of amplitude A
            // sums to A * size / 4, so the factor 4 / size gives A back.
            const double angle = std::numbers::pi * hertz * double(i) / SoundMixer::RATE;
            sine += heard[i] * std::sin(angle);
            cosine += heard[i] * std::cos(angle);
        }
        return std::hypot(sine, cosine) * 4 / double(heard.size());
    }

    TestPlatform machine;
    SoundMixer& mixer = SoundMixer::instance();
};

constexpr double LOUD = 0.25, SILENT = 0.02;

}  // namespace

TEST_F(SoundTest, TonesAreHeardWhereTheyBelong) {
    mixer.recordInMemory();
    const auto sound = make<Sound>(tones(), "tones");
    EXPECT_NEAR(sound->length(), 500, 1);

    sound->play(0, 1);
    // Two passes of 500 ms: 440 Hz is measured at 0-200 and 500-700 ms, 880 Hz at 250-450 ms,
    // silence at 1050-1150 ms. The stretches thrown away keep the changes of pitch out of the
    // measurements.
    EXPECT_GT(hear(440, 200), LOUD);
    hear(440, 50);
    EXPECT_GT(hear(880, 200), LOUD);
    hear(880, 50);
    EXPECT_GT(hear(440, 200), LOUD);  // once more from the start
    hear(440, 350);
    EXPECT_LT(hear(880, 100), SILENT);

    const auto late = sound->play(250);
    hear(880, 20);
    EXPECT_GT(hear(880, 50), LOUD);
    late->setVolume(0.5);
    hear(880, 20);
    EXPECT_NEAR(hear(880, 50), LOUD / 2, LOUD / 4);
    // Only 140 of the 250 ms left have been played, so the silence comes from the volume and not
    // from the end.
    mixer.setVolume(0);
    hear(880, 20);
    EXPECT_LT(hear(880, 50), SILENT);
}

TEST_F(SoundTest, ALongSoundComesPieceByPieceWithoutASeam) {
    std::ifstream file(DEMO_CONTENT "/sound/ambient/harbour.mp3", std::ios::binary);
    const Bytes mp3(std::istreambuf_iterator<char>(file), {});
    const auto whole = decodeMp3(mp3, "harbour");
    mixer.recordInMemory();
    const auto sound = make<Sound>(mp3, "harbour");
    ASSERT_GT(sound->length(), 20'000);

    // From its 15th second to its end, once more, and then nothing.
    sound->play(15'000, 1);
    std::size_t at = 15 * SoundMixer::RATE * 2;
    // Counts single samples, two to a frame, over two lengths of the sound and another half second
    // of silence.
    for (int tenth = 0; at < 2 * whole.size() + SoundMixer::RATE; ++tenth) {
        for (const float heard : mixer.record(100)) {
            const double wanted = at < 2 * whole.size() ? whole[at % whole.size()] / 32768.0 : 0;
            // The first 100 ms are counted but not compared.
            if (tenth > 0 && std::abs(heard - wanted) > 0.001)
                FAIL() << "sample " << at << ": " << heard << ", " << wanted;
            ++at;
        }
        machine.advance(100);
    }
}

TEST_F(SoundTest, ChannelsEndByTheGamesClockWhetherAnybodyListensOrNot) {
    const auto sound = make<Sound>(tones(), "tones");
    std::string ended;
    const auto play = [&](const char* name, double position, int loops) {
        const auto channel = sound->play(position, loops);
        channel->onComplete.add(unowned([&ended, name] { ended += name; }));
        return channel;
    };
    play("twice ", 0, 1);
    play("once ", 0, 0);
    play("late ", 300, 0);
    // A stopped channel does not report completion: its name is missing from all that follows.
    play("stopped ", 0, 0)->stop();
    const auto endless = play("endless ", 0, Sound::ENDLESS);
    EXPECT_EQ(sound->play(500), nullptr);
    EXPECT_EQ(ended, "");

    // From 300 ms only 200 are left, so "late" ends first, "once" at 500 ms and "twice" at 1000
    // ms.
    machine.advance(250);
    EXPECT_EQ(ended, "late ");
    machine.advance(300);
    EXPECT_EQ(ended, "late once ");
    machine.advance(3'600'000);
    EXPECT_EQ(ended, "late once twice ");
    EXPECT_FALSE(endless->isDisposed());
}

TEST_F(SoundTest, FilesThatAreNoSoundsAreRefusedByName) {
    struct {
        const char* what;
        Bytes file;
    } cases[] = {
        {"nothing", {}},
        {"a page", toBytes("<html><body>404 Not Found</body></html>")},
        {"noise", Bytes(100'000, 0x5A)},
        {"a huge file", Bytes(limits::SOUND_BYTES + 1)},
    };
    for (auto& c : cases) {
        try {
            make<Sound>(std::move(c.file), "sound/fx/bell");
            ADD_FAILURE() << c.what;
        } catch (const Error& error) {
            EXPECT_NE(error.message().find("sound/fx/bell"), std::string::npos) << error.message();
        }
    }
    // A file that breaks off in the middle still counts as a sound.
    Bytes half = tones();
    half.resize(half.size() / 2);
    EXPECT_GT(make<Sound>(half, "half")->length(), 0);
}
