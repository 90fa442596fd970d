/*
 * Plays the demo's effects and music through the sound service and measures how loud the mixer's
 * recorded output is. Nothing looks inside the service: a sound counts as playing when the samples
 * of the next stretch of time are loud enough. Since listening itself moves the machine's clock,
 * each measurement is also a step along the track, and the times in a test add up. Every start of
 * the game puts new definitions, settings and a new service into the context.
 */
#include <ranges>

#include "client/game/definition/DefinitionsDatabase.h"
#include "client/game/settings/AppConfig.h"
#include "client/model/settings/GameSettingsModel.h"
#include "client/service/connection/time/SynchronizedTime.h"
#include "client/service/sounds/SoundService.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundMixer.h"
#include "game/assets/DemoAssetRun.h"
#include "tween/Tweens.h"

namespace brinvale::soundServiceTest {

// The limit for the root mean square of the samples. What should be heard is mostly held against
// 10 or 20 times this, so a faint remainder doesn't pass for music.
constexpr double SILENT = 0.0005;

/// Listens to the demo's sounds.
class SoundServiceTest : public DemoAssetRun<TestPlatform> {
protected:
    SoundServiceTest() {
        SoundMixer::instance().recordInMemory();
        // Hands the loop's time to the tweens, so whatever is tweened moves when the machine
        // advances.
        machine.loop().onTweens.add(unowned([](int millis) { tweens().advance(millis); }));
    }

    /// Music 1 is the city's track alone, 2 is silence, 3 the sea alone, 4 a bell that rings now and then.
    void beginWithSound() {
        beginWithDemo();
        const auto definitions = make<DefinitionsDatabase>();
        // The city's track plays once and then rests for 10 seconds, with equal limits so that
        // chance has no part in the timing. The absent ambient has no sound behind it and must not
        // keep the bell from ringing.
        definitions->updateData(XmlDocument::parse(R"(<musics>
            <item><def_id>1</def_id><music_name>city</music_name><fade_out_time>4</fade_out_time>
                <repeat_min>1</repeat_min><repeat_max>1</repeat_max>
                <silence_min>10</silence_min><silence_max>10</silence_max></item>
            <item><def_id>2</def_id><music_name>none</music_name></item>
            <item><def_id>3</def_id><music_name>none</music_name><persistent_ambient>sea</persistent_ambient></item>
            <item><def_id>4</def_id><music_name>none</music_name><ambients>
                <ambient><ambient_name>bell</ambient_name><repeat_count>2</repeat_count><delay>0</delay></ambient>
                <ambient><ambient_name>absent</ambient_name><repeat_count>0</repeat_count></ambient>
            </ambients></item></musics>)",
                                                   "music"),
                                ObjectType::MUSIC);
        GameContext::setValue(definitions);
        GameContext::setValue(make<SynchronizedTime>(1'000'000));
        GameContext::setValue(make<GameSettingsModel>(XmlDocument::parse(
            "<s><fx>1</fx><music>1</music><fxVolume>100</fxVolume><musicVolume>100</musicVolume></s>", "settings")));
        GameContext::setValue(make<SoundService>());
        sounds().setVolume(1);
    }
    static SoundService& sounds() { return context().soundService(); }
    static GameSettingsModel& settings() { return context().gameSettings(); }

    /// How loud the next milliseconds are, after a moment for the mixer to follow.
    double listen(int millis) {
        double sum = 0, count = 0;
        // The round that starts at -50 moves the clock but isn't counted, so listen(500) takes 550
        // milliseconds. The time has to be above zero, or there would be no samples to divide by.
        for (int time = -50; time < millis; time += 50) {
            machine.advance(50);
            for (const float sample : SoundMixer::instance().record(50)) {
                sum += time < 0 ? 0 : sample * sample;
                count += time >= 0;
            }
        }
        return std::sqrt(sum / count);
    }
};

TEST_F(SoundServiceTest, EffectsFollowTheSettings) {
    playFx(FxKey::LEVELUP);  // nobody is there yet
    for (const bool isStoreBuild : {false, true}) {
        appConfig().GOOGLE_PLAY = isStoreBuild;
        beginWithSound();
        const auto loudnessOf = [&](std::initializer_list<bool> singletons) {
            for (const bool singleton : singletons) playFx(FxKey::LEVELUP, singleton);
            const double loudness = listen(500);
            // Lets the effect ring out, so the next measurement starts from silence.
            listen(4000);
            return loudness;
        };
        const double one = loudnessOf({false});
        EXPECT_GT(one, 20 * SILENT);
        // Two copies of one sound started together add up sample by sample, which doubles the
        // loudness. The singleton came first here and found nothing to give way to.
        EXPECT_NEAR(loudnessOf({true, false}) / one, 2, 0.1);
        EXPECT_NEAR(loudnessOf({false, true, true}) / one, 1, 0.1) << "a singleton gives way";
        settings().setFxVolume(50);
        // The loudness is a root, so it follows the volume in a straight line: half the volume
        // gives half the value, not a quarter.
        EXPECT_NEAR(loudnessOf({true}) / one, 0.5, 0.05);
        sounds().setVolume(0);
        EXPECT_LT(loudnessOf({false}), SILENT);
        sounds().setVolume(1);

        playFx(FxKey::LEVELUP);
        listen(50);
        settings().setFxOn(false);
        playFx(FxKey::LEVELUP);
        // Turning effects on again brings back neither sound: the first was stopped, not paused,
        // and the second was not kept for later.
        settings().setFxOn(true);
        EXPECT_LT(listen(500), SILENT) << "neither the one that played nor the one that was refused";
    }
}

TEST_F(SoundServiceTest, TheEffectsComeWithTheGameAndMusicFromTheServer) {
    const std::string list(asText(machine.files().application().readNow("hashed_files/_filelist")));
    // The names must be known before the game begins. The effect is then found in the package and
    // makes no request, while the music still makes one.
    for (const auto name : std::views::split(list, ','))
        PackagedFiles::instance().names.emplace(name.begin(), name.end());
    beginWithSound();
    playFx(FxKey::EMPTY_SHIP_CLICK);
    EXPECT_GT(listen(300), SILENT);
    EXPECT_TRUE(requests.empty());
    sounds().playMusic(MusicKey::CITY);
    machine.advance(0);
    EXPECT_EQ(requests.size(), 1u);
    EXPECT_EQ(warnings->text, "");
}

TEST_F(SoundServiceTest, ATrackPlaysRestsAndComesAgain) {
    beginWithSound();
    sounds().playMusic("1");
    EXPECT_GT(listen(2000), 20 * SILENT);
    // An unknown name leaves the present track playing.
    sounds().playMusic("no such music");
    // With L as the track's length, the clock stands at L - 950 after this and at L + 600 after
    // the next listen, when the track must still be heard.
    machine.advance(toInt32(storage().getMusicSound("city")->asset<Sound>()->length()) - 3000);
    EXPECT_GT(listen(1500), 20 * SILENT) << "for its whole length after the fade-in";
    // Now at L + 5100, inside the rest of 10 seconds. The silence is checked up to L + 13650, and
    // the track must be back by L + 16700.
    machine.advance(4500);
    EXPECT_LT(listen(8500), SILENT);
    EXPECT_GT(listen(3000), 20 * SILENT);

    settings().pauseMusicAndFx();
    EXPECT_LT(listen(500), SILENT);
    settings().unpauseMusicAndFx();
    EXPECT_GT(listen(1000), 20 * SILENT);
}

TEST_F(SoundServiceTest, AReplacedTrackFadesOutAndNeverOutlivesItsRun) {
    for (const bool restarts : {false, true}) {
        beginWithSound();
        sounds().playMusic("1");
        listen(2000);
        sounds().playMusic("2");
        // Music 2 has no track, so what is heard here is the old one fading.
        EXPECT_GT(listen(300), 10 * SILENT);
        // Either 350 + 4000 milliseconds outlast the fade, or a new game begins in the middle of
        // it and must cut it off at once.
        restarts ? beginWithSound() : machine.advance(4000);
        EXPECT_LT(listen(500), SILENT) << restarts;
    }
}

TEST_F(SoundServiceTest, AmbientSoundsComeAndGoWithTheirMusic) {
    beginWithSound();
    settings().setMusicOn(false);
    // Chosen while music is off, so nothing sounds, but the choice is kept and the sea starts when
    // music is turned on.
    sounds().playMusic("3");
    EXPECT_LT(listen(500), SILENT);
    settings().setMusicOn(true);
    EXPECT_GT(listen(1000), 10 * SILENT);
    // The sea follows the volume of the music, not that of the effects.
    settings().setMusicVolume(0);
    EXPECT_LT(listen(500), SILENT);
    settings().setMusicVolume(100);
    sounds().playMusic("2");
    EXPECT_LT(listen(500), SILENT) << "without a fade";

    sounds().playMusic("4");
    // Starting with quiet seconds behind it lets a ring in the very first second count as a burst.
    int bursts = 0, quietSeconds = 2;
    for (int second = 0; second < 60; ++second) {
        const bool isHeard = listen(950) > 0;
        // A burst is a second with sound after one without, so a ring that lasts over several
        // seconds counts once. Each round takes 1000 milliseconds, as listen(950) adds its 50.
        bursts += isHeard && quietSeconds > 0;
        quietSeconds = isHeard ? 0 : quietSeconds + 1;
        ASSERT_LE(quietSeconds, 8) << second;
    }
    EXPECT_GE(bursts, 4);
}

}  // namespace brinvale::soundServiceTest
