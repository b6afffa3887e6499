#pragma once

#include "units/Capabilities.h"

#include <vector>

namespace Vask {

/// What an enemy aims at: a living unit of the friendly side. When that dies or leaves the playfield, the next candidate
/// takes its place. Decoys come before all candidates.
class FormationTarget : public engine::Living {
public:
    using Candidates = std::vector<Ref<IHasHealthHandler>>;

    FormationTarget() = default;        // has no target yet
    /// Prefers `target`, then the others in random order, and then the leader. If `target` is not among the others, the leader
    /// replaces the last of them.
    FormationTarget(IHasHealthHandler* target, Candidates others, IHasHealthHandler* leader);
    /// Prefers the candidates in this order. With `alwaysRandomTarget`, every frame shuffles them anew.
    FormationTarget(const Candidates& highPriorityList, const Candidates& lowPriorityList, bool alwaysRandomTarget);

    Ref<IHasHealthHandler> target;

    /// Returns the first candidate, even while it is dead or a decoy is the target.
    Ref<IHasHealthHandler> nonDecoytarget() const;
    void ExchangeTargets(Candidates newTargets) { targetList = std::move(newTargets); }
    /// Replaces the decoys. An empty list removes them.
    void SetDecoysRandomly(const Candidates& newDecoys);
    /// Returns whether the current target is a decoy.
    bool IsLured() const;
    /// Chooses the target anew. Does nothing outside of gameplay, such as in a cutscene.
    void UpdateTarget();

private:
    static Ref<IHasHealthHandler> FirstInReach(const Candidates& candidates);

    Candidates targetList;
    Candidates decoys;
    bool random = false;
};

} // namespace Vask
