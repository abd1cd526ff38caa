/*
 * Builds an icon by taking one copy of source_image from the pool for each piece of the chosen
 * preset, then giving it the piece's size, place, rotation and sprite.
 */
#include "ui/framework/views/UIMultipleIconItem.h"

#include "engine/scene/SceneObjectCache.h"
#include "engine/widgets/Image.h"
#include "ui/framework/icons/IconData.h"

namespace tarnhold {

std::vector<Ref<Image>> UIMultipleIconItem::GetItem(int index, Ref<Node> parent) const {
    std::vector<Ref<Image>> images;
    // The sign is checked before the cast below, which would turn -1 into a huge index.
    if (index < 0 || index >= std::ssize(presets)) return images;
    for (const Piece& piece : presets[static_cast<std::size_t>(index)]) {
        const Ref<Image> image = images.emplace_back(SceneObjectCache::Make(source_image, parent));
        image->node()->setSize(piece.size);
        image->node()->setAnchoredPosition(piece.position);
        image->node()->setRotation(Quaternion::Euler(0, 0, piece.rotation));
        setSprite(image, piece.sprite);
    }
    return images;
}

}  // namespace tarnhold
