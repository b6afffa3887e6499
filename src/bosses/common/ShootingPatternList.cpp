/*
 * Steps through the shooting patterns of a phase, and turns the patterns that authors write as
 * text into fields. When a template is read, PrepareSource parses each line with a PatternLine and
 * replaces `patterns` with the fields that the component loads. In play, two pointers name the
 * pattern and the segment that come next. ApplyNextShootingPatternToWeapons plays that segment,
 * moves the pointers on, and returns the wait until the following one.
 */
#include "bosses/common/ShootingPatternList.h"

#include "bosses/common/BossWeapon.h"
#include "engine/content/FieldData.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"

#include <charconv>
#include <sstream>

namespace Vask {

FIELDS(ShootingPatternList, Component, shootingPatterns, weaponsCount, validWeapons, phaseIndex, difficultyIndex, name)

void ShootingPatternList::OnCreate() {
    // The functions that play or skip use at() on the current pattern, which throws if the list is
    // empty.
    if (shootingPatterns.empty()) shootingPatterns.emplace_back();
}

float ShootingPatternList::ApplyNextShootingPatternToWeapons(Weapons bossWeapons) {
    const ShootingPattern& pattern = shootingPatterns.at(std::size_t(shootingPatternPointer));
    const ShootingPatternSegment& segment = pattern.shootingPatternSegments.at(std::size_t(shootingPatternSegmentPointer));
    // Guns and signs are paired by index, and whatever is left over on either side is ignored.
    for (std::size_t i = 0; i < std::min(bossWeapons.size(), segment.weaponsToFire.size()); ++i) {
        BossWeapon* unit = segment.weaponsToFire[i] ? bossWeapons[i].Get() : nullptr;
        Weapon* gun = unit && unit->shootingHandler->IsEnabled() ? unit->defaultWeapon() : nullptr;
        if (!gun || !gun->object->IsActive()) continue;
        // A segment with the prewarm trigger fires nothing. Its guns get the delay to the next
        // segment as their warm-up time.
        if (segment.prewarmTrigger) gun->TriggerPrewarm(segment.delayToNext);
        else unit->Fire();
    }
    currentSpecialSignal = segment.specialSignal;
    // After the last segment the wait of the pattern counts, not that of the segment. For written
    // lines both are the same, see Read.
    if (++shootingPatternSegmentPointer < int(pattern.shootingPatternSegments.size())) return segment.delayToNext;
    SkipCurrentShootingPattern();
    return pattern.delayToNext;
}

float ShootingPatternList::SkipCurrentShootingPattern() {
    const int count = int(shootingPatterns.size());
    const NextShootingPatternType next = shootingPatterns.at(std::size_t(shootingPatternPointer)).nextPattern;
    // A random step starts at 1, so that another pattern follows: with 4 patterns, pointer 2 and
    // step 3 lead to (2 + 3) % 4 = 1. With a single pattern the remainder is 0 for any step.
    // Repeating is step 0.
    const int step = next == NextShootingPatternType::NEXT ? 1 : next == NextShootingPatternType::RANDOM ? engine::Random::Play().Int(1, count) : 0;
    return GotoShootingPattern((shootingPatternPointer + step) % count);
}

float ShootingPatternList::GotoShootingPattern(int patternIndex) {
    // The cast turns a negative index into a huge one, so this check refuses it too. The pointers
    // then stay as they are.
    if (std::size_t(patternIndex) >= shootingPatterns.size()) return -1;
    shootingPatternPointer = patternIndex;
    shootingPatternSegmentPointer = 0;
    return 0;
}

// Unlike a `random` pattern, this may pick the current pattern again.
float ShootingPatternList::SwitchToRandomShootingPattern() { return GotoShootingPattern(engine::Random::Play().Int(0, int(shootingPatterns.size()))); }

bool ShootingPatternList::Validate(const BossData::BossPhaseData& phaseData) {
    bool hasChanged = false;
    // Cuts or fills a row to the number of guns, and compares the sizes before resize makes them
    // equal. Guns without a sign rest, but count as valid: for 4 guns, a segment "x." becomes
    // "x...", and a missing entry in `validWeapons` becomes true.
    const auto fit = [&, guns = phaseData.weaponsSlotData().size()](std::vector<bool>& row, bool padding) {
        hasChanged |= row.size() != guns;
        row.resize(guns, padding);
    };
    for (ShootingPattern& pattern : shootingPatterns)
        for (ShootingPatternSegment& segment : pattern.shootingPatternSegments) fit(segment.weaponsToFire, false);
    fit(validWeapons, true);
    return hasChanged;
}

// ---- reading a pattern, which authors write as one line

namespace {

// Reads one line word by word into a pattern. Mistakes are reported to the reader and reading goes
// on, so one pass can report several.
class PatternLine {
public:
    PatternLine(const engine::Data& written, engine::FieldReader& reader) : written(written), reader(reader) {}

    ShootingPattern Read() {
        std::string spaced;
        for (const char sign : written.Text()) {
            // Spaces around brackets and commas make them words of their own: "(x. 0.2)*4" is read
            // as "(", "x.", "0.2", ")" and "*4".
            if (sign == '(' || sign == ')' || sign == ',') spaced += {' ', sign, ' '};
            else spaced += sign;
        }
        std::istringstream words(spaced);
        for (std::string word; words >> word;) Take(word);
        if (!brackets.empty()) Complain("a bracket is not closed");
        // The number after the last segment is also the wait before the next pattern.
        if (Segments().empty()) Complain("a pattern is a text with a segment at least: \"x. 0.3, .x 1\"");
        else pattern.delayToNext = Segments().back().delayToNext;
        return pattern;
    }

private:
    std::vector<ShootingPatternSegment>& Segments() { return pattern.shootingPatternSegments; }
    void Complain(std::string_view what) { reader.Report(written, what); }

    void Take(std::string_view word) {
        if (word == ",") return;
        if (word == "(") brackets.push_back(Segments().size());
        else if (word == ")") CloseBracket();
        else if (word == "random") pattern.nextPattern = NextShootingPatternType::RANDOM;
        else if (word == "repeat") pattern.nextPattern = NextShootingPatternType::REPEAT;
        else if (word == "-" || word.find_first_not_of("xw.") == word.npos) AddSegment(word == "-" ? "" : word);
        else if (Segments().empty()) Complain(engine::ToText("a pattern begins with its guns, not with \"", word, "\""));
        else if (word.starts_with('*')) Repeat(Number<int>(word.substr(1)));
        else if (word.starts_with('!')) Segments().back().specialSignal = Number<int>(word.substr(1));
        else Segments().back().delayToNext = Number<float>(word);
    }

    void AddSegment(std::string_view guns) {
        // A * right after this segment repeats it alone, unless a closing bracket moves the start
        // back.
        repeated = Segments().size();
        ShootingPatternSegment& segment = Segments().emplace_back();
        for (const char gun : guns) segment.weaponsToFire.push_back(gun != '.');
        segment.prewarmTrigger = guns.find('w') != guns.npos;
        if (segment.prewarmTrigger && guns.find('x') != guns.npos) Complain("a segment either fires or warms up");
    }

    void CloseBracket() {
        if (brackets.empty()) return Complain("a bracket was not opened");
        repeated = brackets.back();
        brackets.pop_back();
    }

    // The round is copied first, because inserting into a vector from itself is not allowed. The
    // segments are there once already, so *4 adds three copies, and *1 or less adds none.
    void Repeat(int times) {
        const std::vector<ShootingPatternSegment> round(Segments().begin() + std::ptrdiff_t(repeated), Segments().end());
        for (int i = 1; i < times; ++i) Segments().insert(Segments().end(), round.begin(), round.end());
    }

    template<class T>
    T Number(std::string_view word) {
        T number{};
        const auto [end, error] = std::from_chars(word.begin(), word.end(), number);
        // The whole word has to be a number: "0.3s" is reported, although its beginning can be
        // read.
        if (error != std::errc() || end != word.end()) Complain(engine::ToText("\"", word, "\" is neither guns nor a number"));
        return number;
    }

    const engine::Data& written;
    engine::FieldReader& reader;
    // Begins without segments, since Read and Take test for an empty list.
    ShootingPattern pattern{.shootingPatternSegments = {}};
    std::vector<std::size_t> brackets;          // the index of the first segment in each open bracket
    std::size_t repeated = 0;                   // the first segment that a * repeats
};

} // namespace

void ShootingPatternList::PrepareSource(engine::Data& source, engine::FieldReader& reader) {
    // A template that sets the fields directly is left as it is.
    if (!source.Find("patterns")) return;
    std::vector<ShootingPattern> patterns;
    std::vector<bool> named;
    for (const engine::Data& line : source["patterns"])
        for (const ShootingPatternSegment& segment : patterns.emplace_back(PatternLine(line, reader).Read()).shootingPatternSegments) {
            const std::vector<bool>& row = segment.weaponsToFire;
            // The first segment with signs sets the number of guns. A lone - has an empty row and
            // is not compared.
            if (named.empty()) named.resize(row.size());
            if (!row.empty() && row.size() != named.size()) reader.Report(line, engine::ToText("the first segment has ", named.size(), " guns, a later one ", row.size()));
            // A gun is valid if any segment names it: "x.." and "..x" together give true, false,
            // true.
            for (std::size_t i = 0; i < std::min(row.size(), named.size()); ++i) named[i] = named[i] || row[i];
        }

    engine::Data::List written, valid;
    for (const ShootingPattern& pattern : patterns) written.push_back(engine::WriteFields(pattern));
    for (const bool isNamed : named) valid.emplace_back(isNamed);
    source.Remove("patterns");
    source.Set("shootingPatterns", std::move(written));
    source.Set("weaponsCount", named.size());
    if (!source.Find("validWeapons")) source.Set("validWeapons", std::move(valid));
}

} // namespace Vask
