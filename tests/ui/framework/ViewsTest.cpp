/*
 * Checks the smaller views against the shipped tables: icons, rows of card stats, lists of cards,
 * tooltips and frames. Most tests walk through whole tables or lists, so a new row without a
 * picture or with an odd text fails here before a player sees it. The others pin single values,
 * mostly at the edges of a range. Some tables and settings are static, and a test that changes one
 * puts it back.
 */
#include "engine/picture/PresentationHandles.h"
#include "engine/scene/SceneFile.h"
#include "refdata/battle/RefHero.h"
#include "ui/framework/FrameworkTest.h"
#include "ui/framework/views/CardStatBuilder.h"
#include "ui/framework/views/Tooltips.h"
#include "ui/framework/views/UICardHeroEdge.h"
#include "ui/framework/views/UIMultipleIconItem.h"
#include "ui/framework/widgets/UITouchManager.h"

namespace tarnhold {
namespace {

struct Views : FrameworkTest {
    static std::vector<CardStat> statsOf(int card, CardStatBuilder::RuneFactor runes = {}) {
        std::vector<CardStat> rows;
        CardStatBuilder::Build(RefActor::GetActor(card), 1, rows, runes);
        return rows;
    }
    // Gives an empty row if the card has none of that type, so a missing row shows as a wrong
    // value in the comparison.
    static CardStat statOf(int card, int type, CardStatBuilder::RuneFactor runes = {}) {
        for (const CardStat& row : statsOf(card, runes))
            if (row.stat_type == type) return row;
        return {};
    }
};

std::string spriteName(const Shared<Sprite>& sprite) {
    return sprite ? sprite->name : "none";
}

TEST_F(Views, EverySpriteThatTheListsAndRewardsNameIsDrawn) {
    const auto file = engine::readSceneFile("assets/Others_IconsData_Manager.json");
    // Throws if the entry has another kind of content, which fails the test at once.
    const auto members = [&](const char* name) { return std::get<Shared<JsonValue::Map>>(file->get(name).content); };
    for (const auto& [name, list] : *members("lists"))
        for (int i = 0; i < std::ssize(*std::get<Shared<JsonValue::List>>(list.content)); ++i)
            EXPECT_TRUE(IconList{name}(i)) << name << " " << i;
    for (const auto& [type, name] : *members("rewards"))
        EXPECT_TRUE(Icons::GetPaymentIcon(std::stoi(type), -1)) << type;
    for (const auto& [id, actor] : allRows<RefActor>())
        if (actor->role_type > 0) EXPECT_TRUE(Icons::GetUnitType(actor)) << id;
    for (const FixedIcon& fixed : {Icons::GetPointIcon, Icons::GetPointIcon_Champions, Icons::GetIconStatLife,
                                   Icons::GetIconStatAttack, Icons::GetLogo})
        EXPECT_TRUE(fixed());
    for (const bool legendary : {false, true}) EXPECT_TRUE(UIData::getCardDrawedEffect(legendary));
    EXPECT_TRUE(UIData::getUpgradeEffect(1));
}

TEST_F(Views, AnIndexOutsideAListGivesWhatThatListPromises) {
    // The lists differ outside their range. Some give no sprite, some the nearest end: rune type 0
    // gives the first icon and 9 the fourth. For payment type 90 the second number is the id of an
    // actor, here 1000.
    const std::pair<Shared<Sprite>, const char*> cases[]{{Icons::GetRankingRibbon(3), "none"},
                                                         {Icons::GetRankingRibbon(-1), "none"},
                                                         {Icons::GetCardLevelBoard(9), "gauge"},
                                                         {Icons::GetBattleLogResultIcon_Profile(7), "skull"},
                                                         {Icons::GetUnlockCardTier(9), "slot_open_3"},
                                                         {Icons::GetCardStatisticsRanking(1), "rank_1"},
                                                         {Icons::GetRuneTypeIcon(0), "rune_type_1"},
                                                         {Icons::GetRuneTypeIcon(9), "rune_type_4"},
                                                         {Icons::GetPaymentIcon(11, 2), "icon_goods_coinel02"},
                                                         {Icons::GetPaymentIcon(120, 1), "none"},
                                                         {Icons::GetPaymentIcon(90, 1000), "icon_isolde_varr"},
                                                         {Icons::GetGuildIconSymbol(0), "icon_guild_symbol01"}};
    for (const auto& [sprite, name] : cases) EXPECT_EQ(spriteName(sprite), name);
    EXPECT_EQ(UIData::getCardRarity(0, true), ColorList::grey);
    EXPECT_EQ(UIData::getCardRarity(2), Color::fromBytes(0x7c, 0xc0, 0xff));
    EXPECT_EQ(UIData::getGauge_Grid(3), ColorList::blue);
}

TEST_F(Views, ALateSpriteDoesNotReplaceANewerOne) {
    const auto image = addNode({})->add<Image>();
    // Taken before the newer sprite is set, so it stands for a load that was started first and
    // ends last.
    const SpriteCallback late = into(image);
    setSprite(image, "ruby");
    late(IconData::GetSprite("coin"));
    EXPECT_EQ(spriteName(image->sprite), "ruby");
}

TEST_F(Views, EveryCardHasNamedStatRowsInTheFormsThatScreensRead) {
    for (const auto& [id, actor] : allRows<RefActor>()) {
        for (const CardStat& row : statsOf(id)) {
            SCOPED_TRACE(actor->name + " " + row.name + " " + row.value);
            EXPECT_FALSE(row.name.empty() || row.value.empty());
            // The comparison gives 0 or 1, so types 0 and 7 need exactly one colon and the others
            // must have none.
            EXPECT_EQ(std::ranges::count(row.value, ':'), row.stat_type == 0 || row.stat_type == 7);
            if (actor->role_type == Const::ActorRoleType_Coop_Boss)
                EXPECT_TRUE(row.stat_type >= 3 && row.stat_type <= 6);
        }
    }
    const float hp = RefActorBasePower::Get(*RefActor::GetActor(1000), 1, 1, false)->hp.toFloat();
    // A rune factor of 0.5 adds half of the base value, written apart from it: 1000 would read
    // "1,000+500".
    EXPECT_EQ(statOf(1000, CardStat::Stat_Health, RuneStatFacotrs{.hp_max = 0.5f}).value,
              formatText("{0:N0}+{1:N0}", hp, hp / 2));
    // Damage with a lower and an upper value is written with "~" between them.
    for (const int id : {30, 203, 310, 218})  // the last has another use for its third number
        EXPECT_EQ(statOf(id, CardStat::Stat_Damage).value.find('~') != std::string::npos, id != 218);
    EXPECT_EQ(statOf(214, CardStat::Stat_Target).value, "Buildings");
    EXPECT_EQ(statOf(310, CardStat::Stat_AttackRange).value, "2.5");
    EXPECT_EQ(statOf(315, CardStat::Stat_DamageType).value, "Several");
    EXPECT_EQ(statsOf(Const::ActorID_Spell_Random).size(), 1u);
    EXPECT_EQ(statOf(413, CardStat::Stat_Health).value, "700") << "of the stone that it raises";
    EXPECT_EQ(statOf(601, CardStat::Stat_HPStealRate).relative_stat, 601002);
    EXPECT_EQ(statOf(601, CardStat::Stat_HPStealRate).card_level, 8) << "the level that is written on a new card";
    // -1 means that the stat refers to no other.
    EXPECT_EQ(statOf(601, CardStat::Stat_Health).relative_stat, -1);
    // The answer depends on the card as well as on the stat: healing grows with the level for 406
    // but not for 405.
    EXPECT_TRUE(StatTypeExtention::IsCardStateUpgradableByLevel(CardStat::Stat_Heal, RefActor::GetActor(406)));
    EXPECT_FALSE(StatTypeExtention::IsCardStateUpgradableByLevel(CardStat::Stat_Heal, RefActor::GetActor(405)));
}

TEST_F(Views, ListsOfCardsLeaveOutWhatNobodyCanHave) {
    // With early the list also takes the cards of the early access list, and with all the
    // unreleased ones too.
    const auto ofTier = [](int tier, bool early, bool all) {
        Rows<RefActor> list;
        RefData_Extention::getListActor_Tier(tier, list, early, all);
        return list;
    };
    EXPECT_TRUE(ofTier(0, false, false).empty());
    const Rows<RefActor> released = ofTier(1, false, false);
    Row<RefActor> unreleased;
    for (const auto& actor : ofTier(1, false, true))
        if (actor->rarity > 0 && actor->unlock_league_ref_id >= 99) unreleased = actor;
    // Both are needed below, and stopping here is harmless because the static list has not been
    // changed yet.
    ASSERT_TRUE(unreleased && !released.empty());
    EXPECT_EQ(std::ranges::count(released, unreleased), 0);

    // Makes the unreleased card the only one with early access, so the list has to grow by exactly
    // one.
    const auto before = std::exchange(RefActor::list_early_access_id, {unreleased->id});
    EXPECT_EQ(ofTier(1, true, false).size(), released.size() + 1);
    for (const bool early : {false, true}) {
        Rows<RefActor> list;
        RefData_Extention::getListActor_Rarity(unreleased->rarity, list, early);
        // The flag counts as 0 or 1, so the card is expected once with early access and not at all
        // without.
        EXPECT_EQ(std::ranges::count(list, unreleased), early);
    }
    // The list is static and would change what later tests see.
    RefActor::list_early_access_id = before;
}

TEST_F(Views, ATooltipStaysInsideTheScreenAndOffItsTarget) {
    addScreen()->Show();
    int number = 0;
    // Two places near opposite corners, where the board has to give way, and the middle, where it
    // has room.
    for (const Float2 place : {Float2{-200, 370}, Float2{200, -370}, Float2{0, 0}}) {
        const auto target = addNode(place);
        setSprite(target->add<Image>(), "icon_isolde_varr");
        UIActorTooltip::instance()->Setup(1000, target);
        world.step();
        picture("tooltip_" + std::to_string(number++));
        const engine::Rect board = UIActorTooltip::instance()->node()->child(0)->worldRect();
        // The part that two rectangles share equals the board only if the board lies wholly inside
        // the screen.
        EXPECT_EQ(engine::Rect::common(board, engine::sceneTop().rect()), board);
        EXPECT_FALSE(board.overlaps(target->worldRect()));
        // A tooltip whose target is hidden has to close by itself within a step.
        target->setActive(false);
        world.step();
        EXPECT_FALSE(UIActorTooltip::instance()->isOpen());
    }
}

TEST_F(Views, TheFirstTouchOnlyArmsATooltip) {
    const auto target = addNode({});
    // A type made up here will do, as Setup needs only a ref_id from it.
    const struct {
        int ref_id = 1000;
    } card;
    UISkillInfo::instance()->Setup(card, 0, target);
    // The touch that opened the tooltip would otherwise close it at once, so the first one is let
    // pass and the second closes.
    world.tap(target);
    EXPECT_TRUE(UISkillInfo::instance()->isOpen());
    world.tap(target);
    EXPECT_FALSE(UISkillInfo::instance()->isOpen());
    EXPECT_FALSE(UISkillInfo::instance()->tr_target);
}

TEST_F(Views, TheFrameOfHonourShowsFromLevelTwoAndShinesFromFour) {
    Const::Init();
    const auto edge = copyTemplate("hero_edge", addNode({}, {70, 88}))->get<UICardHeroEdge>();
    const auto shines = [&] { return !edge->node()->below<UIAdditiveEffect>(Inactive::skip).empty(); };
    // The levels jump up and down so that what an earlier one has left behind is noticed: after 5
    // the shine has to go again for 1.
    for (const int level : {5, 1, 2, 3, 0, 4}) {
        edge->Setup(level);
        EXPECT_EQ(edge->node()->active(), level > 1);
        EXPECT_EQ(shines(), level > 3);
    }
    // Level 4 would shine, but a frame that is switched off turns grey and loses its effect.
    edge->ChangeFrameState(false, 4);
    EXPECT_FALSE(shines());
    EXPECT_EQ(edge->icon_hero_edge->material, Const::Material_Grayscale);
}

TEST_F(Views, EveryResearchHasAnIcon) {
    const auto icons = engine::findTemplate("research_icons")->get<UIMultipleIconItem>();
    for (const auto& [id, row] : allRows<RefSkill>())
        EXPECT_EQ(spriteName(icons->GetItem(id - 1, addNode({})).at(0)->sprite), "research_" + std::to_string(id));
}

}  // namespace
}  // namespace tarnhold
