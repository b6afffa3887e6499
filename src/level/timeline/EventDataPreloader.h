#pragma once

#include "core/Singleton.h"
#include "core/types/CoreTypes.h"
#include "database/pilots/CharacterData.h"
#include "database/pilots/PilotData.h"
#include "story/dialogue/DialogueBox.h"

#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace engine {
class Template;
}

namespace Vask {

class Aircraft;
class AircraftSkillData;
class CutsceneData;
class GlobalData;
class LevelData;
class ScrollingText;
struct EventData;
struct EventData_CallForSupport;
struct EventData_Cutscene;
struct EventData_Dialogue;
struct EventData_ScrollText;
enum class SkillLabel : std::int32_t;

/// Prepares what a level's events need before the level starts, such as cutscenes and lines of dialogue. During the level,
/// other classes look up records here.
class EventDataPreloader : public Singleton<EventDataPreloader> {
public:
    /// An inactive object that waits for its event.
    struct EventPoolObject {
        const std::type_info* objectType;       // CutsceneData, or Aircraft for EventData_CallForSupport
        std::string objectIdentity;             // the GUID of its record
        Ref<SceneObject> dataPrefab;
        Ref<Aircraft> dataObject;               // null for a cutscene
    };
    using PoolObject = std::shared_ptr<EventPoolObject>;

    Ref<GlobalData> globalData;
    std::vector<DialogueBox::DialogueTextPoolObject> dialogueObjects;       // one for each line that can be spoken in the level
    std::vector<Ref<ScrollingText>> scrollingTextObjects;                   // one for each scrolling text
    Ref<SceneObject> timeStopStartEffect, timeStopEndEffect;                // null if time never stops in this level

    /// Prepares the level's events. GameController calls this once for each level.
    void Initialize(Ref<LevelData> levelData);
    void CreateDialoguePoolObject(const EventData_Dialogue& dialogue);

    // ---- looking up. Pointers are null if nothing is found.
    PoolObject GetPreloadedEventObject(const std::type_info& objectType, std::string_view objectIdentity) const;
    void RemovePreloadedEventObject(const PoolObject& objectToRemove) { std::erase(eventPoolObjects, objectToRemove); }
    CutsceneData* GetCutscene(std::string_view cutsceneID) const;
    CharacterData* GetCharacterData(std::string_view characterDBItemID) const;
    CharacterData* GetCharacterData(CharacterIdentity characterIdentity) const;
    /// Returns the pilot's skill tree in the current campaign.
    const PilotClassData::PilotInfo* GetPilotInfo(WINGMAN_NAME wingmanName) const;
    /// Returns all skills that belong to an aircraft rather than to a pilot.
    std::vector<const PilotSkillData::Skill*> GetAllAircraftSkills() const;
    const PilotSkillData::Skill* GetAircraftSkill(SkillLabel skillLabel) const;
    /// Returns the name of the current language in that language, such as "Deutsch".
    static std::string GetLanguageString();

private:
    void Prepare(const EventData& event);
    void PrepareCutscene(const EventData_Cutscene& event);
    void PrepareScrollText(const EventData_ScrollText& event);
    void PrepareSupport(const EventData_CallForSupport& event);
    void PrepareTimeStop();
    void Keep(const std::type_info& objectType, std::string objectIdentity, SceneObject* prefab, Aircraft* aircraft);

    std::vector<PoolObject> eventPoolObjects;
    std::vector<Ref<CharacterData>> characterPoolObjects;
    mutable std::vector<Ref<AircraftSkillData>> aircraftSkills;             // filled by the first look-up, which may come before Initialize
    Ref<SceneObject> eventDataPoolParent;
};

} // namespace Vask
