#pragma once

#include "core/time/VaskTime.h"
#include "database/units/DropData.h"
#include "missions/drops/QualityDisplayElement.h"
#include "world/effects/EffectsPool.h"

namespace engine {
class Animator;
class CanvasGroup;
class Image;
class RectTransform;
class Text;
}

namespace Vask {

class BitmapFontLabel;
class GradientMesh;
class StretchByContent;
enum class SkillLabel : std::int32_t;

/// Announces what crates have given, one thing after the other: medals pop up at the collector, everything else is a card in
/// the middle, during which the battle almost stands still. A blueprint stays until the player has read it.
class DisplayQualityCrateOrganizer : public Component, public IEffectPoolDisplay {
public:
    struct QualityDisplayItem {
        DropType itemType = DropType::NONE;
        std::vector<Ref<engine::Sprite>> itemSprites;       // one for each campaign, the Allies' first, or one for both
        TextKey itemLabel, itemDescription;
    };

    std::vector<QualityDisplayItem> displayItems;
    std::vector<Color> qualityLabelColors;
    Ref<engine::RectTransform> mainRectTransform, itemDescriptionBox;
    Ref<engine::Image> itemImageMedal, itemImageHiddenCoin, itemImageAircraft, itemImageDifficulty, itemImageSkill, itemBackground;
    Ref<BitmapFontLabel> itemAmountLabel;
    Ref<engine::Text> itemTitleLabel, itemDescriptionLabel;
    Ref<GradientMesh> itemTitleGradient;
    Ref<SceneObject> blueprintPaper;
    Ref<SceneObject> touchPrompt;                           // asks for a tap below the card; the HUD shows its own prompt, too
    Ref<SceneObject> touchShield;                           // catches taps until the card has gone: players often tap twice

    // The details below a blueprint.
    Ref<StretchByContent> contentStretcher;
    Ref<engine::CanvasGroup> itemAircraftInfoHolder, itemAircraftSkillBoxCanvasGroup;
    Ref<engine::CanvasGroup> itemAircraftValueIncreaseGroup1, itemAircraftValueIncreaseGroup2;
    Ref<engine::Text> itemAircraftInfoAttribute1, itemAircraftInfoValue1, itemAircraftInfoAttribute2, itemAircraftInfoValue2;
    Ref<engine::Text> itemAircraftInfoAbilityName, itemAircraftInfoAbilityDesc, itemAircraftValueIncrease1, itemAircraftValueIncrease2;

    /// Returns the running display, or one from the pool, which has to be given something to show. Null if the pool has none.
    static DisplayQualityCrateOrganizer* Take();
    /// Returns whether a card is shown. Other displays then keep out of the middle of the screen.
    static bool IsCardShown();
    // These queue something to be shown.
    void SetDisplayItem(const DropItem& dropItem, DropQuality dropQuality, int amount, Vec3 screenPos, int previousAircraftQuality, bool newUnlock);
    void SetDisplayForSkillDropItem(Vec3 screenPos, SkillLabel skillLabel, int skillRank);

    // ---- called by DropManager, which has the queue
    void ShowDisplayItem(std::shared_ptr<QualityDisplayElement> displayElement);
    /// Ends what a card does to the game: slow motion, a blocked timeline, a pause.
    void LetGameGoOn();
    std::shared_ptr<QualityDisplayElement> currentQualityElement;

    // ---- called by the animation clip
    void SetAnimationFinished();
    void ShowSkillTutorialHint();
    void DelayedBackToPool() { Start(AwaitEndFromNextFrame()); }
    void BackToPool();

    void SetPoolItem(EffectPoolItem* item) override;
    bool ActivatesItself() const override { return false; }
    void Tick() override;
    void OnTeardown() override { LetGameGoOn(); }

private:
    enum class Confirm : std::uint8_t { None, BeforePrompt, Prompted, Paused };

    void Queue(QualityDisplayElement element);
    void ShowPicture(const QualityDisplayElement& element) const;
    void ShowWords(const QualityDisplayElement& element) const;
    void ShowAttributes(const QualityDisplayElement& element);
    Routine ShowItemValueIncrease(float value1, float value2);
    Routine GoOnWhenRead();
    Routine AwaitEndFromNextFrame();

    void HoldGame(const QualityDisplayElement& card);
    void AwaitConfirm();
    void ShowPrompt(bool show) const;
    void EndConfirm();

    EffectPoolItemRef poolItem;
    Ref<engine::Animator> myAnimator;
    std::vector<Ref<engine::ParticleSystem>> myParticleSystems;
    TimeScaleChangeTask gameplayTimeChange, playerTimeChange, timelineChange;       // null unless a card is shown
    RoutineHandle gains;
    bool waitingForBackToPool = false;
    bool animationFinished = false;             // the clip is halted: for 2 s, or for a blueprint until a player confirms
    Confirm qualityAircraftDropItemState = Confirm::None;
    float inputWaitingTimer = 0;                // seconds until the next step towards the confirmation
};

} // namespace Vask
