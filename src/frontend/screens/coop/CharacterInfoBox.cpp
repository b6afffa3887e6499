/*
 * Fills one pilot's box in the co-op screen. SetInfos() sets the pilot,
 * SetOutlineColorAndController() then sets who flies them, and Splash() replays the frame colour
 * from the number kept by the latter.
 */
#include "frontend/screens/coop/CharacterInfoBox.h"

#include "database/DatabaseLoadingHelper.h"
#include "database/pilots/CharacterData.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "frontend/skins/CampaignSwappers.h"
#include "frontend/widgets/MenuJoypadHandler.h"
#include "frontend/widgets/MenuSelectable.h"
#include "story/text/Language.h"
#include "story/text/TextAdjustmentManager.h"

namespace Vask {

FIELDS(CharacterInfoBox, Component, m_Picture, m_Portrait, m_CharacterName, m_CharacterDesc, m_NpcIcon, m_MenuJoypadHandler)

void CharacterInfoBox::SetInfos(WINGMAN_NAME pilot) {
    // Stored before the lookup, because the screen finds this box's player by it even if the pilot
    // has no record.
    m_Wingmanname = pilot;
    m_Portrait->Initialize();
    m_Portrait->ResetBigHead();
    const CharacterData* person = DatabaseLoadingHelper::Instance()->GetCharacterData(PortraitChanger::GetCharacterIdentity(pilot));
    // Without a record the previous picture and texts stay.
    if (!person) return;
    m_Picture->sprite = person->portraitImage;
    m_CharacterName->text = Language::Get(person->characterNameMakroString);
    TextAdjustmentManager::Write(*m_CharacterDesc.Get(), Language::Get(person->characterStoryMakroString));
}

void CharacterInfoBox::SetOutlineColorAndController(int playerNumber) {
    m_PlayerNumber = playerNumber;
    m_Portrait->ChangeFrameColor(ColorOfPlayer(playerNumber), false);
    // The icon and the pad display exclude each other: 0 shows the icon, while 2 hides it and
    // shows the pad with number 2.
    m_NpcIcon->alpha = playerNumber == 0 ? 1 : 0;
    m_MenuJoypadHandler->SetVisibility(playerNumber != 0);
    m_MenuJoypadHandler->SetNumberAndColor(playerNumber);
}

void CharacterInfoBox::Splash() { m_Portrait->ChangeFrameColor(ColorOfPlayer(m_PlayerNumber), true); }

} // namespace Vask
