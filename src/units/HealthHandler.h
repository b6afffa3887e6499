#pragma once

#include "core/UpdateBase.h"
#include "engine/base/BlockCount.h"
#include "engine/object/Event.h"

namespace Vask {

/// A unit's health.
class HealthHandler : public UpdateBaseMono {
public:
    float hp = 0;
    float currentMaxHp = 0;
    float GetRealStartHp() const { return realStartHp; }
    bool IsDead() const { return false; }
    engine::Event<> OnHealUnit, OnDamagedUnit, OnRespawn;
    engine::Event<float> OnModifyHealth;

    /// Nothing hurts it while somebody asks for that.
    bool isImmortal() const { return immortality.Blocked(); }
    /// Adds a request, or takes one back.
    void SetImmortal(bool value);

private:
    float realStartHp = 0;
    engine::BlockCount immortality;
};

} // namespace Vask
