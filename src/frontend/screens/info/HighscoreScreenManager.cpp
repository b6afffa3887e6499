/*
 * Ranks the player's best level score among the rows of the scene each time the screen opens. The
 * order of the rows as siblings is the ranking. Nothing sorts the other rows, so the scene must
 * hold them from the highest score to the lowest.
 */
#include "frontend/screens/info/HighscoreScreenManager.h"

#include "engine/object/Fields.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Text.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/widgets/MenuInput.h"
#include "frontend/widgets/MenuTypes.h"
#include "save/profile/SaveProfile.h"
#include "story/text/Language.h"

namespace Vask {

FIELDS(HighscoreHolder, Component, m_TextPlacement, m_TextUserName, m_TextPoints, m_Placement, m_UserName, m_Points)
FIELDS(HighscoreScreenManager, CanvasManager, m_ScrollRect, m_OwnRow, m_ScrollSpeed, m_DoUpdate)

void HighscoreHolder::Feed(int placement, std::string name, int points) {
    constexpr int mostLetters = 16;
    int letters = 0;
    // Counts letters, not bytes: in UTF-8, the further bytes of a letter begin with the bits 10
    // and are skipped. The search stops at the first byte of letter 17, so no letter is cut in
    // half. A name of 16 letters stays whole, one of 17 keeps 16 and gets the dots.
    const auto end = std::ranges::find_if(name, [&](char byte) { return (byte & 0xC0) != 0x80 && ++letters > mostLetters; });
    m_TextUserName->text = std::string(name.begin(), end) + (end == name.end() ? "" : "...");
    m_TextPlacement->text = std::to_string(m_Placement = placement);
    m_TextPoints->text = std::to_string(m_Points = points);
    // Keeps the full name for later calls. The move must come last, because end points into name.
    m_UserName = std::move(name);
}

void HighscoreScreenManager::Initialize(bool forceReinitialize, const MenuTagReference* tagReference) {
    CanvasManager::Initialize(forceReinitialize, tagReference);
    if (tagReference) m_HighscoreType = tagReference->m_HighscoreType;
}

void HighscoreScreenManager::TransitionIn(bool withMenuTags) {
    CanvasManager::TransitionIn(withMenuTags);
    PlaceOwnScore();
}

void HighscoreScreenManager::PlaceOwnScore() {
    int best = 0;
    for (const auto& campaign : MainMenuController::Profile()->campaignSaveData)
        for (const LevelSaveData& level : campaign->levelSaveData) best = std::max(best, level.highScore);

    SceneObject& own = *m_OwnRow->object;
    own.SetAsLastSibling();
    int place = 0;
    const auto rows = [&] { return own.Parent()->GetAllInChildren<HighscoreHolder>(engine::WithInactive); };
    // Rows with an equal score stay ahead of the player. With 500, 300, 300 and 100 in the scene
    // and a best score of 300, three rows count, so the player's row gets index 3 and is numbered
    // 4.
    for (const HighscoreHolder* row : rows()) place += row != m_OwnRow.Get() && row->m_Points >= best;
    own.SetSiblingIndex(place);
    // The 0 is only a placeholder: the loop below numbers all rows, and takes over the name and
    // points that are stored here.
    m_OwnRow->Feed(0, std::string(Language::Get("T_HIGHSCORES_YOU")), best);
    m_OwnRow->m_TextUserName->color = m_OwnRow->m_TextPoints->color;
    place = 0;
    for (HighscoreHolder* row : rows()) row->Feed(++place, row->m_UserName, row->m_Points);
}

void HighscoreScreenManager::Scroll(float value) { m_ScrollRect->SetVerticalPosition(m_ScrollRect->VerticalPosition() + m_ScrollSpeed * value); }

void HighscoreScreenManager::Tick() {
    CanvasManager::Tick();
    if (m_DoUpdate && IsUp() && MenuInput::Vertical() != 0) Scroll(float(MenuInput::Vertical()));
}

} // namespace Vask
