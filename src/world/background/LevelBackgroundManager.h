#pragma once

#include "core/types/WorldTypes.h"
#include "core/update/InitializableBehaviour.h"
#include "engine/base/Bounds.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Vask {

class DestroyableBackgroundObject;
class FocusObjectGameplayRepresentation;
class GroundUnitSpawner;
class GroundWeapon;
class LevelBackgroundLayer;
class SpecialInterestObject;
class Volcano;
enum class TriggerType : std::int32_t;

/// Finds the objects on the running level's map for events and missions. Initialize gets the top object of the map's scene.
/// "Next" objects are those ahead of the view, then those from the beginning of the map.
class LevelBackgroundManager : public InitializableBehaviour<Ref<SceneObject>> {
public:
    using MapObjects = std::vector<SpecialInterestObject*>;
    using Representations = std::vector<FocusObjectGameplayRepresentation*>;

    Ref<SceneObject> gameplayRepresentationAnchor;              // parent of `mapFocusGameplayObjects`

    engine::Bounds levelBounds;                                 // in whole units
    Ref<SceneObject> PrefabTransform;
    Ref<LevelBackgroundLayer> mapBackgroundLayer;
    std::vector<Ref<SpecialInterestObject>> mapFocusObjects;    // by their y on the map, the lowest first
    /// For each of `mapFocusObjects`, in the same order, an object in the battle at the place where players see the map object.
    std::vector<Ref<FocusObjectGameplayRepresentation>> mapFocusGameplayObjects;
    std::vector<Ref<GroundUnitSpawner>> mapGroundUnits;         // null for spawners that are gone
    std::vector<Ref<Volcano>> volcanoObjects;
    std::vector<Ref<GroundWeapon>> groundWeapons;
    std::vector<Ref<DestroyableBackgroundObject>> levelDestroyableObjects;
    std::vector<Ref<SceneObject>> skyFocusObjects;              // templates of things in the sky that the level can show
    std::vector<Ref<SceneObject>> activeSkyObjects;             // those that show now, and drones from level events; newest last

    // ---- finding. Null or an empty list if there is none.
    SpecialInterestObject* GetSpecificMapObject(std::string_view objectName) const;
    MapObjects GetNextSpecificMapObject(std::string_view objectName, int objectCount) const;
    SpecialInterestObject* GetNextSpecificMapObject(std::string_view objectName) const;
    /// Returns objects with this number, but only those above the middle of the view, unless `ignoreCamPosition`. If `maxObjects`
    /// is above 0, considers only so many of them, the first in the map's list.
    MapObjects GetNextSpecificMapObjects(int objectID, int maxObjects, bool ignoreCamPosition) const;
    MapObjects GetSpecificSpecialInterestObject(SpecialInterestType type, std::optional<bool> isMissionObject = {},
                                                std::optional<TriggerType> triggerType = {}) const;
    MapObjects GetAllMissionObjects() const;
    FocusObjectGameplayRepresentation* GetCamFocusGameplayObject(std::string_view objectName) const;
    Representations GetNextCamFocusObject(std::string_view objectName, int objectCount) const;
    FocusObjectGameplayRepresentation* GetNextCamFocusObject(std::string_view objectName) const;
    SceneObject* GetLastSkyObject() const { return activeSkyObjects.empty() ? nullptr : activeSkyObjects.back().Get(); }

    void ShowBackgroundLights(bool show);

protected:
    Routine InitializeInternalAsync(Ref<SceneObject> levelPrefab) override;

private:
    void CheckFocusObjects();
    void LoadSkyObjects();
    FocusObjectGameplayRepresentation* Represent(SpecialInterestObject& mapObject) const;
};

} // namespace Vask
