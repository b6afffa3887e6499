#pragma once

#include "units/Capabilities.h"

#include <vector>

namespace Vask {

/// What an enemy aims at: a living unit of the friendly side. When that dies or leaves the playfield, the next candidate
/// takes its place. Decoys come before all candidates. If none is left, the last candidate is the target, though dead or gone.
class FormationTarget : public engine::Living {
public:
    using Candidates = std::vector<Ref<IHasHealthHandler>>;

    FormationTarget() = default;        // has no target yet
    /// Prefers `target`, then `others` in random order, and then `leader`. If `target` is not one of `others`, leaves out one of
    /// `others` at random.
    FormationTarget(IHasHealthHandler* target, Candidates others, IHasHealthHandler* leader);
    /// Prefers the units of the first list, then those of the second, in the order of the lists. With `alwaysRandomTarget`, every
    /// UpdateTarget shuffles all of them together.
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
