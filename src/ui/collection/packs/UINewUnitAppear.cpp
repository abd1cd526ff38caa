/*
 * Presents one unit as an image or one hero as a model, then plays the appearance animation. Calls
 * by name from the animation bring in the sound and the end, which hides the window and moves the
 * tutorial on. The id kept by SetupActorData picks the sound.
 */
#include "ui/collection/packs/UINewUnitAppear.h"

#include "ui/collection/CollectionKit.h"
#include "ui/framework/views/HeroSkin_Pivot.h"
#include "ui/tutorial/director/UITutorial_TEST.h"

namespace tarnhold {

using namespace collection;

void UINewUnitAppear::SetupActorData(int ref_id) {
    const Row<RefActor> actor = RefActor::GetActor(ref_id);
    if (!actor) return;
    _cur_ref_id = ref_id;
    // Ids from 1000 up are heroes: 1002 gets the model, 302 the image.
    const bool hero = ref_id >= 1000;
    const int skin_id = ref_id == 1002 ? 100202 : 0;
    // If the model cannot be set up, the window does not open.
    if (hero && !hero_skin_pivot->Setup(ref_id, skin_id, Const::RenderTexture_Hero_UI_Index_Basic)) return;
    if (!hero) setSprite(img_unit, actor->image);
    setShown(img_unit, !hero);
    setShown(hero_skin_pivot, hero);
    SetPivot(ref_id, hero ? tr_hero_parent : img_unit->node());

    Show();
    txt_name->text = StringManager::GetName(ref_id);
    aniamtor->play("NewUnitAppear");
}

void UINewUnitAppear::SetPivot(int ref_id, Ref<Node> target) {
    const auto pivot = std::ranges::find(array_unit_pivot, ref_id, &UnitPivot::ref_id);
    // A unit without an entry keeps the places as they are.
    if (pivot == array_unit_pivot.end()) return;
    tr_ribon->setPosition(pivot->ribon_pos);
    target->setPosition(pivot->position);
    target->setScale(pivot->scale);
}

void UINewUnitAppear::OnAnimationPlaySound() {
    // Positions pair with sounds, so 304 plays sounds[2]. Other ids stay silent.
    constexpr std::array heard{302, 1001, 304, 1000, 1002};
    for (std::size_t i = 0; i < heard.size(); ++i)
        if (heard[i] == _cur_ref_id) SoundControl::PlayUISound(sounds[i], 1);
}

void UINewUnitAppear::OnAnimationProcess(int index) {
    if (index != -1) return;
    Hide();
    UITutorial_TEST::instance()->NextSubStep();
}

}  // namespace tarnhold
