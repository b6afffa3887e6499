#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Guid.h"

namespace engine {
class Template;
}

namespace Vask {

class CharacterData;

/// An air object that shows nothing but a character's name, for a moment, at its place on the screen.
class CharacterTitle : public Component {
public:
    engine::Guid<CharacterData> person;
    Ref<engine::Template> popup;

    void OnFirstTick() override;
};

} // namespace Vask
