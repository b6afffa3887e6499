/*
 * Draws a player's health as rings around the aircraft, with a sign or a blocked icon below.
 * SetupHighlight comes first: it builds the meshes and subscribes to the health events. From then
 * on UpdateHealth sets the health ring at each change, while LateTick moves the trail of lost
 * health and the background ring in each frame. Visibility is worked out in Show from the wishes
 * of cutscenes, the hiding of the aircraft, the option and the blocked state.
 */
#include "hud/player/PlayerAircraftInfoHUD.h"

#include "core/types/GameConstants.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/sound/Sound.h"
#include "flow/game/GlobalController.h"
#include "hud/labels/GameplayInfoHandler.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/OptionsValueContainer.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"

#include <cmath>

namespace Vask {

using engine::MeshRenderer;

FIELDS(PlayerAircraftInfoHUD, Component, healthMaterial, backgroundMaterial, circleBGRenderer, healthMeshRenderer, damageMeshRenderer,
       tempMeshRenderer, playerSign, playerSignSprites, playerBlockedIconSprite, playerColor, damageColor, tempHealthColorNegative,
       ringOffset, signOffset)

namespace {

// A twentieth of the circle, or 18 degrees.
constexpr float MATERIAL_ADDITIONAL_OFFSET = 0.05f;
// The part of the health (0 to 1) at which a sound warns the player. HealthStates::BURNING sets the aircraft on fire there, too.
constexpr float dangerousHealth = 0.3f;

// A strip around a circle of radius 1, clockwise from the top: u runs along it, v across.
engine::Mesh MakeRing() {
    constexpr int parts = 64;
    constexpr float innerRadius = 0.915f;
    engine::Mesh ring;
    // Goes up to and including 64, which makes 65 pairs of points. The last pair lies on the first
    // but has u = 1 instead of 0, so that the texture does not run backwards in the last part.
    for (int i = 0; i <= parts; ++i) {
        const float along = float(i) / parts, angle = along * 2 * engine::Pi;
        const Vec3 outwards{std::sin(angle), std::cos(angle), 0};
        ring.vertices.insert(ring.vertices.end(), {outwards * innerRadius, outwards});
        ring.uv.insert(ring.uv.end(), {Vec2(along, 0), Vec2(along, 1)});
        if (i == parts) break;
        // Each part uses its own pair of points, inner then outer, and the next pair. Part 1
        // starts at point 2 and gets the triangles 2, 3, 4 and 4, 3, 5.
        const int first = 2 * i;
        ring.triangles.insert(ring.triangles.end(), {first, first + 1, first + 2, first + 2, first + 1, first + 3});
    }
    return ring;
}

bool ArePlayersSeveral() {
    const Ref<GlobalController> global = GlobalController::Instance();
    return global && global->RegisteredPlayerCount > 1;
}

} // namespace

void PlayerAircraftInfoHUD::SetupHighlight(PlayerAircraft& aircraft, int newPlayerIndex) {
    playerAircraft = &aircraft;
    playerIndex = newPlayerIndex;
    healthHandler = aircraft.healthHandler;
    for (engine::Event<>* change : {&healthHandler->OnDamagedUnit, &healthHandler->OnHealUnit, &healthHandler->OnRespawn})
        change->Add(this, &PlayerAircraftInfoHUD::UpdateHealth);
    healthHandler->OnModifyHealth.Add(this, &PlayerAircraftInfoHUD::TempModifyHealth);

    // An index outside the range keeps the default colour.
    if (playerIndex >= 0 && playerIndex < GlobalController::maxPlayers) playerColor = GameConstants::GetPlayerColor(playerIndex);
    const struct {
        const Ref<MeshRenderer>& ring;
        Color color;
    } rings[] = {{circleBGRenderer, playerColor}, {healthMeshRenderer, playerColor}, {damageMeshRenderer, damageColor},
                 {tempMeshRenderer, tempHealthColorNegative}};
    for (const auto& [ring, color] : rings) {
        ring->material = ring == circleBGRenderer ? backgroundMaterial : healthMaterial;
        ring->color = color;
        ring->mesh = MakeRing();
    }
    // The meshes are new and have radius 1, so the factor is the radius itself: an aircraft of
    // radius 1 with a ringOffset of 0.25 gets a ring of radius 1.25. A later call multiplies the
    // size that is there.
    UpdateSize(aircraft.radius() + ringOffset);
    UpdateHealth();
    damage.shown = damage.before = damage.after;

    playerSign->object->SetLocalPosition({0, -(aircraft.radius() + signOffset), 0});
    ShowSign();
    tempMeshRenderer->SetEnabled(false);
    if (OptionsValueContainer* options = CurrentOptions())
        options->OnShowHealthCircleChanged.AddUnique(this, &PlayerAircraftInfoHUD::OnShowHealthCircleChanged);
}

void PlayerAircraftInfoHUD::Show(bool isShown) {
    isWanted = isShown;
    const OptionsValueContainer* options = CurrentOptions();
    // Without options the ring is shown.
    const bool hasRing = !options || options->m_ShowHealthCircle;
    for (const Ref<MeshRenderer>& ring : {circleBGRenderer, healthMeshRenderer, damageMeshRenderer, tempMeshRenderer}) ring->object->SetActive(hasRing);
    // With the ring switched off and no blocked icon, the whole object goes, together with the
    // sign.
    object->SetActive(isWanted && !isHidden && (hasRing || isBlocked));
}

// Kept apart from isWanted, so that the end of a cutscene does not bring back the ring of an
// invisible aircraft, and Hide(false) does not show it during a cutscene.
void PlayerAircraftInfoHUD::Hide(bool hide) {
    isHidden = hide;
    Show(isWanted);
}

// Shows the ring as the option says. Does nothing in a cutscene, because the ring follows the option when the cutscene ends.
void PlayerAircraftInfoHUD::OnShowHealthCircleChanged(bool) {
    if (Ref bars = CinematicBarsController::OfLevel(); bars && bars->CurrentlyActive()) return;
    if (playerAircraft) playerAircraft->SetHighlightVisibility(true, true);
}

void PlayerAircraftInfoHUD::SetupSorting(const IHaveRenderer& aircraftRenderers) {
    if (aircraftRenderers.baseRenderer.IsEmpty()) return;
    // The order is lowered before each use: the background gets -2, health -3, damage -4 and
    // temporary health -5. The sign is in the list for its layer, and its order is replaced after
    // the loop.
    int order = -1;
    for (engine::Renderer* renderer : GetHighlightRenderers()) {
        renderer->sortingLayer = aircraftRenderers.baseRenderer.First().renderer->sortingLayer;
        renderer->sortingOrder = --order;
    }
    playerSign->sortingOrder = aircraftRenderers.TopOrder + 1;
}

std::vector<engine::Renderer*> PlayerAircraftInfoHUD::GetHighlightRenderers() const {
    return {circleBGRenderer.Get(), healthMeshRenderer.Get(), damageMeshRenderer.Get(), tempMeshRenderer.Get(), playerSign.Get()};
}

void PlayerAircraftInfoHUD::UpdateSize(float sizeMod) {
    for (const Ref<MeshRenderer>& ring : {circleBGRenderer, healthMeshRenderer, damageMeshRenderer, tempMeshRenderer})
        for (Vec3& vertex : ring->mesh.vertices) vertex = Vec3(Vec2(vertex) * sizeMod, 0);
}

// ---- health

// The shader draws the ring up to the middle of its texture, so moving the texture sets how much is filled.
void PlayerAircraftInfoHUD::FillRing(MeshRenderer& ring, float share) const {
    // OwnMaterial matters here, because three rings are given the same healthMaterial but need
    // different offsets. A share of 0.3 with materialOffset 0.05 gives an offset of 0.15, which
    // reaches the middle at u = 0.35.
    ring.OwnMaterial().textureOffset = {0.5f - (share + materialOffset), 0};
}

// Shows the background ring for the health that is lost: from `share` (0 to 1, clockwise from the top) to the end of the circle.
// The background ring is drawn over the other rings, so it must begin where the longest of them ends.
void PlayerAircraftInfoHUD::ShowSpent(float share) const {
    engine::Material& rest = circleBGRenderer->OwnMaterial();
    rest.textureScale = {-1, 1};
    // The scale of -1 mirrors the texture, so that the far end of the circle is drawn. With 0.3
    // and 0.05 the offset is 0.85, and the ring begins at u = 0.35, where the filled one ends.
    rest.textureOffset = {0.5f + share + materialOffset, 0};
}

void PlayerAircraftInfoHUD::UpdateHealth() {
    const float health = healthHandler->hp;
    // Must be set before the rings are filled, because FillRing adds it.
    materialOffset = health > 0 ? MATERIAL_ADDITIONAL_OFFSET : 0;
    const float share = HealthShareOf(*healthHandler);
    FillRing(*healthMeshRenderer, share);
    Ref hints = GameplayInfoHandler::Instance();
    // damage.after still holds the former share here, so this comparison detects a loss. It has to
    // come before damage.Follow.
    if (hints && healthMeshRenderer->object->IsActive() && share > 0 && share < damage.after)
        hints->EnqueueInfoLabel(GameplayInfoLabelType::UI_HEALTH, playerAircraft->object, CanvasType::GAMECAM, LineDrawDirection::AUTO, -1);
    damage.Follow(share);
    // The sound plays only on entering the danger zone: a fall from 0.4 to 0.25 plays it, and a
    // further one to 0.2 does not. Zero health is not danger.
    const bool wasInDanger = std::exchange(isInDanger, share > 0 && share <= dangerousHealth);
    if (isInDanger && !wasInDanger) engine::Sound::Play("LowHealth");
    if (tempMeshRenderer->IsEnabled() && healthHandler->currentMaxHp > 0) FillRing(*tempMeshRenderer, health / healthHandler->currentMaxHp);
}

void PlayerAircraftInfoHUD::TempModifyHealth(float mod) {
    // Comes before UpdateHealth, which fills this ring only while it is enabled.
    tempMeshRenderer->SetEnabled(mod < 1);
    UpdateHealth();
}

void PlayerAircraftInfoHUD::LateTick() {
    if (!healthHandler) return;
    object->SetAngles(Vec3(0));     // so that the ring stays round when its aircraft banks
    damage.Advance();
    FillRing(*damageMeshRenderer, damage.shown);
    const bool hasOtherMaximum = tempMeshRenderer->IsEnabled() && healthHandler->currentMaxHp > 0;
    // While the trail shrinks from 0.6 to a health of 0.4, the background begins at the trail's
    // end. With the temporary ring on, 40 points of a present maximum of 50 count as 0.8, and the
    // larger value wins.
    ShowSpent(std::max(damage.shown, hasOtherMaximum ? healthHandler->hp / healthHandler->currentMaxHp : damage.after));
}

// ---- the sign

void PlayerAircraftInfoHUD::ShowSign() {
    // ShowSign also takes back what SetBlockedIcon changed: sprite, colour and visibility. Without
    // a sprite for this player, the present one stays.
    if (playerIndex >= 0 && playerIndex < int(playerSignSprites.size())) playerSign->sprite = playerSignSprites[std::size_t(playerIndex)];
    playerSign->color = playerColor;
    playerSign->SetEnabled(ArePlayersSeveral());
}

void PlayerAircraftInfoHUD::SetBlockedIcon(bool show) {
    // Set before Show, which reads it to keep the object active when the option has switched the
    // ring off.
    isBlocked = show;
    Show(isWanted);
    if (!show) return ShowSign();
    playerSign->sprite = playerBlockedIconSprite;
    playerSign->color = {1, 0, 0, 1};
    playerSign->SetEnabled(true);
}

} // namespace Vask
