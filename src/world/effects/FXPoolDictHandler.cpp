/*
 * Names the fields of both types, in declaration order, for the FIELDS macro.
 */
#include "world/effects/FXPoolDictHandler.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(FXPoolEntry, void, m_Hash, m_GameObject, m_PoolAmount, m_AmountPerPlayer)
FIELDS(FXPoolDictHandler, Component, m_FX_PoolEntrys)

} // namespace Vask
