#pragma once

#include "units/Capabilities.h"

#include <vector>

namespace Vask {

/// What an enemy aims at: always one living unit of the friendly side, whoever that is at the moment. When that one dies or
/// leaves the playfield, the next candidate takes its place. Decoys come before all of them.
class FormationTarget : public engine::Living {
public:
    using Candidates = std::vector<Ref<IHasHealthHandler>>;

    FormationTarget() = default;        // nobody yet
    /// Prefers one, then the others in an order of their own, and the leader when there is nobody else.
    FormationTarget(IHasHealthHandler* target, Candidates others, IHasHealthHandler* leader);
    /// In this order, or in a new one in every frame.
    FormationTarget(const Candidates& highPriorityList, const Candidates& lowPriorityList, bool alwaysRandomTarget);

    Ref<IHasHealthHandler> target;

    /// The one that it prefers.
    Ref<IHasHealthHandler> nonDecoytarget() const;
    void ExchangeTargets(Candidates newTargets) { targetList = std::move(newTargets); }
    /// In an order of its own; an empty list takes them away.
    void SetDecoysRandomly(const Candidates& newDecoys);
    /// Whether it is a decoy that is aimed at now.
    bool IsLured() const;
    /// While the players fight; otherwise it keeps its last choice.
    void UpdateTarget();

private:
    static Ref<IHasHealthHandler> FirstInReach(const Candidates& candidates);

    Candidates targetList;
    Candidates decoys;
    bool random = false;
};

} // namespace Vask
