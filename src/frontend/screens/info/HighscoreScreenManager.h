#pragma once

#include "core/types/FrontendTypes.h"
#include "frontend/widgets/CanvasManager.h"

namespace engine {
class ScrollRect;
class Text;
}

namespace Vask {

/// A row of the high scores.
class HighscoreHolder : public Component {
public:
    Ref<engine::Text> m_TextPlacement, m_TextUserName, m_TextPoints;
    int m_Placement = 0;
    std::string m_UserName;
    int m_Points = 0;

    /// A long name is cut short.
    void Feed(int placement, std::string name, int points);

    void OnCreate() override { Feed(m_Placement, m_UserName, m_Points); }
};

/// The best scores. The scene has rows for people of the story; the player's row is placed among them.
class HighscoreScreenManager : public CanvasManager {
public:
    Ref<engine::ScrollRect> m_ScrollRect;
    Ref<HighscoreHolder> m_OwnRow;
    float m_ScrollSpeed = 1;            // how far the list scrolls in a frame; 1 is from end to end
    bool m_DoUpdate = false;            // whether stick and keys scroll the list
    HighscoreType m_HighscoreType = HighscoreType::NONE;

    void Scroll(float value);

    void Initialize(bool forceReinitialize, const MenuTagReference* tagReference) override;
    void TransitionIn(bool withMenuTags) override;
    void Tick() override;

private:
    void PlaceOwnScore();
};

} // namespace Vask
