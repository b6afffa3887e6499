#pragma once

#include "core/types/CoreTypes.h"
#include "frontend/widgets/CanvasManager.h"
#include "frontend/widgets/MenuMotions.h"
#include "input/HeldInput.h"

#include <map>

namespace engine {
class Sprite;
class Template;
}

namespace Vask {

class AircraftAttributeTemplate;
class ConfirmPopup;
class MenuAircraftAttributeHelper;
class MenuAircraftButton;
class MenuAircraftSelector;
class MenuFormationInfo;
class PilotTabs;
class UnlockAircraftInfo;
struct AircraftSaveData;

/// The hangar, where the pilots get their aircraft; a choice is saved at once. The four places of the formation belong to
/// the four players, and the computer's pilots fill those of players who are not there.
class AircraftScreenManager : public CanvasManager {
public:
    static constexpr float AIRCRAFT_GRID_OFFSET = 4;        // units between two previews of aircraft

    // ---- the grid
    Ref<SceneObject> m_ButtonLayoutGroup;                   // the grid is centred on it
    Ref<engine::Template> m_AircraftButtonPrefab;
    Vec2 m_CellSize{150, 160};
    int m_AircraftRows = 2, m_AircraftColumns = 5;
    int m_TeaserAdditionalAircraftRows = 0, m_TeaserAdditionalAircraftColumns = 4;      // added if the aircraft pack is installed
    std::vector<Ref<engine::Sprite>> m_ButtonFrameQuality;  // by quality, from 0
    Ref<engine::Sprite> m_VacantPlace;                      // for an empty cell
    float m_InputAnimationTime = 0.1f;                      // seconds
    float m_InputAnimationScale = 1.4f;

    // ---- one for each player
    std::vector<Ref<MenuAircraftSelector>> m_AircraftSelectors;
    std::vector<Ref<AircraftAttributeTemplate>> m_AttributeTemplates;
    std::vector<Ref<MenuFormationInfo>> m_FormationInfos;

    Ref<PilotTabs> m_Tabs;                                  // each tab is put on its pilot's card
    Ref<SceneObject> m_AircraftSpawnAnchor;                 // parent of the previews; must be where the cameras' parent is
    Ref<MenuAircraftAttributeHelper> m_AttributeHelper;
    Ref<UnlockAircraftInfo> m_UnlockPopup;
    Ref<ConfirmPopup> m_InfoHint;                           // explains the hangar, once per profile

    void Initialize(bool forceReinitialize, const MenuTagReference* tagReference) override;
    void TransitionIn(bool withMenuTags) override;
    void TransitionOut(const Elements& ignoreElements) override;
    void OnTransitionInFinish() override;
    void CheckForExclamationMark() override;
    void Tick() override;
    bool TakesInput() const;

    /// Puts the side's pilots into the formation behind the menus.
    void InstantiateStartAircraft(CampaignFaction faction);
    /// Shows the pilot's aircraft in this player's place in the formation, and on the card of that place.
    void SetAttributes(int playerNumber, WINGMAN_NAME pilot, bool npc);

    // ---- whose aircraft the first player chooses. The pilots of other players are passed over.
    void SetSpecificCharacter(int number) { SelectFrom(number, 1); }
    void PreviousCharacter();
    void NextCharacter();
    MenuAircraftSelector& ActiveSelector() const { return *m_CurActiveSelector.Get(); }

    /// Returns the button that is `right` and `down` cells away, wrapping around at all edges.
    MenuAircraftButton& ButtonBeside(const MenuAircraftButton& button, int right, int down) const;
    /// Returns the first button if none has this aircraft.
    MenuAircraftButton& GetAircraftButtonByAircraftID(std::string_view id) const;
    engine::Sprite* GetQualityFrame(int qualityClass) const;
    /// Null for an aircraft that this side does not fly.
    static AircraftSaveData* RecordOf(std::string_view aircraftId);
    static bool IsInstalled(std::string_view aircraftId);

private:
    void MakeGrid();
    void ReInitializeAllButton();
    void SeatPilots();
    MenuAircraftSelector& SelectorOf(int tab) const;
    void SelectFrom(int tab, int step);
    void Activate(int tab);
    void ShowInFormation(int place, WINGMAN_NAME pilot);
    Vec3 PlaceOfPreview(const std::string& aircraftId);
    void DeregisterInfoHint();

    std::vector<Ref<MenuAircraftButton>> m_AircraftButtonGrid;      // row by row
    bool m_TeaserAircraftPack = false;
    int m_CurSelected = 0;
    Ref<MenuAircraftSelector> m_CurActiveSelector;
    std::map<std::string, Vec3> m_PrefabPosition;                   // places of the previews, by aircraft ID
    HeldInput shoulders;
    Pulse pulse;
};

} // namespace Vask
