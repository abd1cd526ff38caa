#include "assets/web/WWWObject.h"

#include "engine/picture/Pictures.h"

namespace tarnhold {

Shared<engine::Texture> WWWObject::Texture() {
    if (downdloadType != DownLoadTypes::Texture || !succeeded() || !www->body()) return nullptr;
    if (!_texture) _texture = engine::readTexture(*www->body());
    return _texture;
}

}  // namespace tarnhold
