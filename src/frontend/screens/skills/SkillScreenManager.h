#pragma once

#include "core/types/InputTypes.h"
#include "database/pilots/PilotData.h"
#include "frontend/widgets/CanvasManager.h"
#include "input/HeldInput.h"

namespace engine {
class Image;
class Text;
struct PointerEvent;
}

namespace Vask {

class ChapterLabelChanger;
class CharacterFiles;
class ClickButton;
class MenuBurst;
class MenuClickButton;
class MenuSkillButton;
class MenuSkillInfoPanel;
class PilotTabs;
class ResetSkillConfirmElement;
struct NavigationButtonContainer;
enum class SkillLabel : std::int32_t;

/// Shows the pilots' skill trees, one at a time, in the main menu and over a level. Saves each skill as soon as it is learned.
class SkillScreenManager : public CanvasManager {
public:
    // ---- the scene
    Ref<PilotTabs> m_Tabs;
    Ref<SceneObject> m_SkillContent, m_LineHolder, m_SkillSelector;
    Ref<engine::Template> m_SkillButton, m_Line;
    Vec2 m_FirstPosition{0};                        // of the node in the upper left corner
    Vec2 m_SkillPadding{0};                         // added to the distance of 100 by 115 units between nodes
    Ref<MenuSkillInfoPanel> m_InfoPanel;
    Ref<ResetSkillConfirmElement> m_ResetWarning;
    Ref<MenuClickButton> m_ResetSkillsButton, m_UpgradeSkillButton;
    Ref<CharacterFiles> m_Files;
    Ref<ClickButton> m_FileButton;                  // calls OpenFile
    Ref<engine::Text> m_UpgradeCoinText;
    Ref<MenuBurst> m_UpgradeFX, m_CoinFX;
    Color m_LockedColor, m_UnlockedColor, m_UpgradedColor;
    Ref<engine::Sprite> m_ActiveSkillFrame, m_ActiveSkillLockFrame, m_SkillFrame, m_SkillLockFrame;
    std::vector<Ref<engine::Sprite>> m_Ranks;       // badges, from rank 1
    float m_FxDelay = 0.1f;                         // seconds from learning until the coins sparkle
    // Seconds from the sparkle until the new number of coins is shown and, after a reset, the text about the selected skill is
    // updated. Must be longer than MenuSkillButton::ResetAnimation, which ends with the skill's new state.
    float m_CoinFxDelay = 0.5f;
    float m_SkillDeniedAnimDuration = 0.1f;
    float m_SkillDeniedAnimationScale = 1.4f;

    WINGMAN_NAME m_CurSelectedWingman = WINGMAN_NAME::DORRAN_QUILL;

    // ---- opening and closing
    void Initialize(bool forceReinitialize, const MenuTagReference* tagReference) override;
    void InitializeMinimal() { Initialize(false, nullptr); }
    /// Shows the coins of a campaign that the player has just chosen.
    void InitializeSkillArea() { UpdateSkillCoins(); }
    void TransitionIn(bool withMenuTags) override;
    void TransitionOut(const Elements& ignoreElements) override;
    void TransitionOutMinimal() { CanvasManager::TransitionOut({}); }
    void CheckForExclamationMark() override { UpdateSkillCoins(); }
    void Tick() override;
    /// Whether the screen is open, with no transition, question or effect under way.
    bool TakesInput() const;

    // ---- pilots and nodes
    void PreviousCharacter();
    void NextCharacter();
    void SetSpecificCharacter(int index);
    /// Opens a pop-up that tells about the selected pilot.
    void OpenFile();
    int CurSelected() const { return m_InternalCurSelected; }
    /// Null in a tree without nodes.
    MenuSkillButton* CurSelectedButton() const { return m_CurSelectedButton.Get(); }
    void SetSelectorPosition(MenuSkillButton* button);
    /// Null if the shown tree has no such node.
    MenuSkillButton* GetMenuSkillButton(SkillLabel label, int rank) const;
    MenuSkillButton* GetMenuSkillButtonAtPos(int column, int row) const;

    // ---- learning skills, and resetting them all
    void ClickSelectedSkill();
    bool RequestSkillUpgrade(const PilotClassData::SkillInfo& skillInfo);
    void PlayUpgradeFX(const MenuSkillButton& button);
    /// Asks whether to reset all skills. Returns false if none is learned.
    bool TryResetSkills();
    void ResetSkills();
    /// Shows the number of coins, and exclamation marks on the screen's tag and on pilots who can afford a skill.
    void UpdateSkillCoins();

    // ---- what the current campaign's records say about a skill. Null or empty if they do not have the skill.
    const PilotSkillData::Skill* GetSkillByLabel(SkillLabel label) const;
    engine::Sprite* GetSkillSpriteByID(SkillLabel label) const;
    std::string GetSkillNameMakro(SkillLabel label, int rank) const;
    std::string GetSkillDescMakro(SkillLabel label, int rank) const;
    std::vector<std::string> GetSkillAttributeLabels(SkillLabel label, int rank) const;

private:
    struct Line {
        Ref<engine::Image> image;
        Ref<MenuSkillButton> from, to;              // `from` must be learned before `to`
    };

    const PilotSkillData::SkillRank* RankOf(SkillLabel label, int rank) const;
    void ShowPilot(int index);
    /// Whether the node is unlocked and there are enough coins.
    static bool CanLearn(const MenuSkillButton& button);
    void GenerateSKillTree(WINGMAN_NAME pilot);
    Vec2 Step() const { return m_SkillPadding + Vec2(100, 115); }
    /// Returns the first node that is found in the column from this row on, going up (-1) or down (1) and wrapping around at the
    /// end. Null if the column is empty.
    MenuSkillButton* NextInColumn(int column, int row, int down) const;
    void DrawLines();
    void DrawLine(Vec2 start, Vec2 end, const Ref<MenuSkillButton>& needed, const Ref<MenuSkillButton>& button);
    void ShowSelection();
    void ShowPrompts();
    void OnLastInputChanged(InputType newInput);
    void ShowClickButtons(bool show);
    void ShowWords(bool show);
    void Move(int right, int down);
    void MoveTo(MenuSkillButton* button);
    void OnTreeClick(const engine::PointerEvent& event);
    Routine CountCoins(float delay);

    int m_InternalCurSelected = 0;
    std::vector<Ref<MenuSkillButton>> m_SkillButtonPool, m_CurButtons;
    std::vector<Ref<engine::Image>> linePool;
    std::vector<Line> lines;
    int columns = 0, rows = 0;
    Ref<MenuSkillButton> m_CurSelectedButton;
    const NavigationButtonContainer* m_NavButtonContainer = nullptr;
    HeldInput held;
    RoutineHandle effect;
    bool SomethingChanged = false;
};

} // namespace Vask
