/*
 * Reads the body of a texture download into a texture and keeps that in _texture, so later calls
 * get the same one. A body that is no picture leaves it empty and is read again.
 */
#include "assets/web/WWWObject.h"

#include "core/services/AsyncJobManager.h"
#include "engine/picture/Pictures.h"

namespace tarnhold {

bool WWWObject::isUnread() const {
    return !_texture && downdloadType == DownLoadTypes::Texture && succeeded() && www->body();
}

Shared<engine::Texture> WWWObject::Texture() {
    if (isUnread()) _texture = engine::readTexture(*www->body());
    return _texture;
}

void WWWObject::whenRead(const Shared<WWWObject>& object,
                         std::function<void(const Shared<engine::Texture>& texture)> callback) {
    if (!object->isUnread()) return callback(object->_texture);
    const auto read = makeShared<Shared<engine::Texture>>();
    // The worker reads its own copy of the body, because the request may be let go meanwhile.
    AsyncJob_Bare::StartJob(
        [read, body = *object->www->body()](AsyncJob_Bare&) { *read = engine::readTexture(body); },
        [read, object, callback = std::move(callback)](AsyncJob_Bare&) { callback(object->_texture = *read); });
}

}  // namespace tarnhold
