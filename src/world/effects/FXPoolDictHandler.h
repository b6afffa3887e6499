#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/FXPoolDict.h"

#include <vector>

namespace Vask {

/// An effect, and how many copies of it the pool holds.
struct FXPoolEntry {
    FXPoolDict m_Hash{};
    Ref<SceneObject> m_GameObject;
    int m_PoolAmount = 1;
    int m_AmountPerPlayer = 0;          // further copies for each player after the first
};

/// The effects that the base game or a DLC brings to the pool.
class FXPoolDictHandler : public Component {
public:
    std::vector<FXPoolEntry> m_FX_PoolEntrys;
};

} // namespace Vask
