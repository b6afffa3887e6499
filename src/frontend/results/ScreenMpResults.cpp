/*
 * Fills the co-op results with a damage ranking of the squad's pilots and a line for each award.
 * InitializeScreen copies the template rows and keeps them in rankingFields and statisticsFields;
 * ShowScreen writes the current values into them, so the rows must exist first. The helpers find a
 * row's children by name and turn a pilot into a name, colour, portrait or aircraft icon. Once the
 * screen is fully open, the prompt, the menu's music and the background start; HideScreen ends the
 * first two.
 */
#include "frontend/results/ScreenMpResults.h"

#include "audio/MainMenuSoundHandler.h"
#include "audio/SnippetsHandler.h"
#include "audio/Sounds.h"
#include "core/types/GameConstants.h"
#include "core/types/SoundFxLabel.h"
#include "database/DatabaseLoadingHelper.h"
#include "database/pilots/CharacterData.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/text/Utf.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "frontend/results/IngameScreenManager.h"
#include "input/Player.h"
#include "save/profile/UserProfile.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "story/text/FontSizeChanger.h"
#include "story/text/Language.h"
#include "world/screen/FadeOverlay.h"
#include "world/screen/ScreenEffects.h"

#include <algorithm>

namespace Vask {

FIELDS(ScreenMpResults, IngameScreen, tabFieldTemplate, rankingFieldTemplate, statisticsFieldTemplate, fontSizeChanger)

namespace {

// The position in this array is also the row's position on the screen, and its length decides how
// many award rows InitializeScreen asks for.
constexpr StatisticsValues awards[] = {StatisticsValues::LEAST_KILLED_CHARACTER, StatisticsValues::LEAST_DAMAGE_CHARACTER_TOTAL,
                                       StatisticsValues::HIGHEST_DAMAGE_CHARACTER_TOTAL, StatisticsValues::MOST_DEADLY_CHARACTER};

/// Places copies below `first`, and returns all `count` rows.
std::vector<Ref<SceneObject>> RowsLike(SceneObject& first, std::size_t count, float gap) {
    const engine::RectTransform& place = engine::RectTransform::Of(first);
    std::vector<Ref<SceneObject>> rows = {&first};
    while (rows.size() < count) {
        SceneObject* row = engine::Instantiate(&first, first.Parent());
        // rows.size() is the index of the new row, and the offset is measured from the first row.
        // With a height of 60 and a gap of 15, the copies lie 75 and 150 below it. A count of 0
        // still returns the first row.
        engine::RectTransform::Of(*row).SetAnchoredPosition(place.AnchoredPosition() - Vec2(0, float(rows.size()) * (place.Height() + gap)));
        rows.push_back(row);
    }
    return rows;
}

// A child of that name must exist below the row, since the result is dereferenced. Inactive
// children are found too, so a part that was switched off can be switched on again.
SceneObject& PartOf(const SceneObject& row, std::string_view name) { return *row.FindInChildren(name, engine::WithInactive); }
engine::Text& LabelOf(const SceneObject& row, std::string_view name) { return *PartOf(row, name).Get<engine::Text>(); }

void ShowPicture(SceneObject& holder, engine::Sprite* picture) {
    holder.SetActive(picture != nullptr);
    holder.Get<engine::Image>()->sprite = picture;
}

// _MAX stands for no pilot and is shown as a dash.
std::string NameOfPilot(WINGMAN_NAME pilot) { return pilot == WINGMAN_NAME::_MAX ? "-" : Language::Get(GameConstants::GetWingmanTranslationMakro(pilot)); }

/// Returns the colour of the pilot's player, or white if the computer flies.
Color ColorOfPilot(WINGMAN_NAME pilot) {
    // Player IDs start at 1 and the colours at 0. Empty places in the list are passed over.
    for (const std::shared_ptr<Player>& player : GlobalController::Instance()->players)
        if (player && player->wingmanName == pilot) return GameConstants::GetPlayerColor(player->multiPlayerID - 1);
    return {1, 1, 1, 1};
}

engine::Sprite* PortraitOfPilot(WINGMAN_NAME pilot) {
    const CharacterData* person = DatabaseLoadingHelper::Instance()->GetCharacterData(GameConstants::WingmanNameToCharacterIdentity(pilot));
    // Prefers the portrait for the results and falls back on the power-up one. Without character
    // data the result is null, and ShowPicture then hides the holder.
    return !person ? nullptr : person->portraitImageResults ? person->portraitImageResults.Get() : person->portraitImagePowerUp.Get();
}

// Searches the preloaded aircraft for the ID that the pilot flies. Prefers the results icon to the
// menu icon, and returns null if the aircraft is not among them, which leaves the row without a
// picture.
engine::Sprite* AircraftIconOfPilot(WINGMAN_NAME pilot) {
    const std::string flown = GameController::Instance()->GetAircraftIDByWingman(pilot);
    for (const auto& aircraft : UserProfile::Instance()->preloadedAircraftData)
        if (aircraft.DatabaseID == flown) return (aircraft.AircraftResultsIcon ? aircraft.AircraftResultsIcon : aircraft.AircraftMenuIcon).Get();
    return nullptr;
}

} // namespace

void ScreenMpResults::InitializeScreen() {
    screenTypeID = IngameScreenType::MULTIPLAYER_RESULTS;
    IngameScreen::InitializeScreen();
    // The number of rows follows the size of the player list, empty places included.
    rankingFields = RowsLike(*rankingFieldTemplate, GlobalController::Instance()->players.size(), 15);
    statisticsFields = RowsLike(*statisticsFieldTemplate, std::size(awards), 0);
    if (!fontSizeChanger) fontSizeChanger = object->Add<FontSizeChanger>();
    auto& titles = fontSizeChanger->m_SameSizeTextLists.emplace_back().m_Elements;
    // The titles go into one list, so that EvenTexts gives them a common size.
    for (const Ref<SceneObject>& row : statisticsFields) titles.push_back(&LabelOf(*row, "StatisticLabel"));
}

void ScreenMpResults::ShowScreen(ScreenTransitionType transitionType) {
    IngameScreen::ShowScreen(transitionType);
    ClearTheView();
    tabFieldTemplate->GetInChildren<engine::Text>(engine::WithInactive)->text = engine::ToUpper(Language::Get("T_STATISTICS_TOTAL_DAMAGE"));
    ShowAwards();
    ShowRanking();
    Start(EvenTexts());
    Sounds::PlayInterface(SoundFxLabel::UiPlateEnd);
}

Routine ScreenMpResults::EvenTexts() {
    // Lets a frame pass after ShowScreen has set the texts before their sizes are evened.
    co_await NextFrame();
    fontSizeChanger->ResizeAll(0.5f);
}

void ScreenMpResults::ShowAwards() const {
    for (std::size_t i = 0; i < std::size(awards); ++i) {
        const auto line = GlobalStatisticsManager::Instance()->GetStatisticsContainerByValue(awards[i], true, true, false);
        LabelOf(*statisticsFields[i], "StatisticLabel").text = Language::Get(line->m_Name);
        LabelOf(*statisticsFields[i], "PlayerLabel").text = NameOfPilot(line->m_RelatedWingman);
        LabelOf(*statisticsFields[i], "PlayerLabel").color = ColorOfPilot(line->m_RelatedWingman);
    }
}

void ScreenMpResults::ShowRanking() const {
    const auto squad = GameConstants::GetCampaignWingmanNames(GlobalController::Instance()->selectedFaction, true);
    std::vector<std::pair<WINGMAN_NAME, std::uint64_t>> ranking;
    // Leaves out damage done by characters outside the chosen faction's squad.
    for (const auto& [pilot, damage] : GlobalStatisticsManager::Instance()->SessionStatistics.TotalDamageByCharacter)
        if (std::ranges::count(squad, pilot) > 0) ranking.emplace_back(pilot, damage);
    // The highest damage comes first, and pilots with equal damage keep the order of the
    // statistics. Damages of 300, 500 and 300 rank the second pilot first, then the first, then
    // the third.
    std::ranges::stable_sort(ranking, std::greater(), [](const auto& entry) { return entry.second; });

    // The smaller size keeps the index inside both lists; with more pilots than rows, the lowest
    // ranks are left out.
    for (std::size_t i = 0; i < std::min(ranking.size(), rankingFields.size()); ++i) {
        const auto [pilot, damage] = ranking[i];
        const SceneObject& row = *rankingFields[i];
        LabelOf(row, "RankLabel").text = engine::ToText(i + 1, ".");
        LabelOf(row, "RankLabel").color = ColorOfPilot(pilot);
        LabelOf(row, "PlayerLabel").text = NameOfPilot(pilot);
        LabelOf(row, "ResultLabel").text = engine::ToText(damage);
        PartOf(row, "FirstPlaceFrame").SetActive(i == 0);

        engine::Sprite* portrait = PortraitOfPilot(pilot);
        // The search starts at PortraitIcon, because AircraftIcon has a child named Icon too.
        ShowPicture(PartOf(PartOf(row, "PortraitIcon"), "Icon"), portrait);
        SceneObject& frame = PartOf(PartOf(row, "PortraitIcon"), "Frame");
        frame.SetActive(portrait != nullptr);
        frame.Get<engine::Image>()->color = ColorOfPilot(pilot);
        ShowPicture(PartOf(PartOf(row, "AircraftIcon"), "Icon"), AircraftIconOfPilot(pilot));
    }
}

void ScreenMpResults::OnFullyOpened() {
    ShowPrompt(true, "T_BUTTON_CONTINUE", ButtonType::ACTION_A);
    IngameScreen::OnFullyOpened();
    const Ref outro = SnippetsHandler::Instance();
    if (Ref music = MainMenuSoundHandler::Instance()) music->StartMainMenuLoopAfter(outro ? outro->LeftBeside() : 0);
    // Behind the screen, the evening sky fades in from black.
    const Ref screens = IngameScreenManager::Instance();
    ScreenEffects::Instance()->ShowBackgroundSplash(true);
    // The overlay is black before it is enabled, so the fade starts from full black and clears
    // over 0.8 seconds.
    screens->screenFadeOverlay->color = FadeOverlay::BLACK;
    screens->screenFadeOverlay->SetEnabled(true);
    screens->ShowFadeOverlay(FadeOverlay::CLEAR, 0.8f);
}

void ScreenMpResults::HideScreen(ScreenTransitionType transitionType) {
    ShowPrompt(false, "T_BUTTON_CONTINUE", ButtonType::ACTION_A);
    // Fades out the menu's music, because the level's results open next, and begin with a fanfare.
    if (Ref music = MainMenuSoundHandler::Instance()) music->EndLoadingLoop(1, false);
    IngameScreen::HideScreen(transitionType);
}

} // namespace Vask
