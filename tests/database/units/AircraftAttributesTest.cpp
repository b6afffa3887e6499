/*
 * Turns modifiers of an aircraft into menu texts and numbers and compares the complete lists. A
 * test sets some factors on a fresh object, where 1 means no change, and reading the texts also
 * fills in the types and the sign flag that are checked afterwards.
 */
#include "database/units/AircraftData.h"
#include "support/SceneTest.h"

#include <gmock/gmock.h>

using namespace Vask;
using testing::ElementsAre;

namespace {

class AircraftAttributesTest : public SceneTest {};       // no translations are loaded, so texts are their keys

TEST_F(AircraftAttributesTest, MenusShowTwo) {
    AircraftAttributes plain;
    EXPECT_THAT(plain.GetAttributeStrings(nullptr), ElementsAre("", "", "", ""));
    EXPECT_THAT(plain.GetAttributeValues(), ElementsAre());

    AircraftAttributes sturdy;
    sturdy.hardMod = 0.8f;
    sturdy.shootingAngle = 1.5f;
    sturdy.speedMod = 1.125f;
    // The speed 1.125 is 12.5 percent more and is rounded to "+13%". The angle is changed too, but
    // the two text pairs are already taken.
    EXPECT_THAT(sturdy.GetAttributeStrings(nullptr),
                ElementsAre("T_AIRCRAFT_ATTRIBUTE_SPEED", "+13%", "T_AIRCRAFT_ATTRIBUTE_HARDNESS", "+20%"));
    EXPECT_EQ(sturdy.attribute1Type, AircraftAttributeType::SPEED);
    EXPECT_EQ(sturdy.attribute2Type, AircraftAttributeType::HARD);
    // True although the text says "+20%", because the factor 0.8 is below 1.
    EXPECT_TRUE(sturdy.secondNegativ);
    EXPECT_THAT(sturdy.GetAttributeValues(), ElementsAre(112.5f, 80, 150));

    AircraftAttributes strong;
    strong.healthMod = strong.damageMod = 2;
    strong.shootingAngle = 1.25f;
    PilotSkillData::Skill ability;
    ability.skillNameMenuBase = "T_LUCK";
    ability.skillDescriptionMenuBase = "T_LUCK_TEXT";
    EXPECT_THAT(strong.GetAttributeStrings(&ability), ElementsAre("T_AIRCRAFT_ATTRIBUTE_HEALTH", "+100%",
                                                                  "T_AIRCRAFT_ATTRIBUTE_DAMAGE", "+100%", "T_LUCK", "T_LUCK_TEXT"));
    EXPECT_FALSE(strong.secondNegativ);
    EXPECT_EQ(strong.GetAttributes().back().attributeValueString, "4°");
}

} // namespace
