/*
 * Checks the figures of heroes and the emoticons: that the tables name pictures that exist, that a
 * later request wins over an earlier one, and that pooled figures come back unchanged. Figures
 * arrive late, so a test asks for one, lets the installed game settle and only then compares the
 * names of the visible sprites.
 */
#include "assets/bundles/AssetBundleManager.h"
#include "engine/picture/Canvas.h"
#include "support/InstalledGame.h"
#include "ui/framework/FrameworkTest.h"
#include "ui/framework/views/HeroSkin_Pivot.h"
#include "ui/framework/views/Item_Skin.h"
#include "ui/framework/views/UIEmoticon.h"
#include "userdata/skins/SkinManager_Client.h"

namespace tarnhold {
namespace {

struct Models : FrameworkTest {
    support::InstalledGame game;

    Models() {
        SoundControl::Init();
        SkinManager_Client::instance()->InitSkinInfoData();
    }
    // Joins the sprite names of the active images below the node. One figure gives just its name,
    // and an empty string means that nothing is visible.
    static std::string figureOf(Ref<Node> node) {
        std::string names;
        for (const auto& image : node->below<Image>(Inactive::skip)) names += image->sprite->name;
        return names;
    }
    // Lays nodes out in rows of five, with x from -176 to 176. Number 7 is in column 2 of row 1,
    // which gives {0, 190}.
    static Float2 cell(int number) {
        return {static_cast<float>(number % 5 * 88 - 176), static_cast<float>(300 - number / 5 * 110)};
    }
};

struct EmoticonOwner : Component {
    int steps = 0;
    void OnAnimationProcess(int step) { steps += step; }
    CALLS(EmoticonOwner, OnAnimationProcess)
};

TEST_F(Models, EverySkinOfEveryHeroAndOfTheKeepHasOne) {
    std::vector<std::pair<Ref<HeroSkin_Pivot>, std::string>> shown;
    const auto show = [&](int actor, int skin, const std::string& portrait) {
        const auto pivot = addNode(cell(static_cast<int>(shown.size())))->add<HeroSkin_Pivot>();
        EXPECT_TRUE(pivot->Setup(actor, skin, 12)) << portrait;
        shown.emplace_back(pivot, portrait);
    };
    for (const auto& [id, actor] : allRows<RefActor>())
        if (actor->type == Const::ActorType_Hero) show(id, 0, actor->portrait_battle);
    for (const auto& [id, skin] : allRows<RefSkin>()) show(skin->target_actor, id, skin->portrait());
    game.settle();
    world.step();
    picture("skins");
    // A portrait is the figure's name with "battle_" before it, which ties each row of the table
    // to the figure that was loaded for it.
    for (const auto& [pivot, portrait] : shown) {
        EXPECT_EQ("battle_" + figureOf(pivot->node()), portrait);
        EXPECT_EQ(pivot->model()->node()->scale().y, 0.5f);
    }
}

TEST_F(Models, APivotKeepsOnlyTheSkinThatWasAskedForLast) {
    const auto pivot = addNode({})->add<HeroSkin_Pivot>();
    pivot->Setup(1001, 0, 0);
    game.settle();
    // This one is still loading when the next Setup comes, so its late figure must not replace
    // that of hero 1001.
    pivot->Setup(1000, 100001, 0);
    ASSERT_TRUE(pivot->isLoading());
    pivot->Setup(1001, 0, 0);
    game.settle();
    EXPECT_EQ(figureOf(pivot->node()), "oswin_pyre");
    // The skin worked for hero 1000, but it is refused for 1001, and the refusal also takes away
    // the figure that was there.
    EXPECT_FALSE(pivot->Setup(1001, 100001, 0));
    EXPECT_EQ(figureOf(pivot->node()), "");
}

TEST_F(Models, AHeroItemChangesItsSkinAndItsPlace) {
    const auto item = addNode({})->add<UIRenderTexture_Hero_Item>();
    item->Setup(1000);
    EXPECT_TRUE(item->Show(100002, 9));
    game.settle();
    EXPECT_EQ(figureOf(item->node()), "isolde_varr_festival");
    EXPECT_EQ(item->node()->child(0)->scale(), item->GetUITransform(100002, 9)->scale);
    // A negative x scale mirrors the figure, so this makes sure that the compared transform is not
    // a plain one.
    EXPECT_LT(item->node()->child(0)->scale().x, 0);
    // Goes back from the skin that Show was given to the hero's plain figure.
    item->CheckCurrentSkin();
    EXPECT_EQ(figureOf(item->node()), "isolde_varr");
    EXPECT_FALSE(item->ResetItem(4711, 0));
}

TEST_F(Models, OneThatHasFadedOutComesBackFromThePoolWhole) {
    const auto parent = addNode({});
    Ref<Item_Skin> model;
    // The callback fills model during settle, so the result is only there after it.
    const auto take = [&] {
        ItemSkinManager::getSkin("battle_wren_ashdown", parent, [&](Ref<Item_Skin> made) { model = made; });
        game.settle();
        return model;
    };
    const auto first = take();
    first->node()->get<UIHero_Skin_Item>()->place(12);
    // Hands the faded figure back to the pool, which is why the parent has no child afterwards.
    first->fadeout_callback = [](Ref<Item_Skin> faded) { SceneObjectCache::Delete(faded->node()); };
    first->setAniStateFadeOut(2);
    world.run(0.5);
    EXPECT_EQ(parent->childCount(), 0);
    // The pool has to give the same object again, with alpha, scale and callback as at the start.
    // A callback left over would send the new figure back as soon as it fades.
    EXPECT_EQ(take(), first);
    EXPECT_EQ(first->node()->get<CanvasGroup>()->alpha, 1);
    EXPECT_EQ(first->node()->scale().y, 1);
    EXPECT_FALSE(first->fadeout_callback);
}

TEST_F(Models, EveryEmoticonPlaysAndTellsItsOwnerOnce) {
    const auto owner = addNode({})->add<EmoticonOwner>();
    int count = 0;
    for (const auto& [id, row] : allRows<RefEmoticon>()) {
        const auto source = AssetBundleManager::instance()->LoadEmoticon<UIEmoticon>(row->param1);
        ASSERT_TRUE(source) << row->param1;
        const auto emoticon = SceneObjectCache::Make(source, addNode(cell(count++)));
        EXPECT_EQ(figureOf(emoticon->node()), "emote_" + row->emoticon_name);
        EXPECT_TRUE(emoticon->FindLinkData("play_audio"));
        emoticon->owner = owner->node();
        emoticon->PlayEmoticon();
    }
    world.run(1);
    picture("emoticons");
    world.run(4);
    // Each emoticon has to add 1 to the sum. Since they share one owner, a silent one or one that
    // reports twice shows as a difference from count.
    EXPECT_EQ(owner->steps, count);
}

}  // namespace
}  // namespace tarnhold
