/*
 * Builds the achievement cards, fills them from the player's progress, and leads to the platform's
 * own list. The cards are created once and refreshed whenever the screen opens. The way to the
 * platform's list is a chain of callbacks: a signed-in user gets it directly, any other is signed
 * in first, and OnUserSignedIn sends the progress along before it opens the list. Handlers are
 * registered just before the call that they wait for, and are removed again when the answer
 * arrives.
 */
#include "frontend/screens/info/AchievementScreenManager.h"

#include "engine/base/Preferences.h"
#include "engine/content/Template.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "frontend/widgets/ClickButton.h"
#include "frontend/widgets/MenuClickButton.h"
#include "frontend/widgets/MenuMotions.h"
#include "save/statistics/Achievement.h"
#include "save/statistics/AchievementManager.h"
#include "story/text/Language.h"

namespace Vask {

FIELDS(AchievementTemplate, Component, m_CanvasGroup, m_AchievementBox, m_Frame, m_Icon, m_ProgressBar, m_Title, m_Description, m_Progress,
       americanFlag, axisFlag)
using AchievementPage = AchievementScreenManager::AchievementPage;
FIELDS(AchievementPage, void, m_AchievementIdentifier)
FIELDS(AchievementScreenManager, PagedScreen, m_Pages, m_PagePrefab, m_AchievementPrefab, m_LockedBoxColor, m_UnlockedBoxColor, m_BronceFrame,
       m_SilverFrame, m_GoldFrame, m_SystemAchievementButton)

void AchievementTemplate::Show(const AchievementScreenManager& screen) {
    // The names in both lists are the last part of an identifier, without the dots and what
    // precedes them. An achievement in neither list shows no flag.
    static constexpr std::string_view onlyAllies[] = {"freedomfighters", "generalsslave", "greetingsfromhell", "nomercy", "nopanic",
                                                      "noscratches", "overpowered", "stelmarx", "warveteran"};
    static constexpr std::string_view onlyAxis[] = {"birdwhisperer", "darkpassenger", "faceyourfears", "irongeneral", "willowofdeath"};

    const Achievement* achievement = AchievementManager::Instance()->GetAchievementByIdentifier(m_AvmIdentifier);
    // A card without an achievement only turns transparent; it remains in its sheet with its old
    // content.
    m_CanvasGroup->alpha = achievement ? 1 : 0;
    if (!achievement) return;
    const bool isDone = achievement->IsDone();
    // Keeps the number within the steps: 12 of 10 is shown as 10/10, and a negative count as 0.
    const int progress = std::max(std::min(achievement->Progress, achievement->Steps), 0);
    m_Frame->sprite = achievement->Type == AchievementType::GOLD ? screen.m_GoldFrame
                      : achievement->Type == AchievementType::SILVER ? screen.m_SilverFrame : screen.m_BronceFrame;
    m_Frame->color = isDone ? Color() : Color{0.55f, 0.55f, 0.55f, 1};
    if (const AchievementSprites* pictures = AchievementManager::GetSpritesForAchievement(m_AvmIdentifier))
        m_Icon->sprite = isDone ? pictures->m_Unlocked : pictures->m_Locked;
    m_AchievementBox->color = isDone ? screen.m_UnlockedBoxColor : screen.m_LockedBoxColor;
    m_Title->text = Language::Get(achievement->Name);
    m_Description->text = Language::Get(achievement->Description);
    m_Progress->text = engine::ToText(progress, "/", achievement->Steps);
    // A finished achievement has a full bar whatever its count says. Otherwise the division needs
    // floats: 3 of 4 steps fill 0.75 of the bar, where integers would give 0.
    m_ProgressBar->fillAmount = isDone ? 1 : float(progress) / float(achievement->Steps);

    // Takes what follows the last dot. Without a dot, rfind returns npos, and npos + 1 wraps to 0,
    // so the whole identifier is compared.
    const std::string_view name = std::string_view(m_AvmIdentifier).substr(m_AvmIdentifier.rfind('.') + 1);
    americanFlag->color = WhiteIf(std::ranges::count(onlyAllies, name) > 0);
    axisFlag->color = WhiteIf(std::ranges::count(onlyAxis, name) > 0);
}

void AchievementScreenManager::FillPages() {
    // Each sheet has to be a child of m_ElementToUse before PagedScreen::TransitionIn initializes
    // that element, because the element gathers its pages from its children, and only until it has
    // found some.
    if (m_Avms.empty())
        for (const AchievementPage& page : m_Pages) {
            SceneObject* sheet = engine::Instantiate(m_PagePrefab->Root(), m_ElementToUse->object);
            for (const std::string& identifier : page.m_AchievementIdentifier)
                m_Avms.emplace_back(engine::Instantiate(m_AchievementPrefab->Root(), sheet)->Get<AchievementTemplate>())->m_AvmIdentifier = identifier;
        }
    // Runs at every opening, so that progress made since the last one appears on the existing
    // cards.
    for (const Ref<AchievementTemplate>& card : m_Avms) card->Show(*this);
}

void AchievementScreenManager::TransitionIn(bool withMenuTags) {
    PagedScreen::TransitionIn(withMenuTags);
    if (!m_SystemAchievementButton) return;
    m_SystemAchievementButton->Initialize(this);
    m_SystemAchievementButton->Show();
}

void AchievementScreenManager::TransitionOut(const Elements& ignoreElements) {
    PagedScreen::TransitionOut(ignoreElements);
    if (m_SystemAchievementButton) m_SystemAchievementButton->Hide();
}

// ---- the platform's own list of achievements

static void RememberSignIn(bool isWanted) {
    // The stored value is the opposite of the parameter: 1 after a failed sign-in or a sign-out, 0
    // after a successful sign-in.
    engine::Preferences::SetInt("UserBlockedSignIn", !isWanted);
    engine::Preferences::Save();
}

void AchievementScreenManager::OpenSystemAchievementScreen() {
    UserManager& users = UserManager::Instance();
    if (!users.DefaultUser()) return;
    if (users.DefaultUser()->IsSignedIn()) return OpenAchievementSystemUI();
    // Registered before SignIn, so that an answer that arrives during the call is not missed.
    users.UserSignIn.AddUnique(this, &AchievementScreenManager::OnUserSignedIn);
    users.DefaultUser()->SignIn();
}

void AchievementScreenManager::OnUserSignedIn(Profile* profile, bool success) {
    // Removed before the early return below, so a failed sign-in leaves no handler behind either.
    UserManager::Instance().UserSignIn.Remove(this, &AchievementScreenManager::OnUserSignedIn);
    RememberSignIn(success);
    if (!success || !profile) return;
    // Converts the game's steps to the platform's: 3 of 12 steps become 3 * 100 / 12 = 25 if the
    // platform counts to 100. The multiplication has to come first, since 3 / 12 is 0 in integers.
    // The result is rounded down, so a platform total of 100 is reached only with the last step.
    // The clamp also keeps a negative count from becoming a huge unsigned number.
    for (const Achievement& known : AchievementManager::AchievementConfig()) {
        const Achievement* own = AchievementManager::Instance()->GetAchievementByIdentifier(known.Identifier);
        const AchievementConfiguration* remote = UserManager::Instance().AchievementConfiguration.Find(known.Identifier);
        // The platform can count an achievement's progress in other steps than the game does. It counts repairs in percent.
        if (own && remote) profile->UpdateAchievement(known.Identifier, std::uint32_t(std::clamp(own->Progress, 0, known.Steps)) * remote->TotalSteps / std::uint32_t(known.Steps));
    }
    OpenAchievementSystemUI();
}

// Expects a default user; both callers have made sure of one or come from a successful sign-in.
// Whichever of the two events comes first ends the wait for both.
void AchievementScreenManager::OpenAchievementSystemUI() {
    UserManager& users = UserManager::Instance();
    users.UserSignOut.AddUnique(this, &AchievementScreenManager::OnUserSignedOut);
    users.AchievementsUIClosed.AddUnique(this, &AchievementScreenManager::OnAchievementSystemUiClosed);
    users.DefaultUser()->ShowAchievementUI();
}

// Signing out while the list is open also ends the wait for its closing. Unlike a plain closing,
// it changes the stored sign-in choice.
void AchievementScreenManager::OnUserSignedOut(Profile* profile, bool success) {
    OnAchievementSystemUiClosed(profile, success);
    RememberSignIn(false);
}

void AchievementScreenManager::OnAchievementSystemUiClosed(Profile*, bool) {
    UserManager::Instance().UserSignOut.Remove(this, &AchievementScreenManager::OnUserSignedOut);
    UserManager::Instance().AchievementsUIClosed.Remove(this, &AchievementScreenManager::OnAchievementSystemUiClosed);
}

} // namespace Vask
