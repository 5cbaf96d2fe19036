/*
 * Plays generated tones through the real sound library and measures what it wrote to a file in
 * place of a loudspeaker. A test writes its tones, plays them and calls listen(), which waits for
 * silence, shuts the audio down and analyses the recording. The next sound after that opens a new
 * recording, so one test can listen several times. Lengths and pauses pass in real time, which is
 * why the tolerances are wide.
 */
#include "audio/GxAudio.h"
#include "files/GxFileUtils.h"
#include "support/Frames.h"
#include "support/LogCapture.h"
#include "support/TestProcess.h"

#include <cmath>
#include <gtest/gtest.h>
#include <sndfile.h>
#include <thread>

using namespace std::chrono_literals;

namespace {

constexpr int kRate = 44100;
constexpr int kWav = SF_FORMAT_WAV | SF_FORMAT_PCM_16;
constexpr int kOgg = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
constexpr int kMp3 = SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III;

/// What came out of the loudspeakers, without the silences.
struct Heard {
    double seconds = 0;
    double hertz = 0;
    float left = 0; // Peaks.
    float right = 0;
};

// The sound library writes its output into a file, in real time.
class Audio : public testing::Test {
protected:
    // The folder and the audio object are initialised before this body runs, so the settings count
    // only as long as no sound has opened the device yet.
    Audio() {
        writeFile(folder + "output.conf", "frequency=44100\nchannels=stereo\nsample-type=float32\n"
                                          "[wave]\nfile=" +
                                              folder + "output.wav\n");
        setenv("ALSOFT_CONF", (folder + "output.conf").c_str(), true);
        setenv("ALSOFT_DRIVERS", "wave", true);
        GxFileUtils::get()->setResourceRoot(folder);
    }

    /// 440 Hz in both channels.
    void writeTone(const std::string& name, double seconds, int format = kWav) {
        SF_INFO info{0, kRate, 2, format, 0, 0};
        SNDFILE* file = sf_open((folder + name).c_str(), SFM_WRITE, &info);
        ASSERT_TRUE(file);
        std::vector<float> values;
        for (int frame = 0; frame < seconds * kRate; ++frame)
            values.insert(values.end(), 2, 0.5 * std::sin(frame * 2 * M_PI * 440 / kRate));
        // Counts single values, two for each frame. A length of 0 writes none and leaves a valid
        // file without sound.
        sf_write_float(file, values.data(), values.size());
        sf_close(file);
    }

    // Looping sounds must be stopped before this is called, or the wait for silence fails. The
    // shutdown comes before the file is opened, so that the recording is complete when it is read.
    Heard listen() {
        EXPECT_TRUE(stepUntil([&] { return !audio->isMusicPlaying() && audio->getPlayingEffectCount() == 0; }));
        audio->shutDown();
        SF_INFO info{};
        SNDFILE* file = sf_open((folder + "output.wav").c_str(), SFM_READ, &info);
        std::vector<float> values(info.frames * 2);
        sf_read_float(file, values.data(), values.size());
        sf_close(file);

        constexpr float kAudible = 0.005f;
        Heard heard;
        int waves = 0;
        bool isHigh = false;
        for (std::size_t index = 0; index < values.size(); index += 2) {
            heard.left = std::max(heard.left, values[index]);
            heard.right = std::max(heard.right, values[index + 1]);
            const float sum = values[index] + values[index + 1];
            // Leaves out silence and also the few values near a zero crossing. The latter keep
            // isHigh as it was, so a wave is counted once, when the sum rises from below to above.
            // A 0.3 second tone gives about 132 waves, and 132 / 0.3 = 440.
            if (std::abs(sum) < kAudible)
                continue;
            heard.seconds += 1.0 / kRate;
            waves += !isHigh && sum > 0;
            isHigh = sum > 0;
        }
        heard.hertz = heard.seconds > 0 ? waves / heard.seconds : 0;
        return heard;
    }

    const std::string folder = temporaryFolder();
    GxAudio* audio = GxAudio::get();
};

TEST_F(Audio, EffectsOfEveryFormatAreHeardWhateverTheirFileIsCalled) {
    for (int format : {kWav, kOgg, kMp3}) {
        writeTone("tone.mp3", 0.3, format);
        audio->playEffect("tone.mp3");
        const Heard heard = listen();
        // MP3 works in whole blocks and pads the ends, so the length isn't exact.
        EXPECT_NEAR(heard.seconds, 0.3, 0.04) << format;
        EXPECT_NEAR(heard.hertz, 440, 30) << format;
    }
}

TEST_F(Audio, PitchPanGainAndVolumeShapeAnEffect) {
    writeTone("tone.wav", 0.2);
    const auto play = [&](float pitch, float pan, float gain) {
        audio->playEffect("tone.wav", false, pitch, pan, gain);
        return listen();
    };
    constexpr float kMiddle = 0.5f;
    const Heard plain = play(1, kMiddle, 1);
    EXPECT_GT(plain.left, 0.2);
    EXPECT_NEAR(plain.left, plain.right, 0.01);
    EXPECT_NEAR(play(2, kMiddle, 1).hertz, 880, 40);
    const Heard fromTheRight = play(1, 1, 1);
    EXPECT_GT(fromTheRight.right, 2 * fromTheRight.left);
    const Heard fromTheLeft = play(1, 0, 1);
    EXPECT_GT(fromTheLeft.left, 2 * fromTheLeft.right);
    audio->setEffectsVolume(0.5f);
    EXPECT_NEAR(play(1, kMiddle, 0.5f).left, plain.left / 4, 0.01);
    // Volume and gain multiply, 0.5 * 0.5 = 1/4 above, but a gain of 4 counts as 1, so only the
    // volume's half remains.
    EXPECT_NEAR(play(1, kMiddle, 4).left, plain.left / 2, 0.01);
    EXPECT_EQ(audio->getRecentEffects().size(), 6u);
}

TEST_F(Audio, ALoopOutlivesAFloodOfEffects) {
    writeTone("short.wav", 0.05);
    ASSERT_NE(audio->playEffect("short.wav", true), GxAudio::kNoEffect);
    // Far more than can be expected to sound at once, yet each one must be given an id, and none
    // may push out the loop.
    for (int effect = 0; effect < 200; ++effect)
        ASSERT_NE(audio->playEffect("short.wav"), GxAudio::kNoEffect);
    EXPECT_TRUE(stepUntil([&] { return audio->getPlayingEffectCount() == 1; }));
    // Four times the sound's length, so it is still playing only if it really loops.
    std::this_thread::sleep_for(200ms);
    EXPECT_EQ(audio->getPlayingEffectCount(), 1u);
    audio->stopAllEffects();
    EXPECT_EQ(audio->getPlayingEffectCount(), 0u);
}

TEST_F(Audio, MusicIsHeardWholeAcrossAPauseAndReplacesTheOneBefore) {
    writeTone("long.wav", 5);
    writeTone("song.mp3", 1.5, kMp3);
    // Mutes the long piece, so that nothing of it gets into the measurement. The volume rises only
    // once the song has replaced it and is paused.
    audio->setMusicVolume(0);
    audio->playMusic("long.wav", true);
    audio->playMusic("song.mp3");
    audio->pauseMusic();
    audio->setMusicVolume(0.5f);
    audio->resumeMusic();
    std::this_thread::sleep_for(300ms);
    audio->pauseMusic();
    std::this_thread::sleep_for(1500ms);
    EXPECT_FALSE(audio->isMusicPlaying());
    EXPECT_EQ(audio->getMusicFile(), "song.mp3");
    audio->resumeMusic();
    EXPECT_TRUE(audio->isMusicPlaying());

    const Heard heard = listen();
    // The 1.5 seconds of pause are silent and don't count. The peak is the tone's 0.5 times the
    // volume of 0.5.
    EXPECT_NEAR(heard.seconds, 1.5, 0.08);
    EXPECT_NEAR(heard.left, 0.25, 0.05);
}

TEST_F(Audio, LoopingMusicGoesOnWithoutFramesUntilItIsStopped) {
    writeTone("jingle.mp3", 0.4, kMp3);
    audio->playMusic("jingle.mp3", true);
    // No frames are stepped here, so the music has to refill itself. Two seconds are five rounds
    // of the jingle.
    std::this_thread::sleep_for(2s);
    EXPECT_TRUE(audio->isMusicPlaying());
    audio->stopMusic();
    // Must have no effect after a stop; resumed looping music would keep listen() waiting.
    audio->resumeMusic();
    EXPECT_EQ(audio->getMusicFile(), "");
    EXPECT_GT(listen().seconds, 1.2);
}

TEST_F(Audio, MissingAndBrokenFilesAreSilentAndLoggedOnce) {
    writeFile(folder + "broken.mp3", "this is no sound");
    writeTone("empty.wav", 0);
    LogCapture log;
    for (const char* file : {"missing.mp3", "broken.mp3", "empty.wav"}) {
        EXPECT_EQ(audio->playEffect(file), GxAudio::kNoEffect);
        audio->playMusic(file, true);
        EXPECT_FALSE(audio->isMusicPlaying());
        // The file was asked for twice, as an effect and as music, but is reported only the first
        // time.
        EXPECT_EQ(log.count(file), 1);
    }
}

TEST_F(Audio, WithoutADeviceTheGameIsSilent) {
    // Replaces the fixture's choice of driver, in time because nothing has been played yet.
    setenv("ALSOFT_DRIVERS", "none", true);
    writeTone("tone.wav", 0.1);
    LogCapture log;
    EXPECT_EQ(audio->playEffect("tone.wav"), GxAudio::kNoEffect);
    audio->playMusic("tone.wav");
    audio->pauseMusic();
    EXPECT_EQ(log.count("no sound device"), 1);
}

} // namespace
