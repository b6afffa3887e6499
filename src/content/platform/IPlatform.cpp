/*
 * Turns the event-driven start of the store and user managers into operations whose result a
 * caller can wait for. Each Init method wraps the gathering of back-end data and the manager's
 * Init call in a function. StartOf gives that function to a coroutine, which runs it, waits frame
 * by frame for the manager's InitFinished event and passes the event's outcome on as the result.
 */
#include "content/platform/IPlatform.h"

#include "content/DLCUtil.h"
#include "content/platform/StoreManager.h"
#include "engine/base/Log.h"

namespace Vask {

namespace {

struct StartReply : engine::Living {
    void Take(bool success) { result = success; }
    std::optional<bool> result;
};

template<class Manager>
engine::Routine WaitForStart(Manager* manager, std::function<void()> start, AsyncOp<bool>* operation) {
    StartReply reply;
    // Listening begins before start() runs, so an event raised during that very call is caught,
    // too; the loop below then ends without waiting a frame.
    manager->InitFinished.Add(&reply, &StartReply::Take);
    start();
    while (!reply.result) co_await engine::NextFrame();
    manager->InitFinished.Remove(&reply, &StartReply::Take);
    operation->Finish(*reply.result);
}

template<class Manager>
std::shared_ptr<AsyncOp<bool>> StartOf(Manager& manager, std::function<void()> start) {
    auto operation = std::make_shared<AsyncOp<bool>>();
    operation->SetWork(WaitForStart(&manager, std::move(start), operation.get()));
    return operation;
}

} // namespace

std::shared_ptr<AsyncOp<bool>> IPlatform::InitStoreManager() const {
    return StartOf(StoreManager::Instance(), [this] {
        BackendData data;
        for (DLC dlc : DLCUtil::DLCs(false))
            data["map." + StoreManager::DlcToIdentifier(dlc)] = DLCStoreMapping::GetDlcIdentifier(dlc);
        SetStoreManagerBackendData(data);
        StoreManager::Instance().Init(data);
    });
}

std::shared_ptr<AsyncOp<bool>> IPlatform::InitUserManager(AchievementConfigurations achievementConfiguration,
                                                          BackendData customData) const {
    return StartOf(UserManager::Instance(), [this, achievementConfiguration, customData] {
        BackendData data;
        SetUserManagerBackendData(data);
        for (const auto& [key, value] : customData) {
            // The platform's own value wins. The custom one is logged and left out, and the start
            // goes on with the rest.
            if (data.Contains(key)) engine::LogError("The platform has back-end data \"", key, "\" of its own");
            else data[key] = value;
        }
        UserManager::Instance().Init(data, achievementConfiguration);
    });
}

} // namespace Vask
