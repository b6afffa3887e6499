/*
 * Takes effects from a pool and returns them by hand, by timer or by fading, and checks which copy
 * comes out, how many wait and what is logged. The pool reads its table and its template from
 * resources that the fixture builds in memory. Filling, shrinking and loading are started on the
 * pool and need a few frames, so the tests step before they count. Several tests destroy the ship
 * that carries the effects, which takes the attached copies with it while the pool still holds
 * their items.
 */
#include "world/effects/EffectsPool.h"

#include "core/update/UpdateManager.h"
#include "engine/particles/ParticleSystem.h"
#include "support/game/TestResources.h"
#include "flow/game/GlobalController.h"
#include "support/SceneTest.h"
#include "world/camera/ALTITUDE.h"
#include "world/layers/LayerManager.h"

using namespace Vask;
using engine::Data;

namespace {

// Its renderers are collected once, here in the constructor, before an effect is attached. The
// altitude is fixed at LOW and setting it does nothing, so a change of layer in the test comes
// from the sorting calls alone.
struct Carrier : IHaveRenderer, engine::Living {
    explicit Carrier(SceneObject* object) { LayerManager::SetupBaseRenderers(*this, object); }
    ALTITUDE* Altitude() const override { return &ALTITUDE::LOW; }
    void SetAltitude(ALTITUDE*) override {}
};

class EffectsPoolTest : public SceneTest {
protected:
    EffectsPoolTest() {
        // Two copies of the effect, and three more for each further player. Each has a system of 2 s whose particles live 0.5 s,
        // and one of 1 s whose particles live 3 s.
        const auto particles = [](float duration, float lifetime) {
            return Data(Data::Map{{"ParticleSystem", Data(Data::Map{{"duration", duration}, {"startLifetime", lifetime}, {"loop", false}})}});
        };
        const Data smoke = Data::Map{{"name", "Smoke"}, {"components", Data(Data::List{particles(1, 3)})}};
        const Data blast = Data::Map{
            {"name", "Blast"}, {"components", Data(Data::List{particles(2, 0.5f)})}, {"children", Data(Data::List{smoke})}};
        const Data entry = Data::Map{{"m_Hash", "ShipExplosion"}, {"m_GameObject", "Blast"}, {"m_PoolAmount", 2}, {"m_AmountPerPlayer", 3}};
        const Data table = Data::Map{{"FXPoolDictHandler", Data(Data::Map{{"m_FX_PoolEntrys", Data(Data::List{entry})}})}};
        const Data pattern = Data::Map{
            {"name", "FXPoolDict"}, {"components", Data(Data::List{table})}, {"children", Data(Data::List{blast})}};
        // The resources have to be open before InitializeAsync() starts, as the table and the
        // effect's template come from there.
        OpenResources({{"FXPoolDict.prefab", "Template", pattern}});
        Make<UpdateManager>()->Initialize();
        pool->Start(pool->InitializeAsync());
        // Loading spreads over frames. The limit of 20 lets a pool that does not get ready fail
        // the check below rather than hang the test.
        for (int frame = 0; frame < 20 && !pool->IsInitialized; ++frame) Step();
        EXPECT_TRUE(pool->IsInitialized);
        log.Clear();        // it may report bundles of an earlier test, which are missing here
    }
    // Counts the children of the scene object "EffectsPool", which is not the object "Pool" that
    // carries the component. A copy in use hangs on its carrier and is therefore not counted.
    static int Copies() { return int(engine::FindObject("EffectsPool")->ChildCount()); }
    EffectPoolItemRef Take(bool automaticReturn = false) { return pool->Get(FXPoolDict::ShipExplosion, ship, automaticReturn); }

    GlobalController* global = Make<GlobalController>();
    EffectsPool* pool = Make("Pool")->Add<EffectsPool>();
    SceneObject* ship = Make("Ship");
};

// The automatic return waits for the longest duration plus the longest lifetime, even if they
// belong to different systems: 2 s + 3 s = 5 s, or 300 frames. Hence the copy is still out after
// 295 frames and back after 305.
TEST_F(EffectsPoolTest, ComesBackWhenItsParticlesAreGone) {
    const EffectPoolItemRef blast = Take(true);
    ASSERT_TRUE(blast);
    EXPECT_TRUE(blast->effectObject->IsActive());
    EXPECT_EQ(blast->effectObject->Parent(), ship);
    Step(295);
    EXPECT_FALSE(blast->itemInPool);
    Step(10);
    EXPECT_TRUE(blast->itemInPool);
    EXPECT_FALSE(blast->effectObject->IsActive());
}

// Fading waits for the longest particle lifetime alone, 3 s or 180 frames, so 175 frames are too
// few and 185 enough. The ship goes inactive at once, and the smoke must stay visible regardless.
TEST_F(EffectsPoolTest, FadesWithoutWhoHasLeft) {
    const EffectPoolItemRef smoke = Take();
    pool->LetFade(smoke, true);
    ship->SetActive(false);
    Step(175);
    EXPECT_TRUE(smoke->effectObject->IsActive()) << "its particles live for three seconds";
    Step(10);
    EXPECT_TRUE(smoke->itemInPool);
}

TEST_F(EffectsPoolTest, ReturnedEarlyAndTakenAgainItStays) {
    const EffectPoolItemRef first = Take(true);
    Step(200);
    pool->BackToPool(first, false);
    // A second return of the same item has to do nothing. If it went into the pool twice, the two
    // calls of Take() below would hand one copy to two users.
    pool->BackToPool(first, false);
    const EffectPoolItemRef again = Take(), other = Take();
    EXPECT_EQ(again, first);
    EXPECT_NE(other, first) << "it was put back once";
    // The first use would have ended at frame 300. It was cut off at 200, so an old timer left
    // running would strike in the middle of these 200 frames.
    Step(200);
    EXPECT_FALSE(again->itemInPool) << "the timer of the first use no longer counts";
}

TEST_F(EffectsPoolTest, GrowsAndShrinks) {
    std::vector<EffectPoolItemRef> taken;
    // The pool holds two copies, so the third, fourth and fifth request each report an error and
    // still get a new copy.
    for (int i = 0; i < 5; ++i) taken.push_back(Take());
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "Pool is Empty. Need more: ShipExplosion"));
    EXPECT_EQ(log.Count(engine::LogLevel::Error), 3);
    for (const EffectPoolItemRef& item : taken) pool->BackToPool(item, false);
    EXPECT_EQ(Copies(), 5);
    const EffectPoolItemRef lost = Take();
    engine::DestroyNow(ship);
    // The item outlives its object: the reference is still valid here, but what it points to has
    // lost its effect. Four copies wait in the pool, and shrinking cuts them to two.
    EXPECT_FALSE(lost->effectObject);
    pool->Start(pool->ShrinkPoolSizeToNormal());
    Step(20);
    EXPECT_EQ(Copies(), 2);

    EXPECT_FALSE(pool->Get(FXPoolDict::CritSign, ship, false));
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "There is no effect CritSign"));
}

// Three players need 2 + 3 * 2 = 8 copies, and shrinking must not go below that. Filling for one
// player lowers the mark to 2, and the shrinking that follows removes the other six.
TEST_F(EffectsPoolTest, HasMoreForSeveralPlayersUntilTheyAreFewer) {
    for (const auto& [players, copies] : {std::pair(3, 8), {1, 2}}) {
        pool->Start(pool->FillFor(players));
        Step(20);
        pool->Start(pool->ShrinkPoolSizeToNormal());
        Step(20);
        EXPECT_EQ(Copies(), copies);
    }
}

TEST_F(EffectsPoolTest, WhatWentWithItsCarrierIsMadeAnewForTheNextLevel) {
    // One item has a timer running and the other has not, which is why the warning counts one
    // delayed return and not two.
    const EffectPoolItemRef waiting = Take(true), returned = Take();
    engine::DestroyNow(ship);
    pool->BackToPool(returned, false);
    pool->Start(pool->ShrinkPoolSizeToNormal());
    Step(20);
    EXPECT_TRUE(log.Has(engine::LogLevel::Warning, "DelayedBackToPool Count: 1"));
    EXPECT_EQ(Copies(), 2);
    EXPECT_FALSE(waiting || returned) << "they are forgotten";

    // This destroys a copy waiting in the pool without telling the pool. Take() has to notice the
    // missing object and make a new one, with a note in the log but no error.
    engine::DestroyNow(engine::FindObject("EffectsPool")->Child(1));
    // Take() hangs effects on this member, and the old ship is gone.
    ship = Make("Ship");
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(Take()->effectObject);
    EXPECT_TRUE(log.Has(engine::LogLevel::Info, "EffectObject is Null: ShipExplosion"));
    EXPECT_EQ(log.Count(engine::LogLevel::Error), 0);
}

TEST_F(EffectsPoolTest, WhatWasReturnedDarkShowsAgain) {
    const EffectPoolItemRef fire = Take();
    for (const auto& particles : fire->effectParticleSystems) particles->emission.enabled = false;
    pool->BackToPool(fire, false);
    // The copy returned last comes out first. The test needs the very same copy, as the other one
    // was not darkened.
    ASSERT_EQ(Take(), fire);
    for (const auto& particles : fire->effectParticleSystems) EXPECT_TRUE(particles->emission.enabled);
}

TEST_F(EffectsPoolTest, FollowsItsCarrierToOtherLayers) {
    Carrier carrier(Make<engine::ParticleSystem>()->object);
    const EffectPoolItemRef fire =
        pool->Get(FXPoolDict::ShipExplosion, &carrier, RelativeHeight::OVER, ship, false, RelativeHeight::SAME);
    const auto* flames = fire->effectParticleSystems[0].Get();
    // The carrier's only renderer has order 0, and OVER places the effect one above the top.
    EXPECT_EQ(flames->sortingOrder, 1);
    LayerManager::Sort(&carrier, SortingLayers::ALTITUDE_TOP, RelativeSorting::TOP, 0);
    EXPECT_EQ(flames->SortingLayerName(), "HighTop");
    // This call also sorts the renderers of attached effects. It must not count them among the carrier's own, otherwise the next
    // sort would still move the flames, which are back in the pool by then.
    LayerManager::SortRelative(&carrier, &carrier, RelativeHeight::STAY, RelativeHeight::STAY, true);
    pool->BackToPool(fire, false);
    LayerManager::Sort(&carrier, SortingLayers::ALTITUDE_LOW, RelativeSorting::TOP, 0);
    // "HighTop" is what the earlier sort left behind. Had the carrier kept hold of the effect, the
    // flames would have gone to a low layer.
    EXPECT_EQ(flames->SortingLayerName(), "HighTop");
}

} // namespace
