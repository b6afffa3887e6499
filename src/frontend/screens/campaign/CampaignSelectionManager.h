#pragma once

#include "core/types/CoreTypes.h"
#include "frontend/widgets/CanvasManager.h"
#include "frontend/widgets/MenuMotions.h"
#include "input/HeldInput.h"

namespace engine {
class Image;
class Sprite;
struct PointerEvent;
}

namespace Vask {

class CampaignSelectionManager;

/// The poster of one campaign.
class CampaignElement : public Component {
public:
    CampaignFaction m_Faction = CampaignFaction::ALLIES;
    Ref<engine::Image> m_CampaignImage;
    Ref<engine::Sprite> m_SelectedSprite, m_UnselectedSprite;
    Ref<engine::Image> m_DlcTag;        // shown while the campaign is not installed
    Ref<SceneObject> m_Highlight;       // shown while the poster is selected
    Vec3 m_UnselectedScale{0.9f};
    Vec3 m_SelectedMaxScale{1.1f};
    float m_WobbleSpeed = 1;            // the selected poster grows and shrinks all the time: seconds each way

    void Initialize(CampaignSelectionManager* manager);
    bool IsSelected() const { return m_IsSelected; }
    void SetIsSelected(bool selected);
    void Press();

    void Tick() override;

private:
    bool IsMissing() const;
    void OnPointerUp(const engine::PointerEvent& event);
    void OnHighlight(const engine::PointerEvent&);
    void OnHighlightEnd(const engine::PointerEvent&);

    Ref<CampaignSelectionManager> m_CampaignManager;
    bool m_IsSelected = false;
    double nextPress = 0;               // time from which a press counts again, against double taps
    Pulse wobble;
};

/// Where the player chooses a side. It leads on to the difficulty, to the prologue or to the game menu.
class CampaignSelectionManager : public CanvasManager {
public:
    int CurSelected() const { return m_CurSelected; }
    /// `value` wraps around at both ends. Returns the poster's index.
    int Select(int value);
    void SelectionCompleted(CampaignFaction newFaction);
    /// Leads back to the splash menu.
    void GoBack();

    void Initialize(bool forceReinitialize, const MenuTagReference* tagReference) override;
    void TransitionIn(bool withMenuTags) override;
    void TransitionOut(const Elements& ignoreElements) override;
    void Tick() override;

private:
    std::vector<Ref<CampaignElement>> m_CampaignElements;       // in the order of CampaignFaction
    int m_CurSelected = 0;
    HeldInput held;
};

} // namespace Vask
