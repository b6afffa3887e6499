/*
 * Fits the widgets below an object to the screen's aspect, then switches those with a device or
 * game version dependency on or off. AdjustAspectUIObjects has to run first, because it gathers
 * the list that both version passes walk. The coroutine spreads the switching over frames, while
 * AdjustVersionDependentUIObjects does it in one go.
 */
#include "hud/devices/VersionDependentUIAdjuster.h"

#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "hud/devices/UIAdjuster.h"
#include "save/profile/UserProfile.h"

namespace Vask {

FIELDS(VersionDependentUIAdjuster, InitializableBehaviourBase)

Routine VersionDependentUIAdjuster::InitializeInternalAsync() {
    if (const Ref<HardwareProfile> profile = HardwareProfile::Instance()) {
        profile->FollowScreen();
        profile->SetupVersionTypes();
    }
    AdjustAspectUIObjects(HardwareProfile::CurrentAspect());
    co_await AdjustVersionDependentUIObjectsAsync(5);
    co_await NextFrame();
}

void VersionDependentUIAdjuster::AdjustAspectUIObjects(AspectType profileAspectType) {
    uiAdjusters.clear();
    // Inactive widgets are included, since those switched off by an earlier pass could otherwise
    // never be switched on again.
    for (UIAdjuster* adjuster : object->GetAllInChildren<UIAdjuster>(engine::WithInactive)) {
        adjuster->Adjust(profileAspectType);
        uiAdjusters.push_back(adjuster);
    }
}

// Widgets without such a dependency are skipped by both passes, so their active state stays as it
// was.
bool VersionDependentUIAdjuster::Depends(const UIAdjuster& adjuster) {
    const UIAdjustDependency& device = adjuster.uiAdjustDependency;
    return (device.useAdjuster && !device.versionTypes.empty()) || adjuster.uiAdjustGameplayDependency.useAdjuster;
}

bool VersionDependentUIAdjuster::CheckAllowance(const UIAdjuster& uiAdjusterObject) {
    const UIAdjustGameplayDependency& version = uiAdjusterObject.uiAdjustGameplayDependency;
    const Ref<UserProfile> user = UserProfile::Instance();
    // The game version decides alone here, so the device types are not looked at. Without a user,
    // the device test below decides.
    if (version.useAdjuster && user) return version.gamePlayVersion == user->gameplayVersion;
    const UIAdjustDependency& device = uiAdjusterObject.uiAdjustDependency;
    const Ref<HardwareProfile> profile = HardwareProfile::Instance();
    return !device.useAdjuster || device.versionTypes.empty() || !profile || profile->IsAnyOf(device.versionTypes);
}

void VersionDependentUIAdjuster::AdjustVersionDependentUIObjects() const {
    for (const Ref<UIAdjuster>& adjuster : uiAdjusters)
        if (adjuster && Depends(*adjuster)) adjuster->object->SetActive(CheckAllowance(*adjuster));
}

Routine VersionDependentUIAdjuster::AdjustVersionDependentUIObjectsAsync(int objectsPerFrame) {
    int adjusted = 0;
    // The size is read anew on each turn, because AdjustAspectUIObjects may rebuild the list while
    // this routine waits for a frame. Iterators would not survive that.
    for (std::size_t i = 0; i < uiAdjusters.size(); ++i) {
        const Ref<UIAdjuster> adjuster = uiAdjusters[i];
        if (!adjuster || !Depends(*adjuster)) continue;
        adjuster->object->SetActive(CheckAllowance(*adjuster));
        // Only switched widgets count. With 5 per frame, it waits after the 5th, the 10th and so
        // on. The number must not be 0.
        if (++adjusted % objectsPerFrame == 0) co_await NextFrame();
    }
}

} // namespace Vask
