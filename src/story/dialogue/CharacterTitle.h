#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Guid.h"

namespace engine {
class Template;
}

namespace Vask {

class CharacterData;

/// Tells once who has come: an air object that is nothing but a name, which shows for a moment at its place in the view.
class CharacterTitle : public Component {
public:
    engine::Guid<CharacterData> person;
    Ref<engine::Template> popup;

    void OnFirstTick() override;
};

} // namespace Vask
