#include "units/AircraftPool.h"

#include "content/ResourceUtil.h"
#include "core/GameController.h"
#include "core/UpdateManager.h"
#include "database/Database.h"
#include "database/EventData_Units.h"
#include "database/LevelData.h"
#include "motion/FormationPreloader.h"
#include "motion/MotionHandler.h"
#include "motion/ReturnToFormationMotion.h"
#include "motion/SubFormation.h"
#include "save/SaveProfile.h"
#include "save/UserProfile.h"
#include "skills/DebuffHandler.h"
#include "units/Aircraft.h"
#include "units/ColliderHandler.h"
#include "units/HealthHandler.h"
#include "weapons/ShootingHandler.h"
#include "world/ALTITUDE.h"
#include "world/ShaderManager.h"

namespace Vask {

FIELDS(AircraftPool, UpdateBaseMono)
