/*
 * Checks which objects UpdateManager calls in a frame and in what order. Workers append their
 * label to one shared string when they are called, so the string that Frame returns is the call
 * order. Workers may register before there is a manager, and start and stop requests are made both
 * between passes and from within one.
 */
#include "core/time/Timer.h"
#include "core/update/UpdateManager.h"
#include "engine/object/Fields.h"
#include "flow/game/GlobalController.h"
#include "support/SceneTest.h"

using namespace Vask;

namespace {

std::string calls;

class Worker : public UpdateBaseMono {
public:
    std::string label;
    // Runs after the label has been noted, so a worker that stops itself or tears down the manager
    // still shows in the string.
    void (*act)(Worker&) = nullptr;

    void UpdateMe() override {
        calls += label;
        if (act) act(*this);
    }
    void LateUpdateMe() override { calls += label; }
};
FIELDS(Worker, UpdateBaseMono, label)

// UpdateManager::Initialize registers this class for updates, because it is a Timer.
class TellingTimer : public Timer {
public:
    void UpdateMe() override { calls += "b"; }
};
FIELDS(TellingTimer, Timer)

class UpdateManagerTest : public SceneTest {
protected:
    UpdateManagerTest() { calls.clear(); }

    UpdateManager* MakeManager() {
        auto* manager = Make<UpdateManager>();
        // The table decides the order of the categories. System stands in it twice, yet its
        // workers are called once a frame. LateCloud is absent, which the test for a missing
        // category relies on.
        manager->m_UpdateCategories = {UpdateCategory::System, UpdateCategory::Weapon, UpdateCategory::Aircraft,
                                       UpdateCategory::System, UpdateCategory::LateSystem};
        manager->Initialize();
        return manager;
    }
    Worker* MakeWorker(const char* label, UpdateCategory category, bool start = true, UpdateType type = UpdateType::UPDATE) {
        auto* worker = Make<Worker>();
        worker->label = label;
        UpdateManager::RegisterWhenAvaliable(worker, type, category, start);
        return worker;
    }
    std::string Frame() {
        Step();
        // Hands out the calls and empties the string. A plain Step leaves them in it, so the next
        // Frame returns the calls of both frames.
        return std::exchange(calls, {});
    }
};

} // namespace

TEST_F(UpdateManagerTest, RunsCategoriesInTableOrderAndLatePassAfterwards) {
    MakeWorker("a", UpdateCategory::Aircraft);          // registers as soon as there is a manager
    MakeWorker("s", UpdateCategory::System);
    Make<TellingTimer>();
    MakeManager();
    MakeWorker("l", UpdateCategory::LateSystem, true, UpdateType::LATE);
    MakeWorker("w", UpdateCategory::Weapon);
    Worker* parked = MakeWorker("p", UpdateCategory::Weapon, false);
    // "p" is missing because it was registered without being started. After StartUpdating it
    // follows "w", which was registered earlier in the same category.
    EXPECT_EQ(Frame(), "bswal");
    UpdateManager::Instance()->StartUpdating(parked->updateListNode);
    EXPECT_EQ(Frame(), "bswpal");
    UpdateManager::Instance()->StopUpdates(true);
    EXPECT_EQ(Frame(), "");
}

TEST_F(UpdateManagerTest, RequestsCountFromTheNextPassOn) {
    UpdateManager* manager = MakeManager();
    Worker* a = MakeWorker("a", UpdateCategory::Weapon);
    Worker* b = MakeWorker("b", UpdateCategory::Weapon);
    MakeWorker("c", UpdateCategory::Weapon);
    a->act = [](Worker& self) {
        self.act = nullptr;
        for (engine::SceneObject& root : engine::Scene::Active().Roots())
            if (auto* worker = root.Get<Worker>()) UpdateManager::Instance()->StopUpdating(worker->updateListNode);
    };
    EXPECT_EQ(Frame(), "abc") << "stopped ones are still called in this pass";
    EXPECT_EQ(Frame(), "");
    // However often StartUpdating and StopUpdating are called for an object within a frame, the last call decides. The object is
    // then updated once a frame, or not at all.
    for (int i = 0; i < 3; ++i) {
        manager->StartUpdating(a->updateListNode);
        manager->StopUpdating(a->updateListNode);
        manager->StartUpdating(b->updateListNode);
        manager->StartUpdating(b->updateListNode);
        manager->StopUpdating(b->updateListNode);
        manager->StartUpdating(b->updateListNode);
    }
    EXPECT_EQ(Frame(), "b");
    EXPECT_EQ(Frame(), "b");
}

TEST_F(UpdateManagerTest, FollowsTheComponentExceptWhileTheMenuLoads) {
    MakeManager();
    auto* global = Make<GlobalController>();
    Worker* a = MakeWorker("a", UpdateCategory::Weapon);
    EXPECT_EQ(Frame(), "a");
    a->SetEnabled(false);
    EXPECT_EQ(Frame(), "");
    a->SetEnabled(true);
    EXPECT_EQ(Frame(), "a");
    global->LoadMenu = true;
    a->SetEnabled(false);
    // While LoadMenu is set, disabling the component does not take it out of the updates, so it is
    // still called until it is destroyed.
    EXPECT_EQ(Frame(), "a");
    engine::DestroyNow(a->object);
    EXPECT_EQ(Frame(), "") << "the dead are never called";
}

TEST_F(UpdateManagerTest, CleanUpLeavesNothingBehind) {
    UpdateManager* old = MakeManager();
    Worker* a = MakeWorker("a", UpdateCategory::Weapon);
    Worker* cleaner = MakeWorker("x", UpdateCategory::System);
    cleaner->act = [](Worker&) { UpdateManager::Instance()->CleanUp(); };
    Step();
    // This covers two frames. The cleaner runs in System and clears up in mid-pass, so "a", due
    // later in the same pass in Weapon, is not called.
    EXPECT_EQ(Frame(), "x");
    EXPECT_FALSE(old->IsAlive());
    EXPECT_FALSE(a->isUpdating);
    // The request is kept without creating a manager. The next manager picks it up, and the
    // cleaner stays out because it was not requested again.
    UpdateManager::StartUpdatingWhenAvailable(a->updateListNode);
    EXPECT_FALSE(UpdateManager::Instance());
    MakeManager();
    EXPECT_EQ(Frame(), "a");
}

TEST_F(UpdateManagerTest, AMissingCategoryIsReportedAndNotQueued) {
    MakeManager();
    Worker* a = MakeWorker("a", UpdateCategory::LateCloud);
    EXPECT_FALSE(a->isUpdating);
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "LateCloud"));
    EXPECT_EQ(Frame(), "");
}

TEST_F(UpdateManagerTest, ThereIsOneManagerOfAKind) {
    EXPECT_TRUE(UpdateManager::IsInstanceNull());
    UpdateManager* first = MakeManager();
    EXPECT_EQ(UpdateManager::Instance(), first);
    EXPECT_TRUE(UpdateManager::IsInstanceNull()) << "the answer stays the same for the whole frame";
    engine::SceneObject* second = Make("second");
    second->Add<UpdateManager>();
    // The second manager gives way: its whole object is switched off at once and is gone a frame
    // later.
    EXPECT_FALSE(second->IsActive());
    Step();
    EXPECT_FALSE(second->IsAlive());
    EXPECT_FALSE(UpdateManager::IsInstanceNull());
    engine::DestroyNow(first->object);
    // The false answer given earlier in this same frame is not kept; destroying the manager turns
    // it to true at once.
    EXPECT_TRUE(UpdateManager::IsInstanceNull());
}
