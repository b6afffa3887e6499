#pragma once

#include "core/types/ComponentTypes.h"

namespace engine {
class Sprite;
}

namespace Vask {

/// Tells players that they have got one more of something: a plus sign and that thing's icon rise over the leader, stay, and
/// fade. The template is Prefabs/UI/PlusSign. Nothing in the game shows it.
class PlusSignController : public Component {
public:
    static constexpr float FADE_IN = 2, STAY_VISIBLE = 2, FADE_OUT = 2;         // seconds
    static constexpr Vec2 TRAVEL_VECTOR{0, 40};             // canvas units

    Ref<SceneObject> sign;              // what rises; the object itself stays with the leader

    void Initialize(Ref<engine::Sprite> typeIcon);

private:
    Routine Play();
};

} // namespace Vask
