#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/SceneObject.h"

namespace Vask {

/// The island that no map shows until the squad has found it. So far it is there or not.
class MenuSecretIsland : public Component {
public:
    void ShowMap(bool show, bool /*instant*/) { object->SetActive(show); }
};

} // namespace Vask
