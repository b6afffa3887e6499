/*
 * Builds the cloud patches of a level and passes changes of density, colour and altitude on to
 * them. The patches are kept in one list per altitude, which both the building and the later calls
 * select by the enum's value. Tick does not move them itself: it provides the scroll speed and the
 * reverse of the camera's movement, which each CloudSpace reads for its own motion.
 */
#include "world/weather/CloudManager.h"

#include "database/levels/LevelData.h"
#include "engine/base/Text.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "world/camera/CameraSystem.h"
#include "world/weather/CloudInstance.h"
#include "world/weather/CloudSpace.h"

namespace Vask {

FIELDS(CloudManager, InitializableBehaviourBase, m_CloudBig, m_CloudMedium, m_CloudSmall, m_CloudTiny, m_CloudSpaceTemplate,
       m_CloudInstancePrefab, m_DensityCurve)

static engine::Static<Ref<CloudManager>> theCloudManager;

Ref<CloudManager> CloudManager::Instance() { return *theCloudManager; }

void CloudManager::OnCreate() {
    // The first manager stays the instance; a later one destroys its own object.
    if (Instance()) engine::Destroy(object);
    else *theCloudManager = this;
}

Routine CloudManager::InitializeInternalAsync(Ref<LevelData> level) {
    if (!level->cloudsActive) co_return;
    constexpr float near = 0.4f, far = 0;
    using enum ALTITUDE_ENUM;
    const struct {
        ALTITUDE_ENUM altitude;
        const CloudLayerSettings& settings;
        // How much faster the two layers drift than the level's record says: 0.4 is 40 %. The upper layer is built first, because
        // the first clouds are drawn over the later ones.
        float upper, lower;
    } layers[] = {{HIGH, level->cloudLayerSettingsTop, near, far}, {MIDDLE, level->cloudLayerSettingsMed, far, near}, {LOW, level->cloudLayerSettingsLow, near, far}};
    for (const auto& [altitude, settings, upper, lower] : layers) {
        // The override affects only the drawing order. The patches stay filed under their own
        // altitude, so they still appear and vanish with it.
        const ALTITUDE_ENUM sortedAt = level->overwriteCloudsAltitude ? level->overwriteAltitude : altitude;
        BuildLayer(altitude, settings, upper, sortedAt);
        BuildLayer(altitude, settings, lower, sortedAt);
        // Spreads the work over frames: each pass makes two layers of nine patches.
        co_await NextFrame();
    }
    // Comes after the loop because it has to reach all patches: it hides those of the other
    // altitudes almost at once. The camera's event is connected last, when the lists are complete.
    OnLayerChange(ALTITUDE::GetAltitudeFromEnum(level->initialPlayerAltitudeEnum), 0.001f);
    if (Ref camera = CameraSystem::Instance()) camera->onLayerChange.Add(this, &CloudManager::OnLayerChange);
}

void CloudManager::BuildLayer(ALTITUDE_ENUM altitude, const CloudLayerSettings& settings, float modifier, ALTITUDE_ENUM sortedAt) {
    constexpr float overlap = 0.75f;
    // The view is twice the orthographic size high. Neighbours stand only 75 % of a view apart and
    // so overlap: size 10 and aspect 1.6 give steps of 24 by 15.
    const Vec2 apart = Vec2(Aspect(), 1) * 2.0f * settings.m_OrthographicSize * overlap;
    for (int row = -1; row <= 1; ++row) {
        for (int column = -1; column <= 1; ++column) {
            const Vec3 place(apart * Vec2(column, row), 0);
            auto* space = engine::Instantiate(m_CloudSpaceTemplate->object, object)->Get<CloudSpace>();
            space->object->name = engine::ToText("CloudLayer", altitude, modifier);
            space->object->SetLocalPosition(place);
            // Only the middle column gets patches of full width.
            space->Initialize(this, settings, modifier, ShownDensity(settings.m_InitialDensity), place, sortedAt, column == 0);
            SpacesAt(altitude).push_back(space);
        }
    }
}

float CloudManager::Aspect() const {
    const engine::Camera* camera = engine::Camera::Main();
    return camera ? camera->Aspect() : 1;
}

void CloudManager::Tick() {
    const Vec3 position = object->Position();
    // Until loading is done the movement counts as zero. Afterwards a camera that goes from x = 3
    // to x = 5 yields -2.
    m_NegativCameraMovement = IsInitialized() ? m_PrevMainCameraPos - position : Vec3(0);
    m_PrevMainCameraPos = position;
    if (Ref camera = CameraSystem::Instance()) LevelScrollSpeed = camera->GetLevelScrollSpeed();
}

void CloudManager::SetDensity(ALTITUDE_ENUM targetAltitude, float newDensity, float duration) {
    for (const auto& space : SpacesAt(targetAltitude)) space->SetDensity(ShownDensity(newDensity), duration, false);
}

void CloudManager::SetColor(ALTITUDE_ENUM targetAltitude, Color newColor, float duration) {
    for (const auto& space : SpacesAt(targetAltitude)) space->SetColor(newColor, duration);
}

void CloudManager::ResetCloudPositions() {
    for (const auto& spaces : m_CloudSpaces)
        for (const auto& space : spaces) space->ResetPosition();
}

void CloudManager::OnLayerChange(ALTITUDE* target, float duration) {
    if (!target) return;
    const auto& shown = SpacesAt(ALTITUDE::GetEnumFromAltitude(target));
    for (const auto& spaces : m_CloudSpaces) {
        for (const auto& space : spaces) {
            // The lists are compared by address, which tells whether this is the very list of the
            // target altitude.
            if (&spaces == &shown) space->LayerChangeShow(duration);
            else space->LayerChangeHide(duration);
        }
    }
}

} // namespace Vask
