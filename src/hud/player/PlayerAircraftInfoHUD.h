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

/// A ring of health around a player's aircraft. With several players it has a sign below it that says whose it is.
class PlayerAircraftInfoHUD : public Component {
public:
    Ref<engine::Material> healthMaterial, backgroundMaterial;
    Ref<engine::MeshRenderer> circleBGRenderer, healthMeshRenderer, damageMeshRenderer, tempMeshRenderer;
    Ref<engine::SpriteRenderer> playerSign;
    std::vector<Ref<engine::Sprite>> playerSignSprites;         // by player
    Ref<engine::Sprite> playerBlockedIconSprite;
    Color playerColor{1, 0.92156863f, 0.015686275f, 1};         // unless it is one of the four players
    Color damageColor{1, 0, 0, 1};
    Color tempHealthColorNegative{0, 1, 0, 1};
    float ringOffset = 0.25f;                                   // units from the aircraft to the ring
    float signOffset = 0.1f;                                    // and to the sign

    void SetupHighlight(PlayerAircraft& aircraft, int newPlayerIndex);
    /// Right below the aircraft; only the sign is above it.
    void SetupSorting(const IHaveRenderer& aircraftRenderers);
    /// Background, health, damage, temporary health, sign.
    std::vector<engine::Renderer*> GetHighlightRenderers() const;

    /// As scenes want it. Without the ring in the options only the blocked icon is left.
    void Show(bool isShown);
    /// While its aircraft is not there, whatever scenes want.
    void Hide(bool hide);
    void UpdateHealth();
    /// The maximum is `mod` times as high for a while.
    void TempModifyHealth(float mod);
    void UpdateSize(float sizeMod);
    /// Something keeps the player from acting.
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
    float materialOffset = 0;                                   // what every ring shows more, while the aircraft lives
};

} // namespace Vask
