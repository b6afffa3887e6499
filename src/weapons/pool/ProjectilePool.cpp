/*
 * Makes shots in advance, hands them out and takes them back for reuse. Initialize registers a
 * kind for each usable record; Get looks only among these, so it needs Initialize to have run,
 * while the methods that make shots call it themselves. New shots are copies of one switched-off
 * source per kind. A shot is either in its kind's idle queue or in inUse, and its placeInUse holds
 * its index there, or -1 while it is not listed. Get, BackToPool and Forget have to keep that
 * index and the list in step.
 */
#include "weapons/pool/ProjectilePool.h"

#include "content/ResourceUtil.h"
#include "core/VaskUtil.h"
#include "core/update/UpdateManager.h"
#include "database/Database.h"
#include "engine/base/Hash.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/shots/Projectile.h"
#include "weapons/shots/ProjectileFxQualityData.h"

namespace Vask {

FIELDS(ProjectilePool, UpdateBaseMono)

// ---- set-up

void ProjectilePool::OnCreate() {
    Singleton::OnCreate();
    prefabPool = SceneObject::Make("ProjectilePoolPrefabs", object);
    // The parent is inactive, so the sources below it stay out of play, even those with
    // keepActive, whose own object is not switched off.
    prefabPool->SetActive(false);
}

void ProjectilePool::Initialize() {
    // The flag is set before the work begins, so a call made during the set-up returns at once
    // too.
    if (std::exchange(m_IsInitialized, true)) return;
    inUse.reserve(1000);
    FindParent();
    ReadProjectiles();
    CopyWeapons();
}

void ProjectilePool::FindParent() {
    m_ProjectilePoolParent = engine::FindObject("ProjectilePool");
    if (!m_ProjectilePoolParent) m_ProjectilePoolParent = SceneObject::Make("ProjectilePool");
    // Resting shots with keepActive still have an active object, so they are kept far from the
    // play area.
    m_ProjectilePoolParent->SetPosition(VaskUtil::FarAway);
}

void ProjectilePool::ReadProjectiles() {
    for (ProjectileData* record : Database::FindItems<ProjectileData>()) {
        if (!record || record->prefabPath.empty()) continue;
        // Only records whose prefab loads become a kind. For the others Get returns null. No shots
        // are made yet.
        if (ResourceUtil::LoadResourcePrefab(record->prefabPath)) KindOf(*record);
        else engine::LogError("Prefab for Projectile '", record->DBItemSubFolder, record->DBItemName, "' is null!");
    }
    // Makes the record for the blasts that projectiles set off. The content has none, because each blast gets its radius from the
    // projectile's weapon.
    explosionData = std::make_shared<ProjectileData>();
    explosionData->prefabPath = std::string(explosionPrefabPath).append(explosionPrefabName);
    explosionData->prefabName = explosionData->DBItemName = explosionPrefabName;
    // Registered like the others, so blasts are found by the hash of their template's name. The
    // member explosionData keeps the record alive, as it does not come from the database.
    KindOf(*explosionData);
}

// Gives the level copies of the weapons' records, because skills change them during the level.
void ProjectilePool::CopyWeapons() {
    for (const WeaponData* record : Database::FindItems<WeaponData>()) {
        if (!record || (*WeaponData::preloaded).contains(record->DBItemID)) continue;
        // The list owns the copies through pointers, so their addresses stay valid while it grows.
        // The table entry below points to such a copy.
        weaponDataList.push_back(std::make_shared<WeaponData>(*record));
        (*WeaponData::preloaded)[record->DBItemID] = weaponDataList.back().get();
    }
}

void ProjectilePool::OnTeardown() {
    // The static table outlives this pool, but the copies do not. Entries left behind would point
    // to freed records, and CopyWeapons of the next pool would skip their IDs.
    for (const auto& copy : weaponDataList) (*WeaponData::preloaded).erase(copy->DBItemID);
    for (auto& [nameHash, kind] : kinds)
        for (const Ref<Projectile>& projectile : kind.idle.All())
            if (projectile) engine::Destroy(projectile->object);
    inUse.clear();
    limiter.Dispose();
    Singleton::OnTeardown();
}

// ---- kinds of shots

std::string_view ProjectilePool::TemplateNameOf(const ProjectileData& projectileData) {
    if (!projectileData.prefabName.empty()) return projectileData.prefabName;
    const std::string_view path = projectileData.prefabPath;
    // "Projectiles/SHOT_Explosion" gives "SHOT_Explosion". Without a slash, rfind returns npos,
    // and adding 1 wraps it to 0, so the whole path is the name. The result points into the record
    // and must not outlive it.
    return path.substr(path.rfind('/') + 1);
}

int ProjectilePool::HashOf(const ProjectileData& projectileData) { return engine::Hash(TemplateNameOf(projectileData)); }

ProjectilePool::Kind& ProjectilePool::KindOf(ProjectileData& projectileData) {
    Kind& kind = kinds[HashOf(projectileData)];
    if (!kind.data) kind.data = &projectileData;        // if several records have the same template, the first counts
    return kind;
}

ProjectileData* ProjectilePool::GetProjectileData(std::string_view prefabName) const {
    // Uses find, because the [] operator would add an empty kind for an unknown name.
    const auto found = kinds.find(engine::Hash(prefabName));
    return found != kinds.end() ? found->second.data.Get() : nullptr;
}

// ---- handing out and taking back

void ProjectilePool::Queue::Add(Projectile* projectile) {
    // Take only moves `first` forward, so used slots pile up at the front. They are dropped when
    // the vector is full, which makes room without new memory: with a capacity of 10 and `first`
    // at 4, six entries remain and the new one becomes the seventh.
    if (items.size() == items.capacity() && first > 0) {
        items.erase(items.begin(), items.begin() + std::ptrdiff_t(first));
        first = 0;
    }
    items.push_back(projectile);
}

Ref<Projectile> ProjectilePool::Queue::Take() { return Count() > 0 ? items[first++] : nullptr; }

Projectile* ProjectilePool::Get(int nameHash) {
    const auto found = kinds.find(nameHash);
    if (found == kinds.end() || !found->second.data) return nullptr;
    Kind& kind = found->second;
    Ref<Projectile> projectile;
    // Repeats because Take returns null for a shot that was destroyed while it rested. The loop
    // ends with a living shot, or with null if the queue is empty and no new shots can be made.
    while (!projectile) {
        if (kind.idle.Count() == 0) GenerateNewPoolObject(*kind.data, 10, true);
        if (kind.idle.Count() == 0) return nullptr;
        projectile = kind.idle.Take();
    }
    SwitchOn(*projectile, true);
    // The size before the push is the index of the new entry: with three shots in use, the fourth
    // gets place 3.
    projectile->placeInUse = int(inUse.size());
    inUse.push_back(projectile);
    return projectile.Get();
}

void ProjectilePool::BackToPool(Projectile& projectile) {
    if (projectile.placeInUse < 0) return;              // the projectile is already in the pool
    // Comes first, so that placeInUse is already -1 while the shot is being switched off. A second
    // return during that time ends at the check above and cannot queue the shot twice.
    Forget(projectile);
    SwitchOn(projectile, false);
    VaskUtil::SetParent(projectile.object, m_ProjectilePoolParent.Get());
    projectile.object->SetLocalPosition(Vec3(0));
    kinds[projectile.nameHash].idle.Add(&projectile);
}

void ProjectilePool::Forget(Projectile& projectile) {
    const int place = std::exchange(projectile.placeInUse, -1);
    // The upper bound matters after OnTeardown has emptied inUse: shots still in flight then hold
    // places that no longer exist.
    if (place < 0 || place >= int(inUse.size())) return;
    // Fills the gap with the last entry instead of shifting the rest. If place 1 of five is freed,
    // the shot from place 4 moves there and gets placeInUse 1. If the shot is itself the last, its
    // index has to stay -1, hence the comparison.
    inUse[std::size_t(place)] = inUse.back();
    if (Projectile* moved = inUse.back().Last(); moved != &projectile) moved->placeInUse = place;
    inUse.pop_back();
}

void ProjectilePool::LateTick() {
    while (!stranded.empty()) {
        const Ref<Projectile> projectile = stranded.back();
        stranded.pop_back();
        // Skips shots that have meanwhile been destroyed, returned or switched on again.
        if (projectile && projectile->placeInUse >= 0 && !projectile->object->IsActive()) projectile->ReturnToPool();
    }
}

int ProjectilePool::RestingCount() const {
    int count = 0;
    for (const auto& [nameHash, kind] : kinds) count += kind.idle.Count();
    return count;
}

void ProjectilePool::SwitchOn(Projectile& projectile, bool on) {
    // With keepActive only the component is switched, and the object stays active.
    if (projectile.keepActive) projectile.SetEnabled(on);
    else projectile.object->SetActive(on);
    Ref updates = UpdateManager::Instance();
    if (!updates) return;
    // The two handlers have update entries of their own. They have to follow the shot, or resting
    // shots would go on costing time in each frame.
    for (const UpdateHandle& node : {projectile.colliderHandler->updateListNode, projectile.healthHandler->updateListNode}) {
        if (on) updates->StartUpdating(node);
        else updates->StopUpdating(node);
    }
}

// ---- making shots

SceneObject* ProjectilePool::SourceOf(Kind& kind) {
    if (kind.source) return kind.source.Get();
    const std::string& path = kind.data->prefabPath;
    const SceneObject* prefab = ResourceUtil::LoadResourcePrefab(path);
    if (!prefab || !prefab->Get<Projectile>()) {
        engine::LogError("There is no projectile at \"", path, "\" for ", *kind.data);
        return nullptr;
    }
    kind.source = engine::Instantiate(prefab, prefabPool.Get());
    kind.source->name = prefab->name;
    Projectile& source = *kind.source->Get<Projectile>();
    // Either the prefab or the record can ask for keepActive. It is set on the source before any
    // copy is made, so the copies carry it, and SwitchOn relies on it.
    source.keepActive |= kind.data->keepActive;
    if (source.keepActive) source.SetEnabled(false);
    else kind.source->SetActive(false);

    // The effects for low quality are optional. They are attached once to the source, not to each
    // shot.
    if (source.useQualitySettings)
        if (const auto* effects = ResourceUtil::LoadResourcePrefab<ProjectileFxQualityData>(path + "_Fx_Lq"))
            source.SetupQualityFx(*engine::Instantiate(effects->object, prefabPool.Get())->Get<ProjectileFxQualityData>());
    return kind.source.Get();
}

int ProjectilePool::PlayerCount() {
    Ref global = GlobalController::Instance();
    // Counts at least one player, even if there is no controller or nobody has registered yet.
    return global ? std::max(global->RegisteredPlayerCount, 1) : 1;
}

bool ProjectilePool::GenerateProjectile(Kind& kind, bool activeAbilityShot) {
    // The limit concerns resting shots only. With 300 at rest no more are made, however many are
    // in flight; with 299 one more is.
    const SceneObject* source = kind.idle.Count() < MAX_POOLING_AMOUNT ? SourceOf(kind) : nullptr;
    if (!source) return false;
    SceneObject* copy = engine::Instantiate(source, m_ProjectilePoolParent.Get());
    copy->name = source->name;
    copy->SetLocalPosition(Vec3(0));

    Projectile& projectile = *copy->Get<Projectile>();
    // The qualified name runs exactly this set-up and bypasses overrides in the projectile
    // classes. No launch takes place here.
    projectile.VaskModularUnit::Initialize();
    projectile.colliderHandler->Initialize(kind.data->colliderData.value_or(ColliderData()), &projectile, true, false);
    // A shot that can be shot down counts as an aircraft, because the players' shots hit aircraft.
    if (kind.data->hitPoints > 0) projectile.colliderHandler->SetColliderType(ColliderType::AIRCRAFT);
    projectile.PoolingSetup(kind.data->hitPoints, kind.data->isFlyingLow);
    // BackToPool finds the queue by this hash, so it has to be the key under which the kind is
    // stored.
    projectile.nameHash = HashOf(*kind.data);
    projectile.dmgInfo.m_IsActiveAbility = activeAbilityShot;
    projectile.colliderHandler->DisableAllColliders(false);
    SwitchOn(projectile, false);
    kind.idle.Add(&projectile);
    return true;
}

int ProjectilePool::MissingOf(const Kind& kind, int count, bool addAll) {
    const int resting = kind.idle.Count();
    // For a count of 20: with 12 at rest 8 are made, with 20 at rest another 20, and with addAll
    // 20 in each case.
    return addAll || resting >= count ? count : count - resting;
}

// Returns whether shots have to be made in the middle of a fight, because the pool has run out of them. This can delay the frame,
// so the caller logs which kind was short.
bool ProjectilePool::IsShortage() const {
    Ref game = GameController::Instance();
    const LevelExecutionManager* timeline = game ? game->levelExecutionManager.Get() : nullptr;
    // While either index is still 0, making shots does not count as a shortage.
    return !generating.Blocked() && timeline && timeline->GetCurrentBlockIndex() >= 1 && timeline->GetCurrentElementIndex() >= 1;
}

// Returns a record's name for the log. The record of the blasts, which ReadProjectiles makes, has no folder.
static std::string DescriptionOf(const ProjectileData& record) {
    if (!record.DBItemSubFolder.empty() && !record.DBItemName.empty()) return record.DBItemSubFolder + record.DBItemName;
    return engine::ToText("-Code Generated- Name: ", record.DBItemName, "PrefabName: ", record.prefabName);
}

void ProjectilePool::GenerateNewPoolObject(ProjectileData& projectileData, int count, bool addAll, bool activeAbilityShot) {
    Initialize();
    // If another record with the same template was registered first, the kind keeps that one, and
    // the new shots get its hit points and colliders, not those of projectileData.
    Kind& kind = KindOf(projectileData);
    if (IsShortage()) engine::LogError("---ProjectilePool Needs More: ", DescriptionOf(projectileData), " ---");
    // Worked out once before the loop, because the number at rest grows with each shot. The loop
    // stops early at the pooling limit or if there is no template.
    const int missing = MissingOf(kind, count, addAll);
    kind.idle.Reserve(kind.idle.Count() + missing);
    for (int i = 0; i < missing && GenerateProjectile(kind, activeAbilityShot); ++i) {}
}

// The record is passed as a Ref by value, because the routine goes on after the caller's statement
// has ended and a plain reference might no longer be valid.
Routine ProjectilePool::GenerateNewPoolObjectAsync(Ref<ProjectileData> projectileData, int count, bool addAll,
                                                   bool activeAbilityShot) {
    Initialize();
    // This reference is held across frames. It stays valid when other kinds are added meanwhile,
    // because an unordered_map does not move its elements.
    Kind& kind = KindOf(*projectileData);
    for (int missing = MissingOf(kind, count, addAll); missing > 0 && GenerateProjectile(kind, activeAbilityShot); --missing) {
        // Goes on within the same frame until the time is used up, then waits for the next frame
        // and starts a new allowance. At least one shot is made between two waits.
        if (!limiter.LimitReached()) continue;
        co_await NextFrame();
        limiter.StartTimer(GlobalController::asyncLoadTimeLimit);
    }
}

// ---- clearing the screen of shots

template<class Condition>
void ProjectilePool::SimulateImpacts(const Condition& condition) {
    // Loops over a copy of the list. An impact can send a shot back to the pool, and Forget would
    // then reorder inUse in the middle of the loop.
    for (const Ref<Projectile>& projectile : projectilesInUse()) {
        // Shots that are already bursting or being cleaned up are left out, so that they do not
        // burst twice.
        if (!projectile || projectile->state == ProjectileState::IMPACT || projectile->state == ProjectileState::CLEANUP) continue;
        if (condition(*projectile)) projectile->SimulateImpact();
    }
}

static bool IsOneOf(const Projectile& projectile, ProjectilePool::Classes classes) {
    // typeid gives the real class of the shot, and it has to match exactly: a list with only
    // MissileMovement does not include a ClusterRocket. An empty list accepts all classes.
    return classes.empty() || std::ranges::any_of(classes, [&](const std::type_info* type) { return *type == typeid(projectile); });
}

void ProjectilePool::ClearScreenOfProjectiles(FACTION faction, Classes projectileTypes) {
    // The lambda copies the span, not the list behind it. That is enough, because SimulateImpacts
    // is done with it before this call returns.
    SimulateImpacts([=](const Projectile& shot) { return shot.faction == faction && IsOneOf(shot, projectileTypes); });
}

void ProjectilePool::ClearScreenOfOtherProjectiles(Classes projectileTypes) {
    SimulateImpacts([=](const Projectile& shot) { return shot.faction != FACTION::PLAYER && IsOneOf(shot, projectileTypes); });
}

} // namespace Vask
