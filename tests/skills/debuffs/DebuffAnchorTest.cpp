#include "skills/debuffs/DebuffHandler.h"
#include "support/SceneTest.h"
#include "units/health/WeakSpot.h"

using namespace Vask;

TEST_F(SceneTest, TheAnchorOfEffectsIsAsLargeAsItsUnit) {
    auto* unit = Make<WeakSpot>();
    unit->object->SetPosition({3, 1, 0});
    unit->object->SetLocalScale(2);
    unit->Initialize();
    unit->debuffHandler->Initialize({}, unit, nullptr, true, false);
    const SceneObject& anchor = *unit->debuffHandler->m_DebuffOffsetAnchor;
    EXPECT_EQ(anchor.Scale(), Vec3(2));
    EXPECT_EQ(anchor.Position(), unit->object->Position());
}
