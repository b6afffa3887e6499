#include "world/effects/FXPoolDictHandler.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(FXPoolEntry, void, m_Hash, m_GameObject, m_PoolAmount)
FIELDS(FXPoolDictHandler, Component, m_FX_PoolEntrys)

} // namespace Vask
