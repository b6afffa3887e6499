#pragma once

#include "core/types/ComponentTypes.h"
#include "database/DatabaseOrganizer.h"
#include "engine/object/Event.h"

namespace engine {
class Image;
class Text;
struct PointerEvent;
}

namespace Vask {

class LevelScreenManager;
class MenuBurst;
struct LevelSaveData;

/// The button of a level on the campaign's map. The first click selects the level, the second starts it.
class MenuLevelButton : public Component {
public:
    using LevelSummary = DatabaseOrganizer::AbstractLevelData;

    Ref<engine::Text> m_LevelLabel;
    Ref<engine::Image> m_LevelPreview;
    Ref<engine::Image> m_Medal;
    Ref<MenuBurst> m_LevelUnlockFX, m_NewLevelFX, m_NewMedalFX;

    engine::Event<int> OnLevelButtonClicked;        // with the level's number

    /// A level that has just been unlocked still looks locked, and one with a new medal still shows the old medal, until
    /// UnlockAnimation and MedalAnimation change that.
    void Initialize(const LevelSummary& level, LevelSaveData& saved, LevelScreenManager* screen, bool lableVisible);
    const LevelSummary& Level() const { return m_AbstractLevel; }
    const LevelSaveData* SaveData() const { return m_LevelSaveData; }
    /// Returns false if the level is locked.
    bool StartLevel();

    Routine UnlockAnimation();
    Routine MedalAnimation();
    Routine FadeOutMedal(float duration);
    void ResetLableVisibility();

    void OnCreate() override;

private:
    void OnClick(const engine::PointerEvent&);
    void ShowPicture(bool isOpen);
    void ShowMedal(GameDifficulty difficulty);
    Routine StartMedalFX(float startDelay);

    Ref<LevelScreenManager> m_ScreenManager;
    LevelSummary m_AbstractLevel;
    LevelSaveData* m_LevelSaveData = nullptr;
    RoutineHandle m_InputAnimation;
};

} // namespace Vask
