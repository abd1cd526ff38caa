#pragma once

#include <deque>
#include <optional>
#include <string>
#include <string_view>

#include "assets/web/WWWLoading.h"
#include "assets/web/WWWMemory.h"
#include "assets/web/WWWRequest.h"
#include "engine/loop/Routine.h"
#include "engine/objects/ComponentSingleton.h"

namespace tarnhold {

class IgnoreTimeScaleTimer;

// How a download differs from a plain GET; WWWObject tells what each means.
struct WWWOptions {
    std::optional<std::string> privateKey = {};  // none: the file name of the address
    bool isSaveFile = false;
    bool isMemory = false;
    bool isRequest = false;
    int priority = 0;
    WWWObject::CallbackLoadComplete onCallback = {};
    bool bTimeOut = false;
    WWWObject::CallbackProgress onCallbackProgress = {};
    double limit = 0;
};

// Fetches files beside the frames, one after the other, and keeps them in memory or on disk when asked to.
//
//     WWWManager::instance()->LoadWWWAsync(DownLoadTypes::None, address, [](const Shared<WWWObject>& object) {
//         if (WWWManager::IsSuccessWWWObject(object)) ...
//     });
//     WWWManager::instance()->LoadWWWAsync(DownLoadTypes::Texture, address, {.isSaveFile = true, .priority = 5});
//
// Failures reach the callback too. Callbacks run in a later frame, at most one of each queue in a frame.
class WWWManager : public ComponentSingleton<WWWManager> {
public:
    using CallbackLoadComplete = WWWObject::CallbackLoadComplete;
    using CallbackProgress = WWWObject::CallbackProgress;

    static engine::Ref<WWWManager> instance() { return Instance(); }
    // Lets AppConfig::LoadWWWConfig fetch through it. Once, at start-up.
    static void serveAppConfig();

    // ---- the normal queue: what memory or disk hold under the key is never fetched, whatever the options say

    bool LoadWWWAsync(DownLoadTypes type, std::string wwwPath, WWWOptions options);
    bool LoadWWWAsync(DownLoadTypes type, std::string wwwPath, CallbackLoadComplete onCallback,
                      CallbackProgress onCallbackProgress = {});
    // A running one goes on to its end, unheard.
    void StopWWW(std::string_view privateKey) { m_wwwLoading.StopWWW(privateKey); }
    float GetProgressWithPath(std::string_view wwwPath) const { return m_wwwLoading.GetProgressWithPath(wwwPath); }
    bool IsWWWLoading() const { return m_wwwLoading.IsLoading(); }
    // The running one takes long; it goes on all the same.
    bool IsTimeOut() const;
    double timeout_time = 10;

    // ---- the title queue: always fetches, saves nothing to disk, and with bTimeOut gives up

    bool LoadTitleWWWAsync(DownLoadTypes type, std::string wwwPath, WWWOptions options);
    bool LoadTitleWWWAsync(DownLoadTypes type, std::string wwwPath, bool isRequest, CallbackLoadComplete onCallback,
                           bool bTimeOut);
    static constexpr double _cfTimeOutMaxTime = 30;

    // ---- both

    tarnhold::WWWRequest& WWWRequest() { return m_wwwRequest; }
    // Nobody hears of anything that was asked so far.
    void StopAllLoadWWW(bool bIsDispose);
    static bool IsSuccessWWWObject(const Shared<WWWObject>& wwwObject) { return wwwObject && wwwObject->succeeded(); }
    // Delivers it like a finished download of the normal queue.
    void AddCallback(Shared<WWWObject> wwwObject);

    // ---- addresses

    void SetBaseWebPath(std::string basePath) { m_baseWebPath = std::move(basePath); }
    const std::string& GetBaseWebPath() const { return m_baseWebPath; }
    std::string MakeWebPath(const std::string& filePath) const;
    static bool IsProtocolPath(std::string_view wwwPath);
    static std::string MakePrivateKey(std::string_view wwwPath);

    // ---- what is kept

    bool IsExistMemory(std::string_view privateKey) const { return m_wwwMemory.IsExistPrivateKey(privateKey); }
    Shared<WWWObject> GetWWWObject(std::string_view privateKey) const {
        return m_wwwMemory.GetWWWObjectWithPrivateKey(privateKey);
    }
    Shared<engine::HttpRequest> LoadMemoryObject(std::string_view privateKey) const;
    bool DeleteWWWObject(std::string_view privateKey) { return m_wwwMemory.DeleteWWWObject(privateKey); }
    bool DeleteWWW(std::string_view privateKey) { return DeleteWWWObject(privateKey); }
    void ClearWWW() { m_wwwMemory.ClearWWW(); }
    bool IsExistCacheFile(std::string_view privateKey) const;
    std::string GetCahchPath() const;

    void OnInstanceCreated() override;
    void onFrame() override;

private:
    Shared<WWWObject> makeObject(DownLoadTypes type, std::string wwwPath, WWWOptions options);
    void stepTitleQueue();
    void stepNormalQueue();
    void stepStopwatch();
    engine::Routine loadTitle(Shared<WWWObject> object);
    engine::Routine load(Shared<WWWObject> object);
    void keepOrRelease(const Shared<WWWObject>& object);

    WWWMemory m_wwwMemory;
    tarnhold::WWWRequest m_wwwRequest;
    WWWLoading m_wwwLoading;
    WWWLoading m_wwwTitleLoading;
    // finished, and waiting for their callback
    std::deque<Shared<WWWObject>> m_qCallback;
    std::deque<Shared<WWWObject>> m_qTitleCallback;
    std::string m_baseWebPath;
    int m_lastTotalLoadinCount = 0;
    engine::Ref<IgnoreTimeScaleTimer> m_ignoreTimeScaleTimer;
};

}  // namespace tarnhold
