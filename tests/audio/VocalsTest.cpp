/*
 * Checks the spoken lines: that each character has a voice, how text turns into syllables, and
 * when wingmen may shout. Voices are compared by their raw samples. The rules for shouting are
 * tested in a running battle by counting how many lines play at once. Those steps build on one
 * another, because each call meets the pause and the speakers that the calls before have left.
 */
#include "audio/SoundFxHandler.h"
#include "audio/voices/Voices.h"
#include "engine/sound/Sound.h"
#include "support/game/BattleTest.h"
#include "wingmen/Wingman.h"

#include <set>

using namespace Vask;

namespace {

class VocalsTest : public BattleTest {
protected:
    static SoundFxHandler& Handler() { return *Ref(SoundFxHandler::Instance()); }
    /// Returns how many spoken lines are playing. They are the only sounds without a group.
    static auto Speaking() { return std::ranges::count(engine::Sound::Playing(), nullptr, &engine::PlayedSound::Group); }
    static std::vector<std::int16_t> SamplesOf(Speech& speech) {
        // One sample more than announced is asked for. A speech that is too long then shows as
        // well as one that is too short, since the list is cut to what was read.
        std::vector<std::int16_t> samples(std::size_t(speech.measures.frames) + 1);
        samples.resize(std::size_t(speech.Open()->Read(samples.data(), int(samples.size()))));
        return samples;
    }
};

TEST_F(VocalsTest, EverybodyHasAVoiceOfTheirOwnForAnyText) {
    Open();
    // Equal recordings fall together in a set. It reaches the number of people only if no two of
    // them sound alike.
    std::set<std::vector<std::int16_t>> heard;
    using enum CharacterIdentity;
    const auto people = {ALLIES_DORRAN_QUILL, ALLIES_HARLAN_ASHVALE, ALLIES_IVRA_TELFORD, ALLIES_TAMSIN_LARKIN, AXIS_VARRO_KETTEL,
                         AXIS_LISBET_MORROW, AXIS_ELDRIC_DRESCHER, AXIS_CEDRIC_WENDEL, GENERAL_CORVANE, GENERAL_PRITCHARD,
                         STINKZAHN, CROWS, RADIO};
    for (const CharacterIdentity who : people) {
        // Everybody says the same text, so a difference can come only from the voice.
        const auto speech = Handler().voices->Say("T_LOADINGSCREEN_CONTINUE", engine::NameOf(who));
        ASSERT_TRUE(speech);
        const std::vector<std::int16_t> samples = SamplesOf(*speech);
        EXPECT_EQ(std::int64_t(samples.size()), speech->measures.frames);
        // The largest 16-bit sample is 32767, so the peak must reach about a quarter of full
        // volume.
        EXPECT_GT(std::ranges::max(samples), 8000) << engine::NameOf(who);
        heard.insert(samples);
    }
    EXPECT_EQ(heard.size(), people.size());

    EXPECT_TRUE(Handler().PlayVocal("T_CAMPAIGN_AXIS_GENERAL_TEXT_06", true, AXIS_VARRO_KETTEL));
    // A line without a speaker and a text that does not exist are both turned down with false.
    EXPECT_FALSE(Handler().PlayVocal("T_CAMPAIGN_AXIS_GENERAL_TEXT_06", true, std::nullopt));
    EXPECT_FALSE(Handler().PlayVocal("T_NO_SUCH_TEXT", false, RADIO));
    EXPECT_TRUE(Handler().PlayNarration("T_LOADINGSCREEN_CONTINUE"));
    Leave();
    EXPECT_EQ(Speaking(), 0);
}

TEST_F(VocalsTest, OnlyWordsAreSpokenAndQuestionsRise) {
    // Tags and placeholders are not spoken: the second row counts only the syllables of Über and
    // uns, 2 + 1 = 3. In the third, each of the two Japanese characters is one syllable, and bare
    // punctuation has none.
    const std::pair<const char*, std::size_t> rows[] = {{"Bandits ahead!", 4}, {"Über <color=red>uns</color> {NAME}", 3}, {"敵だ！", 2}, {"… ?", 0}};
    for (const auto& [text, count] : rows) EXPECT_EQ(SyllablesOf(text).size(), count) << text;
    // The glide of the last syllable carries the melody, upwards before a question mark and
    // downwards before a full stop.
    EXPECT_GT(SyllablesOf("Ready?").back().glide, 0);
    EXPECT_LT(SyllablesOf("Ready.").back().glide, 0);
}

TEST_F(VocalsTest, WingmenShoutUnlessTheyAreBlockedOrHaveJustSpoken) {
    Open({.wingmen = 3});
    StepSeconds(2);
    Wingman* harlan = PlaneOf(WINGMAN_NAME::HARLAN_ASHVALE);
    RunEvent("EventData_RandomVocals: {randomVocalsEnabled: false}");
    Handler().VocalsWelcomeAfterRevive(harlan, false);
    EXPECT_EQ(Speaking(), 0);

    // With the same lowest and highest value the random pause is exactly five seconds, so the
    // check after four seconds falls inside it.
    RunEvent("EventData_RandomVocals: {randomVocalsEnabled: true, randomVocalPauseMin: 5, randomVocalPauseMax: 5}");
    Handler().VocalsWelcomeAfterRevive(harlan, false);
    Handler().VocalsEnemiesIncoming(12, false);
    EXPECT_EQ(Speaking(), 1) << "no wingman speaks over another";
    StepSeconds(4);
    Handler().VocalsWelcomeAfterRevive(harlan, false);
    EXPECT_EQ(Speaking(), 0) << "the pause is not over";

    // The pause still runs, yet a call for support gets through. The second call adds nothing.
    for (int call = 0; call < 2; ++call) Handler().VocalsCallForSupport(harlan, true);
    EXPECT_EQ(Speaking(), 1) << "nobody calls twice in a row";
    Handler().PlayVocal("T_LOADINGSCREEN_CONTINUE", false, CharacterIdentity::ALLIES_IVRA_TELFORD);
    // The earlier speaker gets a moment to fall silent before the lines are counted.
    StepSeconds(0.3f);
    EXPECT_EQ(Speaking(), 1) << "who spoke before falls silent for a line of the story";
    // This line is given the plane instead of a character, and it joins the line that is already
    // playing.
    Handler().PlayVocal("T_LOADINGSCREEN_CONTINUE", harlan->object);
    StepSeconds(0.3f);
    EXPECT_EQ(Speaking(), 2) << "but nobody falls silent for a line from a cockpit";
}

TEST_F(VocalsTest, AFightBringsShoutsAlsoAfterTheLoadingScreen) {
    Open({.level = "LEVEL_ALLIES_01_01"});
    // The battle is left and begun again first, so the shouts must also work in a second run.
    BeginAgain();
    HoldFire();
    StepUntil([&] { return Speaking() > 0; }, 70);
}

} // namespace
