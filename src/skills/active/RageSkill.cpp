#include "core/time/Waits.h"
#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "skills/effects/TemporaryEffectDisplay.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "wingmen/Wingman.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/ScreenFxCanvas.h"

#include <list>

namespace Vask {

/// All friends grow and hit harder, and are exhausted afterwards. Modifiers in the skill's record, in this order: factors for
/// damage and rate of fire, added critical chance; then, for the exhaustion, factors for rate of fire and speed, and the
/// duration in seconds.
class RageSkill final : public PilotActiveSkill {
public:
    RageSkill() : PilotActiveSkill(ActiveSkillType::OFFENSIVE, SkillPriority::HIGH) {}

    /// Ends rage and exhaustion for a pilot whom a curse has turned into a ghost (see Wingman). Nothing calls this, so the pilot
    /// keeps both until their time is over.
    void ChangeOnGhostification(const Wingman& ghostifiedWingman) {
        for (Squad& squad : rages)
            for (RageSkillData& one : squad) {
                if (one.wingman.Get() != &ghostifiedWingman) continue;
                one.phase.Undo();
                one.wingman = nullptr;
            }
    }

private:
    struct RageSkillData {
        Ref<Wingman> wingman;
        int slot = 0;
        Changes phase = {};
    };
    using Squad = std::vector<RageSkillData>;

    static Ref<ScreenFxCanvas> Screen() {
        Ref effects = ScreenEffects::Instance();
        return effects ? effects->backgroundFx : nullptr;
    }

    void SetupModifiers(const std::vector<float>&) override { rageDuration = duration; }

    void PostInitialization() override {
        if (triggerIcons.size() > 1) exhaustedIcons = SetupTemporaryEffects(triggerIcons[1], SkillEffects::slots);
        exhaustedEffects = {EffectTemplate(1), "ExhaustedEffect"};
        if (Screen() && effecSpecial.At(0)) fullScreenRageEffect = Screen()->SetFxObject(effecSpecial.ObjectAt(0), false, false, true);
    }

    Wingmen GetTargetForSkill() override { return LivingFriends(true); }

    void ApplyEffect(const Wingmen& targets) override {
        Squad squad;
        for (int i = 0; i < std::min(int(targets.size()), SkillEffects::slots); ++i) squad.push_back({targets[std::size_t(i)], i});
        Start(Rage(rages.insert(rages.end(), std::move(squad))));
    }

    Routine Rage(std::list<Squad>::iterator squad) {
        if (fullScreenRageEffect) Screen()->StartScreenEffect(fullScreenRageEffect.Get(), ScreenFxCanvas::UNTIL_ENDED);
        for (RageSkillData& one : *squad) StartEnrageEffect(one);
        co_await WaitOn(VaskTime::gameplayAndFX, rageDuration);

        if (fullScreenRageEffect) Screen()->EndScreenEffect(fullScreenRageEffect.Get());
        for (RageSkillData& one : *squad) {
            one.phase.Undo();
            if (one.wingman) StartExhaustEffect(one);
        }
        co_await WaitOn(VaskTime::gameplayAndFX, Value(5));

        for (RageSkillData& one : *squad) one.phase.Undo();
        rages.erase(squad);
    }

    void StartEnrageEffect(RageSkillData& one) {
        Wingman& wingman = *one.wingman;
        one.phase.Damage(wingman, Value(0));
        one.phase.FireRate(wingman, Value(1));
        one.phase.CritChance(wingman, Value(2));
        wingman.ChangeSize(1.25f, false);
        one.phase.OnUndo(one.wingman, [](Wingman& grown) { grown.ChangeSize(1, true); });
        Show(one, icon, effectAtPilot, SoundFxLabel::PilotSkill_Rage_On);
    }

    void StartExhaustEffect(RageSkillData& one) {
        one.phase.FireRate(*one.wingman, Value(3));
        one.phase.Speed(*one.wingman, Value(4));
        if (!one.wingman->alreadyDeadOrGone) Show(one, exhaustedIcons, exhaustedEffects, SoundFxLabel::PilotSkill_Rage_Off);
    }

    void Show(RageSkillData& one, const Displays& icons, SkillEffects& effects, SoundFxLabel sound) {
        if (one.slot < int(icons.size())) {
            const Ref<TemporaryEffectDisplay>& display = icons[std::size_t(one.slot)];
            DisplayIcon({display}, {one.wingman});
            one.phase.OnUndo(display, [](TemporaryEffectDisplay& shown) { shown.ResetEverything(); });
        }
        effects.Hold(one.phase, one.slot, *one.wingman, RelativeHeight::UNDER);
        PlaySound(sound, one.wingman.Get());
    }

    float rageDuration = 0;
    std::list<Squad> rages;         // the friends whom each use of the skill affects, until their exhaustion is over
    Displays exhaustedIcons;
    SkillEffects exhaustedEffects;
    Ref<SceneObject> fullScreenRageEffect;
};
SKILL(RAGE, RageSkill)

} // namespace Vask
