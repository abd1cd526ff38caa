/*
 * Runs two download queues side by side. In each frame each queue first calls back for one
 * finished download and then starts one that waits, if it has a free place. A download goes from
 * makeObject through a WWWLoading list to load or loadTitle, then by way of a queue of finished
 * ones to keepOrRelease, which lets its request go or keeps the object in memory. The normal queue
 * looks in memory, then on disk, then at the address; the title queue goes straight to the
 * address.
 */
#include "assets/web/WWWManager.h"

#include <algorithm>
#include <array>

#include "assets/web/IgnoreTimeScaleTimer.h"
#include "assets/web/WWWCache.h"
#include "core/base/Log.h"
#include "engine/loop/Clocks.h"
#include "net/config/AppConfig.h"

namespace tarnhold {
namespace {

Shared<engine::HttpRequest> send(const WWWObject& object, std::string address) {
    using engine::HttpCall;
    HttpCall call =
        object.isRequest ? HttpCall::postForm(std::move(address), object.headers) : HttpCall::get(std::move(address));
    call.whole_limit = object.limit;
    return makeShared<engine::HttpRequest>(std::move(call));
}

// An error of the listener must not end the load: its queue would wait for ever.
void tellProgress(const WWWObject& object, float progress) {
    if (object.progressCallBack) guarded("download progress", [&] { object.progressCallBack(progress); });
}

void saveToDisk(const std::string& key, const engine::HttpRequest& request) {
    const std::string* body = request.body();
    // An empty body isn't saved, since its file would count as cached and be served from then on.
    // Without overwriting, a body that was itself read from disk isn't written again.
    if (request.error().empty() && body && !body->empty()) WWWCache::SaveCache(key, *body, false);
}

// Calls back for the oldest one and answers it; none when none has finished.
Shared<WWWObject> deliverOne(std::deque<Shared<WWWObject>>& finished) {
    if (finished.empty()) return nullptr;
    // Taken off before the call, because the callback may call StopAllLoadWWW, which empties this
    // very queue.
    const Shared<WWWObject> object = std::move(finished.front());
    finished.pop_front();
    // Moved out of the object, so it runs once, and a callback that holds the object doesn't keep
    // it alive in a circle.
    if (const auto callback = std::exchange(object->onCallback, nullptr))
        guarded("download callback", [&] { callback(object); });
    return object;
}

}  // namespace

void WWWManager::serveAppConfig() {
    AppConfig::download_manager = [](const std::string& url, CDNConfig::Fetched fetched) {
        const auto arrived = [fetched](const Shared<WWWObject>& object) {
            fetched(object->succeeded() ? object->www->body() : nullptr);
        };
        // The game starts without this file rather than wait for a silent server.
        instance()->LoadWWWAsync(DownLoadTypes::None, url, {.onCallback = arrived, .limit = 3});
    };
}

void WWWManager::OnInstanceCreated() {
    node()->survives_scenes = true;
    m_ignoreTimeScaleTimer = node()->get<IgnoreTimeScaleTimer>();
    if (!m_ignoreTimeScaleTimer) m_ignoreTimeScaleTimer = node()->add<IgnoreTimeScaleTimer>();
}

// ---- asking

bool WWWManager::LoadWWWAsync(DownLoadTypes type, std::string wwwPath, WWWOptions options) {
    const auto object = makeObject(type, std::move(wwwPath), std::move(options));
    // What memory holds needs no transfer, so it passes the others. It still waits for a free
    // place, and its callback still comes in a later frame.
    if (object->isMemory && IsExistMemory(object->privateKey))
        m_wwwLoading.AddWWWObjectFirstPriority(object);
    else
        m_wwwLoading.AddWWWObject(object);
    return true;
}
bool WWWManager::LoadWWWAsync(DownLoadTypes type, std::string wwwPath, CallbackLoadComplete onCallback,
                              CallbackProgress onCallbackProgress) {
    return LoadWWWAsync(type, std::move(wwwPath),
                        {.onCallback = std::move(onCallback), .onCallbackProgress = std::move(onCallbackProgress)});
}

bool WWWManager::LoadTitleWWWAsync(DownLoadTypes type, std::string wwwPath, WWWOptions options) {
    m_wwwTitleLoading.AddWWWObject(makeObject(type, std::move(wwwPath), std::move(options)));
    return true;
}
bool WWWManager::LoadTitleWWWAsync(DownLoadTypes type, std::string wwwPath, bool isRequest,
                                   CallbackLoadComplete onCallback, bool bTimeOut) {
    return LoadTitleWWWAsync(type, std::move(wwwPath),
                             {.isRequest = isRequest, .onCallback = std::move(onCallback), .bTimeOut = bTimeOut});
}

Shared<WWWObject> WWWManager::makeObject(DownLoadTypes type, std::string wwwPath, WWWOptions options) {
    const auto object = makeShared<WWWObject>();
    object->downdloadType = type;
    // Must come before wwwPath is moved away below. A key that was given counts even when it is
    // empty.
    object->privateKey = options.privateKey.value_or(MakePrivateKey(wwwPath));
    object->wwwPath = std::move(wwwPath);
    object->isSaveFile = options.isSaveFile;
    object->isMemory = options.isMemory;
    object->isRequest = options.isRequest;
    object->priority = options.priority;
    object->onCallback = std::move(options.onCallback);
    object->isTimeCheck = options.bTimeOut;
    object->progressCallBack = std::move(options.onCallbackProgress);
    object->limit = options.limit;
    // The collected fields go to the first POST asked for, at the time of asking and not when it
    // starts. The form is then empty, so the fields of the next POST can be added at once.
    if (object->isRequest) {
        for (const auto& [name, value] : m_wwwRequest.Headers()) object->headers.emplace_back(name, value);
        m_wwwRequest = {};
    }
    return object;
}

void WWWManager::StopAllLoadWWW(bool bIsDispose) {
    // The routines must end first: the wait in loadTitle reads object->www, which ClearWWWObject
    // sets to null.
    engine::stopAll(this);
    m_wwwLoading.ClearWWWObject(bIsDispose);
    m_wwwTitleLoading.ClearWWWObject(bIsDispose);
    for (auto* finished : {&m_qCallback, &m_qTitleCallback}) {
        for (const Shared<WWWObject>& object : std::exchange(*finished, {})) {
            object->onCallback = nullptr;
            object->www = nullptr;
        }
    }
}

// ---- each frame

void WWWManager::onFrame() {
    // The stopwatch comes last, so that it sees a download begun in this same frame.
    stepTitleQueue();
    stepNormalQueue();
    stepStopwatch();
}

void WWWManager::stepTitleQueue() {
    if (const auto delivered = deliverOne(m_qTitleCallback)) {
        // Without a request succeeded() is false, so keepOrRelease won't store it even with
        // isMemory.
        if (delivered->isTimeCheck) delivered->www = nullptr;  // never kept
        keepOrRelease(delivered);
    }
    if (const auto next = m_wwwTitleLoading.NextWWWObject()) start(this, loadTitle(next));
}

void WWWManager::stepNormalQueue() {
    // Delivery comes before the next start. When two downloads of one key follow each other with
    // isMemory, the first is thus in memory before the second looks there.
    if (const auto delivered = deliverOne(m_qCallback)) keepOrRelease(delivered);
    if (const auto next = m_wwwLoading.NextWWWObject()) start(this, load(next));
}

void WWWManager::stepStopwatch() {
    const int begun = m_wwwLoading.TotalLoadingCount();
    // A higher count means that one has begun since the last frame: from 4 to 5 starts the watch
    // again at 0, even if others are still running.
    if (std::exchange(m_lastTotalLoadinCount, begun) < begun)
        m_ignoreTimeScaleTimer->Play();
    else if (!IsWWWLoading())
        m_ignoreTimeScaleTimer->Stop();
}

bool WWWManager::IsTimeOut() const {
    // A negative timeout_time counts as 0. The comparison is strict, so a watch that stands at 0
    // is never late.
    return IsWWWLoading() && m_ignoreTimeScaleTimer->time() > std::max(0.0, timeout_time);
}

// ---- one download

engine::Routine WWWManager::load(Shared<WWWObject> object) {
    const std::string& key = object->privateKey;
    Shared<engine::HttpRequest> request = object->www = LoadMemoryObject(key);
    if (!request) {
        // A copy on disk is read through the same kind of request, by its file address, so the
        // steps below needn't tell the two apart.
        request = object->www =
            send(*object, IsExistCacheFile(key) ? WWWCache::MakeStringCacheWWWPath(key) : MakeWebPath(object->wwwPath));
        while (!request->done()) {
            tellProgress(*object, request->progress());
            co_await engine::NextFrame{};
        }
        // Also told after a failure: 1 means ended, not succeeded.
        tellProgress(*object, 1);
    }
    object->progressCallBack = nullptr;
    // Before the test of isStop, so a stopped download is still saved for the next time.
    if (object->isSaveFile) saveToDisk(key, *request);

    // Frees the place now, so the next download needn't wait until this one's callback has run.
    m_wwwLoading.DeleteWWWObject(object);
    if (object->isStop) co_return;
    if (object->onCallback)
        AddCallback(object);
    else
        keepOrRelease(object);
}

engine::Routine WWWManager::loadTitle(Shared<WWWObject> object) {
    object->www = send(*object, MakeWebPath(object->wwwPath));
    const double deadline = engine::realNow() + _cfTimeOutMaxTime;
    // Without isTimeCheck only the end of the request ends this wait, whatever _cfTimeOutMaxTime
    // says.
    co_await engine::Until{
        [&] { return object->www->done() || (object->isTimeCheck && engine::realNow() >= deadline); }};
    // Asked again after the wait: a request that is done just at the deadline counts as arrived.
    // After a time-out the callback gets an object without a request.
    object->isTimeOut = !object->www->done();
    if (object->isTimeOut) object->www = nullptr;

    m_wwwTitleLoading.DeleteWWWObject(object);
    if (object->onCallback)
        m_qTitleCallback.push_back(object);
    else if (!object->isTimeCheck)
        keepOrRelease(object);
}

void WWWManager::AddCallback(Shared<WWWObject> wwwObject) {
    if (wwwObject->onCallback) m_qCallback.push_back(std::move(wwwObject));
}

// A failed download is not stored even with isMemory, so the next one with its key tries again. If
// the key is taken, the object already in memory stays.
void WWWManager::keepOrRelease(const Shared<WWWObject>& object) {
    if (!object->isMemory)
        object->www = nullptr;
    else if (object->succeeded())
        m_wwwMemory.AddWWWObject(object);
}

// ---- addresses

std::string WWWManager::MakeWebPath(const std::string& filePath) const {
    // The two are joined as they are, so the base path must bring its own final slash.
    return IsProtocolPath(filePath) ? filePath : m_baseWebPath + filePath;
}

bool WWWManager::IsProtocolPath(std::string_view wwwPath) {
    static constexpr std::array<std::string_view, 3> schemes{"http://", "https://", "file://"};
    return std::ranges::any_of(schemes, [&](std::string_view scheme) { return wwwPath.find(scheme) != wwwPath.npos; });
}

// "ui/icons/logo.png" gives "logo.png", and so does "shop/logo.png": files of the same name in
// different folders need a privateKey of their own to be kept apart.
std::string WWWManager::MakePrivateKey(std::string_view wwwPath) {
    const std::size_t last = wwwPath.rfind('/');
    return std::string(last == wwwPath.npos ? wwwPath : wwwPath.substr(last + 1));
}

// ---- what is kept

Shared<engine::HttpRequest> WWWManager::LoadMemoryObject(std::string_view privateKey) const {
    const auto object = GetWWWObject(privateKey);
    return object ? object->www : nullptr;
}

bool WWWManager::IsExistCacheFile(std::string_view privateKey) const {
    return WWWCache::IsExistFile(privateKey);
}

std::string WWWManager::GetCahchPath() const {
    return WWWCache::MakeStringCacheDirectoryPath();
}

}  // namespace tarnhold
