#pragma once

#include <functional>
#include <string>

#include "core/base/Ptr.h"
#include "engine/network/HttpRequest.h"

namespace tarnhold {

namespace engine {
class Texture;
}

enum class DownLoadTypes { None, Texture };

// One download, from the queue to its callback.
struct WWWObject {
    using CallbackLoadComplete = std::function<void(const Shared<WWWObject>& object)>;
    using CallbackProgress = std::function<void(float progress)>;

    // There is a request, and it has no error.
    bool succeeded() const { return www && www->error().empty(); }
    // Returns none unless a texture was asked for and the body is one. Held, it outlives the request.
    Shared<engine::Texture> Texture();
    // The same for callers that can wait: a worker reads a picture that is new, one that is known comes at once.
    static void whenRead(const Shared<WWWObject>& object,
                         std::function<void(const Shared<engine::Texture>& texture)> callback);

    // None until the load begins, and again after the callback unless isMemory. A request ends with its last
    // holder.
    Shared<engine::HttpRequest> www;
    std::string wwwPath;     // absolute, or below the base path
    std::string privateKey;  // its name in memory and on disk
    CallbackLoadComplete onCallback;
    bool isSaveFile = false;
    bool isMemory = false;
    bool isRequest = false;      // a POST
    bool isTimeOut = false;      // the title queue gave up
    bool isTimeCheck = false;    // it may do so
    engine::HttpFields headers;  // the form of a POST
    CallbackProgress progressCallBack;
    int priority = 0;  // higher goes first
    double limit = 0;  // seconds until it has come whole; 0: none
    bool isStop = false;
    DownLoadTypes downdloadType = DownLoadTypes::None;

private:
    bool isUnread() const;

    Shared<engine::Texture> _texture;
};

}  // namespace tarnhold
