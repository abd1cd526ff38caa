/*
 * Fills images by sprite name at activation, or from the web by address. A web picture passes
 * through WWWManager and is read into a texture, which is shown only if no later Setup has been
 * called on the same image.
 */
#include "ui/framework/widgets/DImage.h"

#include <openssl/sha.h>

#include "assets/web/WWWManager.h"
#include "core/text/Hex.h"
#include "ui/framework/icons/IconData.h"

namespace tarnhold {
namespace {

// Of the whole address: pictures of the same file name lie in many folders.
std::string cacheKey(const std::string& url) {
    std::string digest(SHA256_DIGEST_LENGTH, '\0');
    SHA256(reinterpret_cast<const unsigned char*>(url.data()), url.size(),
           reinterpret_cast<unsigned char*>(digest.data()));
    return hexOf(digest);
}

}  // namespace

void DImage::onEnabled() {
    Image::onEnabled();
    if (!Holding && !sprite_name.empty()) setSprite(this, sprite_name);
}

void DWebImage::Setup(const std::string& url) {
    sprite = nullptr;
    texture = nullptr;
    // Counted up before the address is checked, so an address that isn't http or https leaves the
    // image blank and also stops an earlier download from filling it.
    const int request = ++_request;
    if (!url.starts_with("http://") && !url.starts_with("https://")) return;
    const auto show = [self = Ref(this), request](const Shared<engine::Texture>& picture) {
        // Downloads may end in another order than they began: if request 1 comes after request 2,
        // it no longer matches and is dropped.
        if (self && self->_request == request) self->texture = picture;
    };
    const auto read = [show](const Shared<WWWObject>& object) {
        if (WWWManager::IsSuccessWWWObject(object)) WWWObject::whenRead(object, show);
    };
    WWWManager::instance()->LoadWWWAsync(
        DownLoadTypes::Texture, url,
        {.privateKey = cacheKey(url), .isSaveFile = true, .isMemory = true, .onCallback = read});
}

void DWebImage::draw(engine::Brush& brush) {
    if (sprite || texture) Image::draw(brush);
}

}  // namespace tarnhold
