/*
 * Steps through a list that Show builds afresh from the hero cards, with id 0 in front for the
 * random hero. It starts at the current hero, or at the random one if no card matches.
 */
#include "ui/collection/heroes/UISelectHero.h"

#include "ui/collection/CollectionKit.h"
#include "ui/framework/views/UICardHeroEdge.h"

namespace tarnhold {

using namespace collection;

void UISelectHero::Show() {
    SoundControl::PlayUISound(Const::UISound_CardOpen, 1);
    list_hero_id = {0};
    cur_index = 0;
    for (const auto& card : userData().card_list()) {
        if (!card->is_hero()) continue;
        if (card->ref_id == currentHero()) cur_index = static_cast<int>(list_hero_id.size());
        list_hero_id.push_back(card->ref_id);
    }
    step(0);
    UIWindow::Show();
}

void UISelectHero::step(int way) {
    const int count = static_cast<int>(list_hero_id.size());
    // Adding count keeps the index from going negative: with 4 entries, left from 0 gives (0 - 1 +
    // 4) % 4 = 3.
    cur_index = (cur_index + way + count) % count;
    const int id = cur_card_id();
    const Row<RefActor> hero = id != 0 ? RefActor::GetActor(id) : nullptr;
    setSprite(img_hero_icon, hero ? wornIcon(*hero) : random_hero_icon);
    txt_hero_name->text = id != 0 ? StringManager::GetName(id) : uiText("BATTLE_HERONAME_RANDOM");
}

}  // namespace tarnhold
