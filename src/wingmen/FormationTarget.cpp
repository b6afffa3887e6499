/*
 * Keeps an ordered list of candidates and a separate list of decoys, and picks the target from
 * them. UpdateTarget takes the first decoy in reach, then the first candidate in reach, then the
 * last candidate whatever its condition. The target does not follow events by itself: it changes
 * when UpdateTarget runs, which SetDecoysRandomly also calls.
 */
#include "wingmen/FormationTarget.h"

#include "core/VaskUtil.h"
#include "flow/game/GlobalController.h"
#include "world/camera/BattleArea.h"

namespace Vask {

FormationTarget::FormationTarget(IHasHealthHandler* target, Candidates others, IHasHealthHandler* leader)
    : target(target), targetList{target} {
    const std::size_t count = others.size() + 1;
    std::erase(others, this->target);
    VaskUtil::Shuffle(others);
    targetList.insert(targetList.end(), others.begin(), others.end());
    // Keeps the list at one more than the given `others`. For target B and others A, B, C, the
    // list B, C, A grows by an empty place for the leader. For target D it is already full, and
    // the leader replaces the last one.
    targetList.resize(count);
    targetList.back() = leader;
}

FormationTarget::FormationTarget(const Candidates& highPriorityList, const Candidates& lowPriorityList, bool alwaysRandomTarget)
    : targetList(highPriorityList), random(alwaysRandomTarget) {
    targetList.insert(targetList.end(), lowPriorityList.begin(), lowPriorityList.end());
    if (!targetList.empty()) target = targetList.front();
}

Ref<IHasHealthHandler> FormationTarget::nonDecoytarget() const {
    const auto found = std::ranges::find_if(targetList, [](const Ref<IHasHealthHandler>& candidate) { return bool(candidate); });
    return found == targetList.end() ? nullptr : *found;
}

void FormationTarget::SetDecoysRandomly(const Candidates& newDecoys) {
    decoys = newDecoys;
    VaskUtil::Shuffle(decoys);
    UpdateTarget();
}

bool FormationTarget::IsLured() const { return std::ranges::count(decoys, target) > 0; }

Ref<IHasHealthHandler> FormationTarget::FirstInReach(const Candidates& candidates) {
    Ref battleArea = BattleArea::Instance();
    const auto found = std::ranges::find_if(candidates, [&](const Ref<IHasHealthHandler>& unit) {
        // Without a battle area nobody counts as in reach, and UpdateTarget falls back to the last
        // candidate.
        return unit && unit->GetCurrentHealth() > 0 && unit->transform()->IsActive() && battleArea &&
               battleArea->IsInsideBattleAreaExtended(unit->transform()->Position());
    });
    return found == candidates.end() ? nullptr : *found;
}

void FormationTarget::UpdateTarget() {
    Ref global = GlobalController::Instance();
    if (!global || global->InternalCurrentGameState != GameState::GAMEPLAY) return;
    if (const Ref decoy = FirstInReach(decoys)) {
        target = decoy;
        return;
    }
    // Reorders the list itself, so the last candidate, used below when nobody is in reach, is then
    // a random one too.
    if (random) VaskUtil::Shuffle(targetList);
    if (const Ref candidate = FirstInReach(targetList)) target = candidate;
    else if (!targetList.empty()) target = targetList.back();
}

} // namespace Vask
