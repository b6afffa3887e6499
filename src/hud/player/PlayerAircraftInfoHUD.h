#pragma once

#include "core/types/ComponentTypes.h"
#include "hud/player/DamageTrail.h"

#include <vector>

namespace engine {
class Material;
class MeshRenderer;
class Renderer;
class Sprite;
class SpriteRenderer;
struct Mesh;
}

namespace Vask {

class HealthHandler;
class IHaveRenderer;
class PlayerAircraft;

/// A ring of health around a player's aircraft. With several players, a sign at the ring's lower edge says whose aircraft it is.
class PlayerAircraftInfoHUD : public Component {
public:
    Ref<engine::Material> healthMaterial, backgroundMaterial;
    Ref<engine::MeshRenderer> circleBGRenderer, healthMeshRenderer, damageMeshRenderer, tempMeshRenderer;
    Ref<engine::SpriteRenderer> playerSign;
    std::vector<Ref<engine::Sprite>> playerSignSprites;         // by player
    Ref<engine::Sprite> playerBlockedIconSprite;
    Color playerColor{1, 0.92156863f, 0.015686275f, 1};         // SetupHighlight replaces it by the player's own
    Color damageColor{1, 0, 0, 1};
    Color tempHealthColorNegative{0, 1, 0, 1};
    float ringOffset = 0.25f;                                   // units by which the ring's radius is larger than the aircraft's
    float signOffset = 0.1f;                                    // units from the lower end of the aircraft down to the sign

    void SetupHighlight(PlayerAircraft& aircraft, int newPlayerIndex);
    /// Draws the rings right behind the aircraft, and the sign in front of it.
    void SetupSorting(const IHaveRenderer& aircraftRenderers);
    /// Returns the renderers of background, health, damage, temporary health and sign, in this order.
    std::vector<engine::Renderer*> GetHighlightRenderers() const;

    /// Shows or hides the ring for a cutscene. If the options switch the ring off, only the icon of SetBlockedIcon is left.
    void Show(bool isShown);
    /// Hides the ring while its aircraft is invisible, whatever cutscenes want.
    void Hide(bool hide);
    void UpdateHealth();
    /// Called when the maximum health is multiplied by `mod` for a while, and again with the same `mod` when that ends. If `mod`
    /// is below 1, one more ring shows the health as a fraction of the present maximum, and stays even after the end. Any other
    /// `mod` hides that ring.
    void TempModifyHealth(float mod);
    /// Makes the rings `sizeMod` times as large as they are.
    void UpdateSize(float sizeMod);
    /// Shows, in place of the sign, that something keeps the player from acting.
    void SetBlockedIcon(bool show);

    void LateTick() override;

private:
    void ShowSign();
    void OnShowHealthCircleChanged(bool);
    void FillRing(engine::MeshRenderer& ring, float share) const;
    void ShowSpent(float share) const;

    Ref<PlayerAircraft> playerAircraft;
    Ref<HealthHandler> healthHandler;
    int playerIndex = 0;
    bool isWanted = true, isHidden = false, isBlocked = false;
    DamageTrail damage;
    bool isInDanger = false;
    // Added to the length of the rings, so that a little of them is left until the aircraft dies. 1 is the whole circle.
    float materialOffset = 0;
};

} // namespace Vask
