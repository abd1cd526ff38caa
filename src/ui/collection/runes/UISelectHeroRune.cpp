#include "ui/collection/runes/UISelectHeroRune.h"

#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UICardInfo.h"
#include "ui/collection/heroes/UISelectHero_Pve.h"
#include "ui/collection/runes/UIHeroRuneEquips.h"
#include "ui/collection/runes/UIRuneInfo.h"
#include "ui/collection/runes/UIRuneInventory.h"
#include "ui/collection/runes/UIRuneItem.h"
#include "ui/collection/runes/UIRuneSynthesis.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "userdata/growth/HeroRuneSystem.h"

namespace tarnhold {

using namespace collection;

void UISelectHeroRune::InitSingleton() {
    UIWindow::InitSingleton();
    hero_equip->InitUI();
    container->InitUI([this](Ref<UIRuneItem> item) { OnSelectRune(item); });
    for (const Ref<UIRuneItem>& slot : hero_equip->equip_slots)
        setOnlyClick(slot->node()->getOrAdd<Button>(), [this, slot] { OnSelectRune(slot); });
}

void UISelectHeroRune::Show(const Shared<CardItem>& hero_card, int) {
    if (UITutorial_TEST::instance()->isRemainTutorial(rune_help))
        return showRuneHelp(whileAlive(this, [this, hero_card] { Show(hero_card); }));
    exist_heros.clear();
    for (const auto& hero : RefActor::GetHeroList(false, true, RefActor::unreleased_league))
        if (const auto card = userData().FindCard(hero->id)) exist_heros.push_back(card);
    if (exist_heros.empty()) exist_heros.push_back(hero_card);
    selected_hero = hero_card;
    select_index = static_cast<int>(
        std::ranges::find(exist_heros, hero_card->ref_id, [](const auto& card) { return card->ref_id; }) -
        exist_heros.begin());

    UIWindow::Show();
    anim->rebind();
    OnChangeHero(true);
}

void UISelectHeroRune::Show() {
    throw Error("Invalid Open Call");
}

int UISelectHeroRune::selected_hero_ref_id() const {
    return selected_hero->ref_id;
}

void UISelectHeroRune::step(int way) {
    const int index = select_index + way;
    if (index < 0 || index >= std::ssize(exist_heros)) return;
    select_index = index;
    selected_hero = exist_heros[index];
    OnChangeHero(false);
}

void UISelectHeroRune::OnChangeHero(bool first) {
    const int id = selected_hero->ref_id;
    setSprite(hero_icon, selected_hero->ref_data()->icon);
    hero_name->text = StringManager::GetName(id);
    hero_equip->Setup(HeroRuneSystem::FindRuneState(id));
    setShown(btn_preve, select_index > 0);
    setShown(btn_next, select_index + 1 < std::ssize(exist_heros));
    if (!first) return container->ChangeConditionActor(id);
    container->InitConditionActor(id);
    container->InitRuneType(1);
}

void UISelectHeroRune::RefreshInventory() {
    container->RefreshInventory();
}

void UISelectHeroRune::OnSelectRune(Ref<UIRuneItem> item) {
    if (item->isEmpty()) return;
    playOutgame("button_click_01", node());
    const bool worn = item->rune_data()->EquipActor() != 0;
    UIRuneInfo::instance()->Show(selected_hero->ref_id, item,
                                 worn ? UIRuneInfo::extra_unequip : UIRuneInfo::extra_equip);
}

void UISelectHeroRune::OnBtnRuneSynthesis() {
    UIRuneSynthesis::instance()->Show();
}

void UISelectHeroRune::OnBtnInfo() {
    showRuneHelp();
}

void UISelectHeroRune::OnBtnClose() {
    if (UISelectHero_Pve::isShown())
        UISelectHero_Pve::instance()->RefreshRunePreview();
    else if (UICardInfo::isShown())
        UICardInfo::instance()->RefreshRunePreview();
    Hide();
}

}  // namespace tarnhold
