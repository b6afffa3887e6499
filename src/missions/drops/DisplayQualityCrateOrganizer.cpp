/*
 * Turns drops into elements, queues them at the drop manager and shows them one by one on a single
 * pooled display. ShowDisplayItem starts the clip and fills in picture, words and attributes; for
 * a card, HoldGame also slows the battle and blocks the timeline until LetGameGoOn undoes both.
 * Tick keeps the clip at real-time pace and leads a blueprint through its confirmation, while the
 * clip's events halt it and finally call BackToPool. That asks for the next element and gives up
 * the display when none follows. A set gameplayTimeChange marks that a card is holding the game.
 */
#include "missions/drops/DisplayQualityCrateOrganizer.h"

#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "core/types/SkillLabel.h"
#include "database/GlobalData.h"
#include "database/levels/LevelData.h"
#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "frontend/widgets/ControlTextsHandler.h"
#include "frontend/widgets/LayoutHelpers.h"
#include "hud/HUDManager.h"
#include "hud/buttons/SpecialAbilityButton.h"
#include "hud/labels/BitmapFontLabel.h"
#include "hud/labels/GameplayInfoHandler.h"
#include "hud/labels/GradientMesh.h"
#include "hud/player/HUD_PlayerUI_Element.h"
#include "level/timeline/EventDataPreloader.h"
#include "level/timeline/LevelExecutionManager.h"
#include "missions/drops/DropManager.h"
#include "save/profile/UserProfile.h"
#include "skills/pilot/PilotSystem.h"
#include "story/cutscenes/SkipHandler.h"
#include "story/dialogue/DialogueBox.h"
#include "story/text/Language.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/VignetteOverlay.h"

#include <map>

namespace Vask {

using QualityDisplayItem = DisplayQualityCrateOrganizer::QualityDisplayItem;
FIELDS(QualityDisplayItem, void, itemType, itemSprites, itemLabel, itemDescription)
FIELDS(DisplayQualityCrateOrganizer, Component, displayItems, qualityLabelColors, mainRectTransform, itemDescriptionBox, itemImageMedal,
       itemImageHiddenCoin, itemImageAircraft, itemImageDifficulty, itemImageSkill, itemBackground, itemAmountLabel, itemTitleLabel,
       itemDescriptionLabel, itemTitleGradient, blueprintPaper, touchPrompt, touchShield, itemAircraftInfoHolder, itemAircraftSkillBoxCanvasGroup,
       itemAircraftValueIncreaseGroup1, itemAircraftValueIncreaseGroup2, itemAircraftInfoAttribute1, itemAircraftInfoValue1,
       itemAircraftInfoAttribute2, itemAircraftInfoValue2, itemAircraftInfoAbilityName, itemAircraftInfoAbilityDesc,
       itemAircraftValueIncrease1, itemAircraftValueIncrease2, contentStretcher)
METHODS(DisplayQualityCrateOrganizer, SetAnimationFinished, ShowSkillTutorialHint, DelayedBackToPool, BackToPool)

void DisplayQualityCrateOrganizer::SetPoolItem(EffectPoolItem* item) {
    poolItem = item;
    myAnimator = object->GetInChildren<engine::Animator>(engine::WithInactive);
    // Stays off until ShowDisplayItem, so that the clip raises no events while there is no element
    // to show.
    myAnimator->SetEnabled(false);
    for (auto* particles : object->GetAllInChildren<engine::ParticleSystem>(engine::WithInactive)) myParticleSystems.push_back(particles);
}

DisplayQualityCrateOrganizer* DisplayQualityCrateOrganizer::Take() {
    Ref game = GameController::Instance();
    // A running display is handed out again, so new drops line up behind the current one instead
    // of covering it.
    if (Ref running = game->dropManager->currentDisplay) return running.Get();
    Ref pool = EffectsPool::Instance();
    // The display lies over the whole HUD. Otherwise dialogue and labels, which stop with the game, would cover a blueprint.
    const EffectPoolItemRef item = pool && game->hudManager ? pool->Get(FXPoolDict::FX_Display_Quality, game->hudManager->object, false) : nullptr;
    return item ? item->effectComponent.As<DisplayQualityCrateOrganizer>().Get() : nullptr;
}

bool DisplayQualityCrateOrganizer::IsCardShown() {
    Ref game = GameController::Instance();
    const DisplayQualityCrateOrganizer* running = game && game->dropManager ? game->dropManager->currentDisplay.Get() : nullptr;
    // HoldGame sets the time change and LetGameGoOn clears it, so a running medal gives false.
    return running && running->gameplayTimeChange;
}

// ---- pictures and texts of what was given

static std::vector<std::string> StringsOf(AircraftAttributes attributes) {
    // A label of -1 stands for no ability; the skill data are then not looked up and null is
    // passed on.
    const bool hasAbility = attributes.specialAbilityID != SkillLabel(-1);
    return attributes.GetAttributeStrings(hasAbility ? PilotSystem::Instance()->GetSpecificSkillData(attributes.specialAbilityID) : nullptr);
}

// Returns the attributes' values by name, because GetAttributeValues has another order than GetAttributeStrings.
static std::map<std::string, float> ValuesByName(const AircraftAttributes& attributes) {
    const std::vector<float> values = attributes.GetAttributeValues();
    std::map<std::string, float> byName;
    // Pairs names and values by position, so both lists must have the same order and there must be
    // a value for each attribute.
    for (std::size_t i = 0; const auto& attribute : attributes.GetAttributes()) byName[attribute.attributeName] = values[i++];
    return byName;
}

// Returns by how much the two attributes on a blueprint's card have risen, in the order of their texts. New attributes have 0.
static std::array<float, 2> GainsBetween(const AircraftAttributes& before, const AircraftAttributes& now) {
    // The texts alternate: name, value, name, value, then the ability. The names are therefore at
    // 0 and 2, and at least three strings are needed.
    const std::vector<std::string> names = StringsOf(now);
    const std::map<std::string, float> oldValues = ValuesByName(before), newValues = ValuesByName(now);
    std::array<float, 2> gains{};
    for (std::size_t place = 0; place < gains.size(); ++place) {
        const auto old = oldValues.find(names[2 * place]);
        // A value that went from 3 to 4.5 gives 1.5. A name missing from the old values keeps 0,
        // which ShowItemValueIncrease takes as nothing to show.
        if (old != oldValues.end()) gains[place] = newValues.at(old->first) - old->second;
    }
    return gains;
}

// Overwrites the general blueprint look that SetDisplayItem has filled in. If the aircraft is
// unknown, that look stays.
static void DescribeBlueprint(QualityDisplayElement& element, const DropItem& item, int previousQuality, bool newUnlock) {
    const auto& all = UserProfile::Instance()->preloadedAircraftData;
    const auto aircraft = std::ranges::find(all, item.itemID, &DatabaseOrganizer::AbstractAircraftData::DatabaseID);
    if (aircraft == all.end()) return;
    // An equal or lower quality is no rise: the card then has the plain blueprint text and no
    // gains.
    const bool hasRisen = previousQuality < int(item.itemQuality);
    element.elementSprite = aircraft->AircraftDropIcon ? aircraft->AircraftDropIcon : aircraft->AircraftMenuIcon;
    element.elementLabel = "T_DROP_AIRCRAFT_BLUEPRINT";
    // A first unlock also counts as a rise in quality, but there is nothing yet that was upgraded,
    // so it keeps the plain text.
    element.elementDescription = hasRisen && !newUnlock ? "T_DROP_AIRCRAFT_QUALITYUPGRADE_DESC" : "T_DROP_AIRCRAFT_BLUEPRINT_DESC";
    element.elementQuality = item.itemQuality;
    const std::vector<AircraftAttributes>& qualities = aircraft->AircraftQualityAttributes;
    // This check also covers the index of the previous quality below, which is used only if it is
    // lower than the new one. It must not be negative, though.
    if (std::size_t(item.itemQuality) >= qualities.size()) return;
    const AircraftAttributes& now = qualities[std::size_t(item.itemQuality)];
    element.attributeStrings = StringsOf(now);
    if (hasRisen) element.attributeGains = GainsBetween(qualities[std::size_t(previousQuality)], now);
}

void DisplayQualityCrateOrganizer::SetDisplayItem(const DropItem& dropItem, DropQuality dropQuality, int amount, Vec3 screenPos,
                                                  int previousAircraftQuality, bool newUnlock) {
    QualityDisplayElement element;
    element.elementQuality = dropQuality;
    element.elementDropType = dropItem.dropType;
    element.elementScreenPos = screenPos;
    const auto look = std::ranges::find(displayItems, dropItem.dropType, &QualityDisplayItem::itemType);
    // A type without an entry still takes its turn in the queue, but with no picture, words or
    // amount.
    if (look == displayItems.end()) return Queue(std::move(element));

    const auto side = std::size_t(GameController::Instance()->currentLevelData->campaignSide);
    // With a single picture both campaigns get it: side 1 is not below size 1, so index 0 is
    // taken.
    if (!look->itemSprites.empty()) element.elementSprite = look->itemSprites[side < look->itemSprites.size() ? side : 0];
    element.elementLabel = look->itemLabel;
    element.elementDescription = look->itemDescription;
    if (!element.IsCard()) element.elementAmountLabel = engine::ToText("x ", amount);
    // Has to follow the general texts and picture, because it replaces them.
    if (dropItem.dropType == DropType::AIRCRAFT_BLUEPRINT) DescribeBlueprint(element, dropItem, previousAircraftQuality, newUnlock);
    Queue(std::move(element));
}

void DisplayQualityCrateOrganizer::SetDisplayForSkillDropItem(Vec3 screenPos, SkillLabel skillLabel, int skillRank) {
    QualityDisplayElement element;
    element.elementQuality = DropQuality::PURPLE;
    element.elementDropType = DropType::SKILL_UNLOCK;
    element.elementScreenPos = screenPos;
    if (const auto* skill = PilotSystem::Instance()->GetSpecificSkillData(skillLabel)) {
        // Ranks count from 1, so rank 1 reads entry 0. Rank 0 becomes -1, which wraps to a huge
        // unsigned number, fails the size check below and leads to the base description.
        const auto rank = std::size_t(skillRank - 1);
        const bool rankTells = rank < skill->skillRanks.size() && !skill->skillRanks[rank].skillDescriptionMenuRank.empty();
        element.elementLabel = skill->skillNameMenuBase;
        element.elementDescription = rankTells ? skill->skillRanks[rank].skillDescriptionMenuRank : skill->skillDescriptionMenuBase;
        // Prefers the icon the skill has on its button and falls back to the one in the menu.
        element.elementSprite = skill->buttonIconsBase.empty() ? skill->menuIconBase : skill->buttonIconsBase.front();
    }
    Queue(std::move(element));
}

// The element is moved into shared ownership, because it may wait in the queue long after the
// caller has returned.
void DisplayQualityCrateOrganizer::Queue(QualityDisplayElement element) {
    GameController::Instance()->dropManager->EnqueueDisplayFx(std::make_shared<QualityDisplayElement>(std::move(element)), *this);
}

// ---- showing it

void DisplayQualityCrateOrganizer::ShowDisplayItem(std::shared_ptr<QualityDisplayElement> displayElement) {
    // Kept for as long as the clip runs, because its events ask what kind of element is being
    // shown.
    currentQualityElement = std::move(displayElement);
    const QualityDisplayElement& element = *currentQualityElement;
    myAnimator->SetEnabled(true);
    myAnimator->Play();
    // The same display may show several elements in a row, so the clip has to be rewound from its
    // last pose.
    myAnimator->ShowPoseAt(0);
    for (const Ref<engine::ParticleSystem>& particles : myParticleSystems) particles->Restart(false);
    // Lets the clip's end through once; BackToPool clears this again.
    waitingForBackToPool = true;
    ShowPicture(element);
    ShowWords(element);
    ShowAttributes(element);
    // Cards have full size in the middle of the screen; a medal has half of it, at the place where
    // it was collected.
    object->SetLocalScale(element.IsCard() ? 1 : 0.5f);
    if (element.IsCard()) HoldGame(element);
    else object->SetPosition(Vec3(Vec2(element.elementScreenPos), 0));
}

void DisplayQualityCrateOrganizer::ShowPicture(const QualityDisplayElement& element) const {
    using enum DropType;
    const std::pair<DropType, engine::Image*> images[] = {
        {MEDAL, itemImageMedal.Get()},           {AIRCRAFT_BLUEPRINT, itemImageAircraft.Get()}, {UPGRADE_COIN, itemImageHiddenCoin.Get()},
        {DIFFICULTY, itemImageDifficulty.Get()}, {SKILL_UNLOCK, itemImageSkill.Get()}};
    for (const auto& [type, image] : images) {
        // At most one image is on. Whatever is not a card uses the medal's image, whatever its
        // type, and an element without a sprite turns all of them off.
        const bool isShown = element.elementSprite && type == (element.IsCard() ? element.elementDropType : MEDAL);
        image->object->SetActive(isShown);
        if (isShown) image->sprite = element.elementSprite;
    }
    blueprintPaper->SetActive(element.elementDropType == AIRCRAFT_BLUEPRINT);
    itemBackground->color = DropManager::GetDropQualityColor(element.elementQuality);
    itemAmountLabel->SetLabel(element.elementAmountLabel);
}

void DisplayQualityCrateOrganizer::ShowWords(const QualityDisplayElement& element) const {
    itemDescriptionBox->object->SetActive(!element.elementLabel.empty());
    // The old texts may stay, because the box around them is hidden.
    if (element.elementLabel.empty()) return;
    const std::string level = engine::ToText(EventDataPreloader::Instance()->globalData->GetCurrentLevelNumber());
    // The lowest quality, 0, shares the name of level 1.
    const std::string quality = Language::Get(engine::ToText("T_QUALITY_LEVEL_", std::max(int(element.elementQuality), 1)));
    // A text without the placeholder COINID is not affected by the level number.
    itemTitleLabel->text = Language::GetStringWithParams(element.elementLabel, {{"COINID", level}});
    itemDescriptionLabel->text = Language::GetStringWithParams(element.elementDescription, {{"QUALITY", quality}});
    itemTitleGradient->effectGradient = DropManager::GetDropQualityGradient(element.elementQuality);
}

void DisplayQualityCrateOrganizer::ShowAttributes(const QualityDisplayElement& element) {
    const std::vector<std::string>& strings = element.attributeStrings;
    std::size_t index = 0;
    // The order must match that of the attribute strings: two pairs of name and value, then the
    // ability's name and description.
    for (const Ref<engine::Text>& text : {itemAircraftInfoAttribute1, itemAircraftInfoValue1, itemAircraftInfoAttribute2, itemAircraftInfoValue2,
                                          itemAircraftInfoAbilityName, itemAircraftInfoAbilityDesc}) {
        // Missing strings empty their label, so nothing remains of a blueprint shown before on the
        // same display.
        text->text = index < strings.size() ? strings[index] : "";
        text->color = qualityLabelColors.at(std::size_t(element.elementQuality));
        text->object->SetActive(!text->text.empty());
        ++index;
    }
    // Also hides the holder if there are no strings at all, since all_of is true for an empty
    // list.
    itemAircraftInfoHolder->alpha = std::ranges::all_of(strings, &std::string::empty) ? 0 : 1;
    itemAircraftSkillBoxCanvasGroup->object->SetActive(!itemAircraftInfoAbilityName->text.empty());
    contentStretcher->UpdateSizeByContentWithDelay();
    // An earlier run that is still going would scale and hide the new card's gains.
    Stop(gains);
    gains = Start(ShowItemValueIncrease(element.attributeGains[0], element.attributeGains[1]));
}

// Pops up the gains beside the attributes: after half a second they grow to 1.1 times their size,
// settle at 1 and vanish a second later, 2.25 seconds in all. It runs on UI time, which HoldGame
// doesn't slow.
Routine DisplayQualityCrateOrganizer::ShowItemValueIncrease(float value1, float value2) {
    // The comparison gives 1 or 0, so a group without a gain stays invisible through the whole
    // animation.
    itemAircraftValueIncreaseGroup1->alpha = value1 != 0;
    itemAircraftValueIncreaseGroup2->alpha = value2 != 0;
    if (value1 == 0 && value2 == 0) co_return;
    // Rounds to one decimal: 1.26 becomes 12.6, then 13, then 1.3. This also removes the noise of
    // subtracting floats.
    itemAircraftValueIncrease1->text = engine::ToText(std::round(value1 * 10) / 10);
    itemAircraftValueIncrease2->text = engine::ToText(std::round(value2 * 10) / 10);
    const auto scale = [this](float size) {
        itemAircraftValueIncrease1->object->SetLocalScale(size);
        itemAircraftValueIncrease2->object->SetLocalScale(size);
    };
    // Hidden by size during the wait, because the groups are already opaque.
    scale(0);
    co_await WaitForSecondsUnslowed(0.5f);
    for (Tween grow(VaskTime::generalUITimeInfo, 0.5f); grow; co_await grow.Next()) scale(1.1f * grow.Part());
    for (Tween settle(VaskTime::generalUITimeInfo, 0.25f); settle; co_await settle.Next()) scale(engine::Lerp(1.1f, 1.0f, settle.Part()));
    co_await WaitForSecondsUnslowed(1);
    itemAircraftValueIncreaseGroup1->alpha = itemAircraftValueIncreaseGroup2->alpha = 0;
}

// ---- the game waits for a card

static VignetteOverlay* RewardFrame() {
    Ref effects = ScreenEffects::Instance();
    return effects ? effects->vignetteOverlay.Get() : nullptr;
}

// Shows or hides the dialogue box. It gives way to blueprints, whose text reaches down to it.
static void ShowRadio(bool isShown) {
    Ref game = GameController::Instance();
    if (game && game->hudManager && game->hudManager->dialogueBox) game->hudManager->dialogueBox->object->Get<engine::CanvasGroup>()->alpha = isShown;
}

// Each change made here has its counterpart in LetGameGoOn. That has to run before another card is
// held, or the tasks kept below would be overwritten and could no longer be ended.
void DisplayQualityCrateOrganizer::HoldGame(const QualityDisplayElement& card) {
    constexpr float crawl = 0.01f;
    const bool isBlueprint = card.elementDropType == DropType::AIRCRAFT_BLUEPRINT;
    // Blueprints sit higher to make room for the details below them, and purple ones higher still.
    mainRectTransform->SetAnchoredPosition3D({0, !isBlueprint ? 0 : card.elementQuality == DropQuality::PURPLE ? 150 : 100, 0});
    // At a scale of 0.01 a second of battle would take 100 seconds. The task is kept because the
    // clock needs it to end the change.
    gameplayTimeChange = VaskTime::gameplayAndFX.ChangeTimeScale(crawl, 0, -1);
    playerTimeChange = VaskTime::player.ChangeTimeScale(crawl, 0, -1);
    timelineChange = VaskTime::levelExecution.ChangeTimeScale(crawl, 0, -1);        // or it would run ahead of the dialogue
    GameController::Instance()->levelExecutionManager->BlockExecution(true);
    if (VignetteOverlay* frame = RewardFrame()) {
        if (auto* stars = frame->GetVignetteFx(VignetteType::SPECIALFXFRAME)) stars->startColor = DropManager::GetDropQualityFXColor(card.elementQuality);
        frame->StartVignette(VignetteType::SPECIALFXFRAME);
        frame->ShowSpecialBackground(true);
    }
    // Other cards stay at Confirm::None and go on by themselves, through GoOnWhenRead.
    if (!isBlueprint) return;
    ShowRadio(false);
    qualityAircraftDropItemState = Confirm::BeforePrompt;
    // Gives the player a second with the card before the prompt appears.
    inputWaitingTimer = 1;
}

// Managers may be gone, because this is also called while the scene is destroyed.
void DisplayQualityCrateOrganizer::LetGameGoOn() {
    // Nothing is held, as with a medal or on a second call. This makes it harmless to call from
    // OnTeardown at any time.
    if (!gameplayTimeChange) return;
    // Comes first so that a pause set for the confirmation is lifted along with the slow motion.
    EndConfirm();
    if (touchShield) touchShield->SetActive(false);
    ShowRadio(true);
    // The exchange clears the member in the same step, which also makes IsCardShown false.
    VaskTime::gameplayAndFX.EndModification(std::exchange(gameplayTimeChange, nullptr));
    VaskTime::player.EndModification(std::exchange(playerTimeChange, nullptr));
    VaskTime::levelExecution.EndModification(std::exchange(timelineChange, nullptr));
    if (Ref game = GameController::Instance(); game && game->levelExecutionManager) game->levelExecutionManager->BlockExecution(false);
    if (VignetteOverlay* frame = RewardFrame()) frame->ShowSpecialBackground(false);
}

static bool HasAnotherScreenTakenOver() {
    using enum GameState;
    static constexpr GameState screens[] = {CONTINUE_SCREEN, GAME_OVER, GAME_OVER_SCREEN, RESULTS_SCREEN, INBETWEEN_LEVEL};
    return std::ranges::count(screens, GameController::Instance()->currentGameState()) > 0;
}

void DisplayQualityCrateOrganizer::Tick() {
    Ref game = GameController::Instance();
    // A display that is resting in the pool, or is no longer the current one, has nothing to do.
    if (!game || game->dropManager->currentDisplay != this) return;
    if (HasAnotherScreenTakenOver()) {
        // The clip's end is not awaited here, since the card would lie over the other screen.
        game->dropManager->ClearDisplayFx(*this);
        return EffectsPool::Instance()->BackToPool(poolItem, false);
    }
    // No blueprint asks to be confirmed while the pause menu is open, otherwise that menu could not be left.
    if (qualityAircraftDropItemState != Confirm::None && game->currentGameState() != GameState::PAUSED) AwaitConfirm();
    // The clip keeps its own pace, whatever slows the game or speeds it up.
    const float step = engine::Time::deltaTime;
    // The animator moves by scaled time. With a real step of 0.02 s and a scaled one of 0.005 s,
    // the speed becomes 4 and the clip still advances 0.02 s. A scaled step of 0 would divide by
    // zero, so the clip stands still then.
    myAnimator->speed = animationFinished || step <= 0 ? 0 : engine::Time::unscaledDeltaTime / step;
}

// Runs each frame for a blueprint and moves it from BeforePrompt to Prompted to Paused, with a
// wait before each step. Input is asked for only in the last state.
void DisplayQualityCrateOrganizer::AwaitConfirm() {
    GameplayInfoHandler::Instance()->qualityDisplayActive = true;
    // Once it has run out, the timer stays at or below 0, so the last branch is reached each frame
    // until something sets it again.
    if ((inputWaitingTimer -= VaskTime::generalUITimeInfo.deltaTime) > 0) return;
    Ref skip = SkipHandler::Instance();
    if (GameplayInfoHandler::Instance()->tutorialBoxActive || (skip && skip->m_ShowSkippingText)) {
        // A tutorial box or the skip text comes first: the state stays as it is and the wait
        // starts anew.
        inputWaitingTimer = 1;
    } else if (qualityAircraftDropItemState == Confirm::BeforePrompt) {
        // A second wait, so that a tap made just as the prompt appears doesn't confirm the card
        // unread.
        inputWaitingTimer = 1;
        qualityAircraftDropItemState = Confirm::Prompted;
        ShowPrompt(true);
        touchShield->SetActive(true);
    } else {
        qualityAircraftDropItemState = Confirm::Paused;
        // From here the game stops fully instead of crawling. EndConfirm lifts the pause.
        if (!VaskTime::isPaused) VaskTime::SetPause(true);
        if (GameController::Instance()->GetAnyInputStarted()) EndConfirm();
    }
}

// Checks each object on the way, because EndConfirm also comes here while the scene is being
// destroyed.
void DisplayQualityCrateOrganizer::ShowPrompt(bool show) const {
    if (touchPrompt) touchPrompt->SetActive(show);
    Ref game = GameController::Instance();
    if (Ref prompts = game && game->hudManager ? game->hudManager->controlTextsHandler : nullptr)
        prompts->ShowRightButtons(show, {{Language::Get("T_BUTTON_CONFIRM")}, {ButtonType::ACTION_A}});
}

// Ends the confirmation from whichever state it has reached and lets a halted clip run on to its
// end. A further call finds None and so neither hides the prompt nor ends a pause again.
void DisplayQualityCrateOrganizer::EndConfirm() {
    const Confirm reached = std::exchange(qualityAircraftDropItemState, Confirm::None);
    // Tick works out the clip's speed from this flag, so the clip starts moving again with the
    // next one.
    animationFinished = false;
    // Relies on the order of the enum: Paused comes after Prompted, and the prompt is visible in
    // both.
    if (reached >= Confirm::Prompted) ShowPrompt(false);
    if (reached == Confirm::Paused) VaskTime::SetPause(false);
    if (Ref info = GameplayInfoHandler::Instance()) info->qualityDisplayActive = false;
}

// ---- called by the animation clip

void DisplayQualityCrateOrganizer::SetAnimationFinished() {
    // A medal's clip runs through without a halt.
    if (!currentQualityElement->IsCard()) return;
    animationFinished = true;
    // Stops the clip at once instead of with the next Tick, which could let it run past this pose.
    myAnimator->speed = 0;
    // A blueprint waits for EndConfirm instead. If it was confirmed before the clip got here, its
    // state is None again and it halts for two seconds like other cards.
    if (qualityAircraftDropItemState == Confirm::None) Start(GoOnWhenRead());
}

Routine DisplayQualityCrateOrganizer::GoOnWhenRead() {
    // Has to be real time: the battle's clocks are slowed to a hundredth while the card is shown.
    co_await WaitForSecondsUnslowed(2);
    animationFinished = false;
}

void DisplayQualityCrateOrganizer::ShowSkillTutorialHint() {
    const auto& corners = GameController::Instance()->hudManager->hudPlayerElements;
    // The hint points at the skill button of the first HUD element, so it needs at least one.
    if (currentQualityElement->elementDropType != DropType::SKILL_UNLOCK || corners.empty()) return;
    GameplayInfoHandler::Instance()->EnqueueInfoLabel(GameplayInfoLabelType::UI_ACTIVE_SKILL, corners.front()->skillButton->object, CanvasType::UIFX,
                                                      LineDrawDirection::RIGHT_TOP, 0);
}

Routine DisplayQualityCrateOrganizer::AwaitEndFromNextFrame() {
    co_await NextFrame();
    // Arms BackToPool again, which disarms itself when it accepts a call.
    waitingForBackToPool = true;
}

void DisplayQualityCrateOrganizer::BackToPool() {
    // Accepts one call for each time the flag was set, so a repeated event can't remove the next
    // element from the queue.
    if (!poolItem || !std::exchange(waitingForBackToPool, false)) {
        // Even a refused call ends the confirmation, or the game could stay paused behind the
        // card.
        EndConfirm();
        return engine::LogError("BACK TO POOL @ DisplayQualityCrateOrganizer NEEDS FIX FOR NEW SYSTEM!");
    }
    Ref drops = GameController::Instance()->dropManager;
    // The member is emptied before the call, because the manager may show the next element on this
    // same display and set it anew.
    drops->DequeueDisplayFx(std::exchange(currentQualityElement, nullptr), *this);
    // With a current display still set, this one remains in use and must not go back to the pool.
    if (!drops->currentDisplay) EffectsPool::Instance()->BackToPool(poolItem, false);
}

} // namespace Vask
