/*
 * Reads a line letter by letter and makes syllables with a rhythm and a tune. Read keeps the last
 * letter's kind of sound as the onset, and a vowel or a character that is a syllable by itself
 * calls Add. A punctuation mark calls EndPhrase, which shapes the tune of all syllables since the
 * previous mark. Chance is seeded from the text itself, so a line sounds the same each time.
 */
#include "audio/voices/Syllables.h"

#include "engine/base/Hash.h"
#include "engine/base/Random.h"
#include "engine/text/Utf.h"

#include <optional>
#include <span>

namespace Vask {

namespace {

using Onset = Syllable::Onset;
using Vowel = Syllable::Vowel;

constexpr std::size_t mostSyllables = 160;

bool IsOneOf(char32_t letter, std::u32string_view letters) { return letters.find(letter) != letters.npos; }

std::optional<Vowel> VowelOf(char32_t letter) {
    // The order must match Syllable::Vowel, because the index becomes the vowel.
    constexpr std::u32string_view spellings[] = {U"aàáâ", U"eèéêëä", U"iyìíîï", U"oòóôöœ", U"uùúûü"};
    for (std::size_t i = 0; i < std::size(spellings); ++i)
        if (IsOneOf(letter, spellings[i])) return Vowel(i);
    return {};
}

Onset OnsetOf(char32_t letter) {
    if (IsOneOf(letter, U"bcdgkpqt")) return Onset::Stop;
    if (IsOneOf(letter, U"fhjsxzßç")) return Onset::Hiss;
    return IsOneOf(letter, U"lmnrvwñ") ? Onset::Hum : Onset::Open;
}

/// Kana, kanji and digits count as a syllable each, however they are read.
bool IsSyllableItself(char32_t letter) { return (letter >= U'ぁ' && letter <= U'\u9FFF') || (letter >= U'0' && letter <= U'9'); }

class LineReader {
public:
    explicit LineReader(std::string_view text) : chance(std::uint32_t(engine::Hash(text))) {
        const std::string letters = engine::ToLower(text);
        for (std::size_t at = 0; at < letters.size() && syllables.size() < mostSyllables;) Read(engine::NextCharacter(letters, at));
        // Closes a line that has no mark at its end or was cut off at the limit. After a mark the
        // phrase is empty and this does nothing, so a question stays a question.
        EndPhrase(U'.', 0);
        if (!syllables.empty()) syllables.back().pause = 0;
    }

    std::vector<Syllable> syllables;

private:
    void Read(char32_t letter) {
        // The closing sign itself is read on as an ordinary letter. It ends a run of vowels and
        // leaves an open onset.
        if (IsOneOf(letter, U"<{>}")) isInMarkup = IsOneOf(letter, U"<{");
        if (isInMarkup) return;
        const std::optional<Vowel> vowel = VowelOf(letter);
        // Only the first vowel of a run counts, with the letter just before it: "team" is one
        // syllable, a stop and E.
        if (vowel && !isInVowel) Add(onset, *vowel, beginsWord);
        else if (IsSyllableItself(letter)) Add(Onset(letter % 4), Vowel(letter % 5), chance.Value() < 0.3f);
        else if (IsOneOf(letter, U".!?…。！？")) EndPhrase(letter, 0.26f);
        else if (IsOneOf(letter, U",;:–—、")) EndPhrase(U',', 0.13f);
        isInVowel = vowel.has_value();
        onset = OnsetOf(letter);
        beginsWord = beginsWord || IsOneOf(letter, U" \n");
    }

    void Add(Onset begin, Vowel vowel, bool isStressed) {
        // Not each word is stressed, which keeps the rhythm from becoming regular.
        isStressed = isStressed && chance.Value() < 0.65f;
        syllables.push_back({.onset = begin,
                             .vowel = vowel,
                             .length = (isStressed ? 0.175f : 0.125f) * chance.Float(0.85f, 1.15f),
                             .tone = (isStressed ? 2.0f : 0.0f) + chance.Float(-1, 1),
                             .glide = chance.Float(-1.2f, 0.8f),
                             .strength = isStressed ? 0.9f : 0.65f});
        beginsWord = false;
    }

    void EndPhrase(char32_t mark, float pause) {
        // The start moves on even if the phrase is empty. Of several marks in a row only the first
        // counts, so "?!" ends a question.
        const std::span phrase = std::span(syllables).subspan(std::exchange(phraseStart, syllables.size()));
        if (phrase.empty()) return;
        const bool isShout = IsOneOf(mark, U"!！"), isQuestion = IsOneOf(mark, U"?？");
        for (std::size_t i = 0; i < phrase.size(); ++i) {
            // In a statement of four syllables this adds 1.5, 0.75, 0 and -0.75 semitones; a shout
            // lies 3 higher throughout.
            phrase[i].tone += (isShout ? 4.5f : 1.5f) - 3 * float(i) / float(phrase.size());       // the voice sinks
            phrase[i].strength *= isShout ? 1.3f : 1;
        }
        phrase.back().length *= 1.7f;
        // The last syllable tells the kind of phrase: a question rises far, a comma rises a little
        // to show that more follows, and the rest falls, shouts included.
        phrase.back().glide = isQuestion ? 7.0f : mark == U',' ? 1.5f : -4.0f;
        phrase.back().pause = pause;
    }

    engine::Random chance;
    std::size_t phraseStart = 0;
    Onset onset = Onset::Open;      // of the letter read last
    bool isInVowel = false;
    bool isInMarkup = false;
    bool beginsWord = true;
};

} // namespace

std::vector<Syllable> SyllablesOf(std::string_view text) { return LineReader(text).syllables; }

} // namespace Vask
