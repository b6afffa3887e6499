/*
 * Walks through the level's timeline once and builds in advance what its events will need, so that
 * they find it ready when their turn comes. Initialize hands each record to Prepare, which picks
 * the method for its kind. Stages and support aircraft go through Keep into one pool, searched by
 * type and identity; dialogue lines, scrolling texts and time stop effects have their own fields.
 * The remaining methods look up database records, partly from lists that Initialize has filled.
 */
#include "level/timeline/EventDataPreloader.h"

#include "content/ResourceUtil.h"
#include "core/types/SkillLabel.h"
#include "database/Database.h"
#include "database/DatabaseLoadingHelper.h"
#include "database/GlobalData.h"
#include "database/events/EventData_Missions.h"
#include "database/events/EventData_Story.h"
#include "database/events/EventData_World.h"
#include "database/levels/LevelData.h"
#include "engine/base/Log.h"
#include "engine/content/Template.h"
#include "engine/object/Fields.h"
#include "engine/text/Utf.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicEffects.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "hud/HUDManager.h"
#include "motion/MotionHandler.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/OptionsValueContainer.h"
#include "story/cutscenes/CutsceneHandler.h"
#include "story/dialogue/ScrollingText.h"
#include "story/text/Language.h"
#include "units/aircraft/Aircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/AircraftPool.h"
#include "weapons/pool/ProjectilePool.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/ScreenFxCanvas.h"

#include <algorithm>

namespace Vask {

FIELDS(EventDataPreloader, UpdateBaseMono)

template<class Record>
static std::vector<Ref<Record>> FindAll() {
    // The database gives plain pointers. They are copied into references, and null entries are
    // dropped.
    const std::vector<Record*> found = Database::FindItems<Record>();
    std::vector<Ref<Record>> all(found.begin(), found.end());
    std::erase(all, nullptr);
    return all;
}

void EventDataPreloader::Initialize(Ref<LevelData> levelData) {
    // Made only if it does not exist yet, so a further call goes on using the same parent.
    if (!eventDataPoolParent) eventDataPoolParent = SceneObject::Make("EventDataPool", object);
    characterPoolObjects = FindAll<CharacterData>();
    const auto all = FindAll<GlobalData>();
    globalData = all.empty() ? nullptr : all.front();

    for (const LevelBlockData& block : levelData->blocks)
        for (const LevelBlockElement& element : block.elements)
            if (element.event && element.event->eventData) Prepare(*element.event->eventData);
    // Pooled objects are switched off together, after all records are prepared. Dialogue lines and
    // scrolling texts are not in this pool, so their methods switch them off themselves.
    for (const PoolObject& prepared : eventPoolObjects) prepared->dataPrefab->SetActive(false);
}

// The first matching type wins, so a record is prepared in one way at most. Records of other kinds
// need nothing and pass through. A new kind of event that needs preparation gets its branch here.
void EventDataPreloader::Prepare(const EventData& event) {
    if (auto* cutscene = dynamic_cast<const EventData_Cutscene*>(&event)) PrepareCutscene(*cutscene);
    else if (auto* scrollText = dynamic_cast<const EventData_ScrollText*>(&event)) PrepareScrollText(*scrollText);
    else if (auto* dialogue = dynamic_cast<const EventData_Dialogue*>(&event)) CreateDialoguePoolObject(*dialogue);
    else if (auto* support = dynamic_cast<const EventData_CallForSupport*>(&event)) PrepareSupport(*support);
    else if (dynamic_cast<const EventData_TimeStop*>(&event)) PrepareTimeStop();
}

void EventDataPreloader::Keep(const std::type_info& objectType, std::string objectIdentity, SceneObject* prefab, Aircraft* aircraft) {
    // Keeping the bare address of the type is sound, because a `type_info` object lives until the
    // program ends.
    eventPoolObjects.push_back(std::make_shared<EventPoolObject>(EventPoolObject{&objectType, std::move(objectIdentity), prefab, aircraft}));
}

// ---- what events need

void EventDataPreloader::PrepareCutscene(const EventData_Cutscene& event) {
    const CutsceneData* cutscene = GetCutscene(event.cutsceneObjectIdentity);
    // A missing cutscene or prefab is logged and skipped, so the rest of the level is still
    // prepared.
    if (!cutscene || !cutscene->cutscenePrefab) {
        engine::LogError("The level goes on without its cutscene ", event.cutsceneObjectIdentity);
        return;
    }
    SceneObject* stage = engine::Instantiate(cutscene->cutscenePrefab->Root(), eventDataPoolParent.Get());
    if (auto* handler = stage->GetInChildren<CutsceneHandler>(engine::WithInactive)) {
        // Actors that turn into enemies need real aircraft later, so these are generated now,
        // along with the stage.
        for (const CutsceneActor& actor : handler->cutsceneActors)
            if (actor.BecomesEnemy()) AircraftPool::Instance()->GenerateEventAircraft(*actor.enemyData);
        handler->Preload(event);
    }
    // Stored under the ID of the record that was found; GetPreloadedEventObject must be called
    // with that ID. Two events with the same cutscene get a stage each.
    Keep(typeid(CutsceneData), cutscene->DBItemID, stage, nullptr);
}

void EventDataPreloader::PrepareScrollText(const EventData_ScrollText& event) {
    const SceneObject* pattern = ResourceUtil::LoadResourcePrefab("Prefabs/UI/ScrollingTextObject", DLC::BASE_GAME);
    Ref hud = GameController::Instance()->hudManager;
    // Without the prefab or an active HUD there is no place for the text, and nothing is added to
    // `scrollingTextObjects`.
    if (!pattern || !hud || !hud->activeHUDRect) return;
    Ref text = engine::Instantiate(pattern, hud->activeHUDRect->object)->GetInChildren<ScrollingText>(engine::WithInactive);
    // The object's name carries the text ID, which tells the otherwise equal copies apart.
    text->object->name = event.selectedScrollTextID;
    text->myCanvasScaler = hud->activeHUDRect->Canvas();
    text->object->SetActive(false);
    scrollingTextObjects.push_back(text);
}

void EventDataPreloader::CreateDialoguePoolObject(const EventData_Dialogue& dialogue) {
    Ref hud = GameController::Instance()->hudManager;
    if (!hud || !hud->dialogueTextTemplate || !hud->dialogueBox) return;
    SceneObject* line = engine::Instantiate(hud->dialogueTextTemplate->Root(), hud->dialogueBox->object);
    // The size is read before the new entry is added, so the numbers start at 1.
    line->name = engine::ToText("Dialogue Text Pool Object ", dialogueObjects.size() + 1);
    Ref text = line->GetInChildren<engine::Text>(engine::WithInactive);
    dialogueObjects.push_back({.dialogueRect = &engine::RectTransform::Of(*line),
                               .dialogueTextField = text,
                               .makroID = dialogue.textMakroString,
                               .textParameter = dialogue.textParameter,
                               .outlineComponent = text->object->Get<engine::Outline>(),
                               .canvasGroup = line->Get<engine::CanvasGroup>()});
    // Works on the entry in the list, which must therefore be added first, and before the line is
    // switched off.
    dialogueObjects.back().Write();
    line->SetActive(false);
}

void EventDataPreloader::PrepareSupport(const EventData_CallForSupport& event) {
    Ref pool = AircraftPool::Instance();
    // One aircraft serves all calls for the same ID. The first record sets its faction and
    // altitude; later ones add nothing.
    if (GetPreloadedEventObject(typeid(Aircraft), event.spawningAircraftID)) return;
    const std::vector<Aircraft*> made = pool->GenerateAircraftForPrivateUse(event.spawningAircraftID, 1, eventDataPoolParent.Get());
    if (made.empty()) {
        engine::LogError("Nobody comes to support: there is no aircraft ", event.spawningAircraftID);
        return;
    }
    Aircraft* aircraft = made.front();
    // Dereferenced without a check, so this has to stay below the test for an empty result, where
    // an ID that yields no aircraft has already left the method.
    const AircraftData& data = *pool->TranslateAircraftID(event.spawningAircraftID);
    aircraft->alwaysAllowShooting = true;
    aircraft->Initialize({.faction = event.spawningAircraftFaction, .aircraftData = data, .altitude = event.spawningAltitude, .dropScore = 1});
    // The helper takes part in the fight without being a target: it may shoot, but its colliders
    // are off and its health is protected.
    aircraft->healthHandler->godMode = true;
    aircraft->colliderHandler->DisableAllCollidersPermanently();
    // Only the projectiles depend on this pool. Without it, the aircraft is still kept.
    if (Ref projectiles = ProjectilePool::Instance()) projectiles->GenerateProjectilesForSpecificAircraft(data, 1);
    Keep(typeid(Aircraft), event.spawningAircraftID, aircraft->object, aircraft);
}

void EventDataPreloader::PrepareTimeStop() {
    Ref effects = ScreenEffects::Instance();
    if (!effects || !effects->backgroundFx) return;
    const auto prepare = [&](Ref<SceneObject>& effect, const char* path) {
        // An effect that exists is kept, so several time stops in one level share one pair.
        if (!effect) effect = effects->backgroundFx->SetFxObject(ResourceUtil::LoadResourcePrefab(path, DLC::BASE_GAME));
    };
    prepare(timeStopStartEffect, "Prefabs/FX/FX_Screens/FX_Screens_Timestop_Start");
    prepare(timeStopEndEffect, "Prefabs/FX/FX_Screens/FX_Screens_Timestop_End");
}

// ---- looking up

EventDataPreloader::PoolObject EventDataPreloader::GetPreloadedEventObject(const std::type_info& objectType, std::string_view objectIdentity) const {
    // Types are compared by value, not by address, because the same type may have more than one
    // `type_info` object. The first match is returned; once it is removed from the pool, the next
    // call finds the next one with the same identity.
    const auto found = std::ranges::find_if(eventPoolObjects, [&](const PoolObject& prepared) {
        return *prepared->objectType == objectType && prepared->objectIdentity == objectIdentity;
    });
    return found == eventPoolObjects.end() ? nullptr : *found;
}

CutsceneData* EventDataPreloader::GetCutscene(std::string_view cutsceneID) const { return Database::FindItem<CutsceneData>(cutsceneID); }

// Returns the first record that fits and passes over empty references, so `fits` can rely on a
// real record.
template<class Record, class Condition>
static Record* FindFirst(const std::vector<Ref<Record>>& records, Condition fits) {
    const auto found = std::ranges::find_if(records, [&](const Ref<Record>& record) { return record && fits(*record); });
    return found == records.end() ? nullptr : found->Get();
}

CharacterData* EventDataPreloader::GetCharacterData(std::string_view characterDBItemID) const {
    // The list is filled by Initialize; before that, both look-ups of characters return null.
    return FindFirst(characterPoolObjects, [&](const CharacterData& character) { return character.DBItemID == characterDBItemID; });
}

CharacterData* EventDataPreloader::GetCharacterData(CharacterIdentity characterIdentity) const {
    return FindFirst(characterPoolObjects, [&](const CharacterData& character) { return character.characterIdentity == characterIdentity; });
}

const PilotClassData::PilotInfo* EventDataPreloader::GetPilotInfo(WINGMAN_NAME wingmanName) const {
    const CampaignFaction campaign = CurrentCampaign();
    const PilotClassData* pilots = DatabaseLoadingHelper::Instance()->GetPilotClassData(campaign);
    // The skill trees depend on the current campaign, so the same pilot can give another result,
    // or null, in another one.
    if (!pilots) return nullptr;
    const auto found = std::ranges::find(pilots->pilotClasses, wingmanName, &PilotClassData::PilotInfo::pilotWingman);
    // Points into the database record itself, not to a copy, so it must not outlive that record's
    // list.
    return found == pilots->pilotClasses.end() ? nullptr : &*found;
}

std::vector<const PilotSkillData::Skill*> EventDataPreloader::GetAllAircraftSkills() const {
    // Filled on first use, so it does not depend on Initialize. If the database has no such
    // records, the list stays empty and each call searches again.
    if (aircraftSkills.empty()) aircraftSkills = FindAll<AircraftSkillData>();
    std::vector<const PilotSkillData::Skill*> all;
    for (const Ref<AircraftSkillData>& record : aircraftSkills)
        if (record)
            for (const PilotSkillData::Skill& skill : record->skills) all.push_back(&skill);
    return all;
}

const PilotSkillData::Skill* EventDataPreloader::GetAircraftSkill(SkillLabel skillLabel) const {
    // Builds the list of all skills anew for each call, so keep the result rather than asking
    // again in a loop.
    const auto all = GetAllAircraftSkills();
    const auto found = std::ranges::find(all, skillLabel, &PilotSkillData::Skill::skillLabel);
    return found == all.end() ? nullptr : *found;
}

std::string EventDataPreloader::GetLanguageString() {
    const std::string& language = engine::NameOf(CurrentOptions()->internalLanguae);
    // The option's name completes the text key: a language named X is looked up as T_LANGUAGE_X.
    // An empty name is returned as it is, without a look-up.
    return language.empty() ? language : Language::Get("T_LANGUAGE_" + language);
}

} // namespace Vask
