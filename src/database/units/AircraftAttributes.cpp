/*
 * Turns an aircraft's attribute factors into names, numbers and texts for display. A factor of 1
 * means no change and is left out. GetAttributes goes through the table and builds the list that
 * the other two methods work from: one reduces it to rounded numbers, the other chooses at most
 * two attributes and may add an ability. In that list `attributeValue` is a percentage, so 100 is
 * the neutral value there.
 */
#include "database/units/AircraftData.h"

#include "engine/base/Math.h"
#include "engine/base/Text.h"
#include "story/text/Language.h"

namespace Vask {

namespace {

struct Attribute {
    AircraftAttributeType type;
    float AircraftAttributes::*value;
    std::string_view name;          // its text key
};
// The order matters: GetAttributeStrings prefers attributes that come earlier. An attribute
// without a row here is never shown.
constexpr Attribute attributes[] = {
    {AircraftAttributeType::HEALTH, &AircraftAttributes::healthMod, "T_AIRCRAFT_ATTRIBUTE_HEALTH"},
    {AircraftAttributeType::SPEED, &AircraftAttributes::speedMod, "T_AIRCRAFT_ATTRIBUTE_SPEED"},
    {AircraftAttributeType::HARD, &AircraftAttributes::hardMod, "T_AIRCRAFT_ATTRIBUTE_HARDNESS"},
    {AircraftAttributeType::FIRE, &AircraftAttributes::fireResistanceMod, "T_AIRCRAFT_ATTRIBUTE_RESISTANCE_FIRE"},
    {AircraftAttributeType::ICE, &AircraftAttributes::iceResistanceMod, "T_AIRCRAFT_ATTRIBUTE_RESISTANCE_ICE"},
    {AircraftAttributeType::ELECTRIC, &AircraftAttributes::electricResistanceMod, "T_AIRCRAFT_ATTRIBUTE_RESISTANCE_ELECTRO"},
    {AircraftAttributeType::WIND, &AircraftAttributes::windResistanceMod, "T_AIRCRAFT_ATTRIBUTE_RESISTANCE_WIND"},
    {AircraftAttributeType::DAMAGE, &AircraftAttributes::damageMod, "T_AIRCRAFT_ATTRIBUTE_DAMAGE"},
    {AircraftAttributeType::CRIT, &AircraftAttributes::critMod, "T_AIRCRAFT_ATTRIBUTE_CRITICALHIT"},
    {AircraftAttributeType::SHOTANGLE, &AircraftAttributes::shootingAngle, "T_AIRCRAFT_ATTRIBUTE_SHOTANGLE"},
};

// A value of 1.5 is shown as 8°, and 0.5 as -8°.
constexpr float degreesOfShotAngle = 16;    // how much the angle grows when the value grows by 1

std::string ValueText(AircraftAttributeType type, float value) {
    if (type == AircraftAttributeType::SHOTANGLE) return engine::ToText((value - 1) * degreesOfShotAngle, "°");
    // Values above 1 get a plus and those below 1 a minus. For HARD it is the other way round.
    const bool isPlus = (value > 1) != (type == AircraftAttributeType::HARD);
    // The sign is part of the format, hence std::abs: 0.8 gives "-20%", but "+20%" for HARD.
    return engine::Format(isPlus ? "+{0:0}%" : "-{0:0}%", std::abs(value * 100 - 100));
}

} // namespace

std::vector<AircraftAttributes::AttributeDataContainer> AircraftAttributes::GetAttributes() const {
    std::vector<AttributeDataContainer> found;
    for (const Attribute& attribute : attributes)
        if (float value = this->*attribute.value; value != 1)
            found.push_back({attribute.type, Language::Get(attribute.name), ValueText(attribute.type, value), value * 100});
    return found;
}

// Has the same order and length as GetAttributes. Rounds to one decimal place, halves to the even
// digit: 112.25 becomes 112.2.
std::vector<float> AircraftAttributes::GetAttributeValues() const {
    std::vector<float> values;
    for (const AttributeDataContainer& attribute : GetAttributes())
        values.push_back(engine::RoundHalfEven(attribute.attributeValue * 10) / 10);
    return values;
}

// The texts are name and value of the first attribute, then of the second; a place that isn't
// filled stays empty. Also sets members that describe the choice, such as `attribute1Type`.
std::vector<std::string> AircraftAttributes::GetAttributeStrings(const PilotSkillData::Skill* ability) {
    std::vector<std::string> texts(4);
    auto show = [&](std::size_t place, const AttributeDataContainer& attribute) {
        texts[place * 2] = attribute.attributeName;
        texts[place * 2 + 1] = attribute.attributeValueString;
        (place == 0 ? attribute1Type : attribute2Type) = attribute.attributeType;
    };
    // Kept in a variable because `drawback` points into it.
    const std::vector<AttributeDataContainer> all = GetAttributes();
    // The second attribute shown is the first drawback or, if there is none, a second improvement.
    auto drawback = std::ranges::find_if(all, [](const auto& attribute) { return attribute.attributeValue < 100; });
    bool isSecondFree = drawback == all.end();
    if (!isSecondFree) {
        show(1, *drawback);
        secondNegativ = true;
    }
    // With HEALTH 1.2, SPEED 0.9 and DAMAGE 1.1, HEALTH comes first and SPEED second, and DAMAGE
    // is dropped. Without the change to SPEED, DAMAGE would be second.
    bool isFirstFree = true;
    for (const AttributeDataContainer& attribute : all) {
        if (attribute.attributeValue <= 100) continue;
        if (isFirstFree) {
            show(0, attribute);
            isFirstFree = false;
        } else if (isSecondFree) {
            show(1, attribute);
            secondNegativ = isSecondFree = false;
        }
    }
    // Only with an ability are there six texts instead of four, so check the size before reading
    // the last two.
    if (ability) {
        specialAircraftIcon = ability->menuIconBase;
        texts.push_back(Language::Get(ability->skillNameMenuBase));
        texts.push_back(Language::Get(ability->skillDescriptionMenuBase));
    }
    return texts;
}

} // namespace Vask
