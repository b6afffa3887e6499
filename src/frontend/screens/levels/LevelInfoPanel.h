#pragma once

#include "core/types/ComponentTypes.h"
#include "database/DatabaseOrganizer.h"

namespace engine {
class CanvasGroup;
class Image;
class Text;
}

namespace Vask {

struct LevelSaveData;

/// What the map tells of the chosen level: its story, its mission, and how the player has done there.
class LevelInfoPanel : public Component {
public:
    using LevelSummary = DatabaseOrganizer::AbstractLevelData;

    Ref<engine::CanvasGroup> m_LevelDesc, m_UnlockDesc;     // for an open level, and for a locked one
    Ref<engine::Text> m_MissionTitle, m_MissionDescription;
    Ref<engine::Text> m_BonusMissionName, m_MissionReward, m_MissionRequirementsTitle, m_MissionRequirementsCount;
    Ref<engine::Image> m_BonusMissionIcon, m_BonusMissionFrame, m_SideMissionSuccessIndicator;
    Ref<engine::Text> m_HiddenCoinIndicator, m_ScoreIndicator;
    Color m_HiddenCoinFoundColor, m_MissionSolvedIconColor, m_MissionSolvedFrameColor;
    std::vector<Ref<engine::Sprite>> m_MissionIcons;        // in the order of DatabaseOrganizerMissionType

    /// Returns false, and changes nothing, if the profile does not know the level.
    bool SetInfo(const LevelSummary& level);
    void SetLockedInfo();

private:
    void ShowMission(const LevelSummary& level, bool isSolved);
    void ShowRecords(const LevelSummary& level, const LevelSaveData& saved);
};

/// Shows none to three stars.
class LevelStarSwapper : public Component {
public:
    Ref<engine::Image> m_StarImage;
    Ref<engine::Sprite> m_Star0, m_Star1, m_Star2, m_Star3;

    void SetStars(int count);
};

} // namespace Vask
