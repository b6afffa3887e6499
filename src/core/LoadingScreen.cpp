/*
 * Starting a load raises both flags, loading and shown, together.
 */
#include "core/LoadingScreen.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(LoadingScreen, UpdateBaseMono)

void LoadingScreen::Initialize(std::string, bool) { m_IsLoading = m_IsShown = true; }

} // namespace Vask
