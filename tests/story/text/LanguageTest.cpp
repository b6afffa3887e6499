/*
 * Checks how texts are chosen by locale, read from their files and put on the screen. Open packs
 * small files into a bundle in memory; Language::Load then picks one by locale, and Language::Get
 * or a NorviLocalize component reads from it.
 */
#include "story/text/Language.h"

#include "engine/content/Bundle.h"
#include "engine/content/BundleFile.h"
#include "engine/ui/Text.h"
#include "story/text/NorviLocalize.h"
#include "support/SceneTest.h"

using namespace Vask;

namespace {

class LanguageTest : public SceneTest {
protected:
    // A name such as de becomes Assets/Resource/Texts/de.txt, which is the folder that Load is
    // given as Texts.
    static void Open(std::initializer_list<std::pair<const char*, const char*>> files) {
        engine::BundleWriter writer;
        for (const auto& [name, text] : files)
            writer.Add(engine::ToText("Assets/Resource/Texts/", name, ".txt"), "", "TextAsset", {}, text);
        engine::Bundle::OpenBytes(writer.Finish(), "texts");
    }
};

} // namespace

TEST_F(LanguageTest, TakesTheNearestLanguage) {
    Open({{"de", "\"K\" = \"de\""}, {"en", "\"K\" = \"en\""}, {"fr_CA", "\"K\" = \"fr\""}});
    // An exact match wins, then the language without its region, then English, also for an empty
    // locale.
    const std::pair<const char*, const char*> rows[] = {{"de_AT", "de"}, {"pt_BR", "en"}, {"fr_CA", "fr"}, {"", "en"}};
    for (const auto& [locale, expected] : rows) {
        Language::Load("Texts", Locale(std::string_view(locale)));
        EXPECT_EQ(Language::Get("K"), expected) << locale;
    }
    Language::Load("Nowhere", Locale(std::string_view("de")));
    // A failed load leaves nothing of the language before it, so the key itself comes back.
    EXPECT_EQ(Language::Get("K"), "K");
    EXPECT_TRUE(log.Has(engine::LogLevel::Info, "no languages found"));
}

// A value runs to the last quote of its line, so inner quotes stay and a backslash before the
// closing one is plain text. An unknown escape vanishes with its letter. The second A is an error
// and the first one holds.
TEST_F(LanguageTest, ReadsLinesAsTheyAreWritten) {
    Open({{"en", R"(heading "without" "a" "text"
"A" = "say "x = 1" aloud"
  "B"="one\ntwo\\ \u00e9 \qb end\"
"A" = "again"
= broken
"N" = "{N} of {M}, {N}")"}});
    Language::Load("Texts", Locale(std::string_view("en")));
    EXPECT_EQ(Language::Get("A"), "say \"x = 1\" aloud");
    EXPECT_EQ(Language::Get("B"), "one\ntwo\\ é b end\\");
    EXPECT_EQ(Language::Get("without"), "without");
    // Parameters go in one after another: N turns the text into "{M} of {M}, {M}", and M then
    // fills all three.
    EXPECT_EQ(Language::GetStringWithParams("N", {{"N", "{M}"}, {"M", "5"}}), "5 of 5, 5");
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "en.txt:4: ")) << "a bad line is named, the others are read";
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "en.txt:5: "));
}

TEST_F(LanguageTest, TextsOnScreenTakeTheirKeysAnew) {
    Open({{"en", "\"GO\" = \"Take off\"\n\"MEDALS\" = \"{COUNT} medals\""}});
    Language::Load("Texts", Locale(std::string_view("en")));
    struct Row { const char* key; const char* param; bool capitals; const char* shown; };
    // An unknown key shows nothing without a parameter, but shows itself with one.
    for (const Row& row : {Row{"GO", "", false, "Take off"}, {"GO", "", true, "TAKE OFF"}, {"MEDALS", "COUNT", false, "3 medals"},
                           {"LOST", "", false, ""}, {"LOST", "COUNT", false, "LOST"}}) {
        auto* text = Make<engine::Text>();
        text->text = "what an author wrote";
        auto* localizer = text->object->Add<NorviLocalize>();
        localizer->makroName = row.key;
        localizer->optionalParam = row.param;
        localizer->optionalValue = 3;
        localizer->alwaysCapitals = row.capitals;
        // The author's text is gone at once; the real one comes with the next step, after the
        // fields are set.
        EXPECT_EQ(text->text, "");
        Step();
        EXPECT_EQ(text->text, row.shown) << row.key;
    }
}
