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

/// What the events of a level need, made before it starts, and the records that everybody asks for during a level.
class EventDataPreloader : public Singleton<EventDataPreloader> {
public:
    /// Waits, switched off, for its event.
    struct EventPoolObject {
        const std::type_info* objectType;       // CutsceneData, or Aircraft for one that comes to support
        std::string objectIdentity;             // the GUID of its record
        Ref<SceneObject> dataPrefab;
        Ref<Aircraft> dataObject;               // none for a cutscene
    };
    using PoolObject = std::shared_ptr<EventPoolObject>;

    Ref<GlobalData> globalData;
    std::vector<DialogueBox::DialogueTextPoolObject> dialogueObjects;       // one an event, in the order of the level
    std::vector<Ref<ScrollingText>> scrollingTextObjects;                   // likewise
    Ref<SceneObject> timeStopStartEffect, timeStopEndEffect;                // none in a level where time does not stop

    /// Once a level.
    void Initialize(Ref<LevelData> levelData);
    void CreateDialoguePoolObject(const EventData_Dialogue& dialogue);

    // ---- looking up. What there is not gives null.
    PoolObject GetPreloadedEventObject(const std::type_info& objectType, std::string_view objectIdentity) const;
    void RemovePreloadedEventObject(const PoolObject& objectToRemove) { std::erase(eventPoolObjects, objectToRemove); }
    CutsceneData* GetCutscene(std::string_view cutsceneID) const;
    CharacterData* GetCharacterData(std::string_view characterDBItemID) const;
    CharacterData* GetCharacterData(CharacterIdentity characterIdentity) const;
    /// In the campaign that is played.
    const PilotClassData::PilotInfo* GetPilotInfo(WINGMAN_NAME wingmanName) const;
    /// Those that come with aircraft.
    std::vector<const PilotSkillData::Skill*> GetAllAircraftSkills() const;
    const PilotSkillData::Skill* GetAircraftSkill(SkillLabel skillLabel) const;
    /// What the language of the texts is called in itself.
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
    mutable std::vector<Ref<AircraftSkillData>> aircraftSkills;             // from the first look-up on, which may come before Initialize
    Ref<SceneObject> eventDataPoolParent;
};

} // namespace Vask
