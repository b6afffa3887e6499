#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Guid.h"

namespace engine {
class Template;
}

namespace Vask {

class CharacterData;

/// Shows a character's name for a moment, at the place on the screen where this component's object is.
class CharacterTitle : public Component {
public:
    engine::Guid<CharacterData> person;
    Ref<engine::Template> popup;

    void OnFirstTick() override;
};

} // namespace Vask
