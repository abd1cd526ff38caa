#include "ui/guild/raid/UIGuildHunting.h"

#include "ui/guild/GuildKit.h"
#include "ui/guild/raid/UIGuildHuntingDeck.h"
#include "ui/guild/raid/UIGuildHuntingRewardAvaliables.h"
#include "ui/league/ranking/UIRanking2.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/main/UIMenu.h"
#include "userdata/guild/GuildHuntingSystem.h"

namespace tarnhold {

void UIGuildHunting::Show() {
    setShown(main_pivot, false);
    UIWindow::Show();
    background->SnapScreen();
    setShown(UIAccount::instance(), false);
    UIMenu::instance()->Hide();
    SetupUserProfile();
    setShown(loading_indicator, true);
    GuildHuntingSystem::RefreshGuildHunting(false, whileAlive(this, [this] {
                                                ShowUpdate();
                                                fire(anim, "open");
                                            }));
}

void UIGuildHunting::OnBtnClose() {
    if (UIScreenLock::isShown()) return;
    TurnOnManager::Show_UI();
    setShown(UIAccount::instance(), true);
    UIMenu::instance()->Show();
    Hide();
}

void UIGuildHunting::refresh(bool force) {
    GuildHuntingSystem::RefreshGuildHunting(force, whileAlive(this, [this] { ShowUpdate(); }));
}

void UIGuildHunting::OnBtnRefreshAll() {
    setShown(loading_indicator, true);
    refresh(true);
}

void UIGuildHunting::OnBtnForceNeedUpdate() {
    GuildHuntingSystem::SetNeedUpdate();
}

// ---- what it shows

void UIGuildHunting::SetupUserProfile() {
    const UserGameData& player = *userData().game_data();
    RefHonorNameTag::getNameTagSprite(player.name_tag, into(icon_name_tag));
    player.GetPlayerIconSprite(into(icon_user_profile));
    txt_user_name->text = engine::literal(player.name);
    txt_guild_name->text = engine::literal(guilds::own().guild->name);
}

void UIGuildHunting::ShowUpdate() {
    wait_reset = false;
    reset_again.stop();
    setShown(loading_indicator, false);
    if (!isOpen() || !guilds::isMember()) return;  // who was banished meanwhile is led out in the next frame
    setShown(main_pivot, true);
    RefreshRemainTime();
    RefreshActivityState();
    BuildStage();
    RefreshRemainTicket();
    RefreshSlotSequence();
    OnBtnRewardInfomation();
}

void UIGuildHunting::onFrame() {
    RefreshRemainTime();
}

void UIGuildHunting::RefreshRemainTime() {
    if (!guilds::isMember() || GuildHuntingSystem::RemainTime().ticks <= 0) return OnBtnClose();
    if (reset_again.isDue()) askForReset();
    if (wait_reset) return;
    txt_remain_time->text =
        uiText("GUILD_HUNT_LIMIT_TIME", StringManager::MakeTimeSpanString(GuildHuntingSystem::RemainTime()));
    if (GuildHuntingSystem::RemainResetTime().ticks > 0) return;

    wait_reset = true;
    askForReset();
}

void UIGuildHunting::askForReset() {
    reset_again.stop();
    // The reset's own answer isn't merged: only a refresh brings the new day.
    setShown(loading_indicator, true);
    GuildHuntingSystem::DailyRsetGuildHunting(whileAlive(this, [this](bool has_renewed) {
        if (has_renewed) return refresh(true);
        setShown(loading_indicator, false);
        reset_again.setIn(5);
    }));
}

void UIGuildHunting::RefreshActivityState() {
    const auto standing = GuildHuntingSystem::GetMyRankData(GuildHuntingSystem::all_slots);
    txt_guild_rank->text = standing ? std::to_string(standing->Rank()) : "-";
    txt_accumulate_point->text = standing ? grouped(standing->Score()) : "-";
}

void UIGuildHunting::RefreshRemainTicket() {
    using Raid = GuildHuntingSystem;
    const int allowed = Raid::ticket_daily_resetable_count(), bought = Raid::ticket_dialy_reseted_count();
    txt_ticket_count->text = guilds::outOf(Raid::remain_play_ticket(), Raid::daily_ticket_amount());
    const bool fights_left = !std::ranges::all_of(stages, [](const auto& stage) { return stage->ui_is_completion(); });
    setShown(btn_buy_ticket, Raid::remain_play_ticket() == 0 && bought < allowed && fights_left);
    txt_buy_payment_amount->text = std::to_string(Raid::ticket_buy_payment_amount());
    Icons::GetPaymentIcon(Raid::ticket_buy_payment_type(), Raid::ticket_buy_payment_type_id(),
                          into(icon_buy_payment_type));
    txt_remain_buyable->text = formatText("({0}/{1})", allowed - bought, allowed);
    txt_remain_buyable->color = bought == allowed ? Color{1, 0, 0, 1} : Color();
}

void UIGuildHunting::BuildStage() {
    for (int index = 0; index < std::ssize(stages); ++index) {
        stages[index]->Setup(index + 1);
        stages[index]->node()->setSiblingIndex(index);
    }
    txt_hunting_round->text = uiText("GUILD_HUNT_AREA_COUNT", GuildHuntingSystem::CurrentSequence()->sequence);
}

void UIGuildHunting::RefreshSlotSequence() {
    for (const auto& stage : stages)
        if (stage->ui_is_completion()) stage->node()->moveLast();
}

// ---- where it leads

void UIGuildHunting::OnSelectStage(Ref<UIGuildHuntingStage> stage) {
    if (GuildHuntingSystem::remain_play_ticket() == 0) return inform("CO_OP_TICKET_CHARGE_ERROR_TOAST");
    PushTurnOn();
    UIGuildHuntingDeck::instance()->Show(stage);
}

void UIGuildHunting::OnBtnRewardInfomation() {
    if (GuildHuntingSystem::HasRewardables())
        UIGuildHuntingRewardAvaliables::instance()->Show(whileAlive(this, [this] { refresh(false); }));
}

void UIGuildHunting::OnBtnRankingTable() {
    constexpr int page_index_guild_local_ranking = 3, guild_local_rank_content_type_guild_hunting = 0;
    const auto ranks = GuildHuntingSystem::GetRankDatas(GuildHuntingSystem::all_slots);
    if (!ranks || ranks->empty()) return;
    PushTurnOn();
    UIRanking2::instance()->Show(page_index_guild_local_ranking, guild_local_rank_content_type_guild_hunting);
}

// ---- buying tickets

void UIGuildHunting::OnBtnBuyTicket() {
    UIAccount::instance()->Show();
    UIAccount::instance()->SetSortingOrder(engine::Layer::TopLayer, 2);
    const auto ask = [this](Shared<Sprite> icon) {
        const Ref<UIPopup> box = UIPopupRoot::SpawnPopup(
            UIPopupRoot::ConfirmPayment, uiText("SHOP_PURCHASE_LOOTBOX_BUY_BTN"),
            uiText("ITEM_BUY_ALARM_DESC", uiText("GUILD_HUNT_TICKET_NAME")), whileAlive(this, [this] { buyTickets(); }),
            {}, {.ruby_count = GuildHuntingSystem::ticket_buy_payment_amount(), .payment_icon = icon});
        start(this, ShowAccountHudForBuyTicket(box));
    };
    Icons::GetPaymentIcon(GuildHuntingSystem::ticket_buy_payment_type(), 0, whileAlive(this, ask));
}

Routine UIGuildHunting::ShowAccountHudForBuyTicket(Ref<UIPopup> popup) {
    while (popup) co_await NextFrame{};
    UIAccount::instance()->RestoreLayer();
    UIAccount::instance()->Hide();
}

void UIGuildHunting::buyTickets() {
    namespace Payment = GameConst::RewardType;
    const int type = GuildHuntingSystem::ticket_buy_payment_type(),
              price = GuildHuntingSystem::ticket_buy_payment_amount();
    if (type != Payment::cash && type != Payment::gold)
        throw Error(formatText("Not Considered Payment Type {0}", type));
    if (type == Payment::cash && userData().game_data()->Cash() < price)
        UIPopupRoot::SpawnNotEnoughRuby();
    else if (type == Payment::gold && userData().game_data()->gold < price)
        UIPopupRoot::SpawnnotEnoughGold();
    else
        HttpClient::Guild_Match_Raid_DailyPay(underLock(this, {.then = [this] { RefreshRemainTicket(); }}));
}

// ---- a stage

void UIGuildHuntingStage::Setup(int slot_id) {
    current_slot = guilds::own().dic_guild_match_raid_slot.get(slot_id);
    node()->setActive(current_slot != nullptr);
    if (!current_slot) return;
    SetupRewardAndProgressInform();
    sld_progress_ratio->set(static_cast<float>(current_slot->raid_point));
    txt_clear_ratio->text = numberText(sld_progress_ratio->share() * 100, "F1") + "%";
    showCompletion(sld_progress_ratio->get() >= sld_progress_ratio->maximum());
}

void UIGuildHuntingStage::SetupRewardAndProgressInform() {
    const int slot_id = current_slot->slot_id;
    sld_progress_ratio->setRange(0, static_cast<float>(GuildHuntingSystem::CurrentSequence()->raid_point_goal));
    ref_raid_map = RefDataManager::GetRefData<RefGuildMatchRaidMap>(slot_id);
    ref_raid_boss = RefDataManager::GetRefData<RefGuildMatchRaidBoss>(current_slot->boss_id);
    txt_stage_title->text = RefGuildMatchRaidMap::MapTitle(*ref_raid_map);
    setSprite(img_background, ref_raid_boss->boss_image);
    txt_stage_join_member_count->text =
        uiText("GUILD_HUNT_AREA_PLAYING_MEMBER", GuildHuntingSystem::GetCurrentPlayingMemeberCount(slot_id));

    const auto& reward = ref_raid_reward_info = GuildHuntingSystem::GetCurrentSequenceRaidRefReward(slot_id);
    reward_join.SetActive(reward != nullptr);
    reward_completion.SetActive(reward != nullptr);
    if (!reward) return;
    reward_join.Setup(reward->play_reward_type, reward->play_reward_ref_id, reward->play_reward_amount);
    reward_completion.Setup(reward->clear_reward_type, reward->clear_reward_ref_id, reward->clear_reward_amount);
}

void UIGuildHuntingStage::showCompletion(bool completed) {
    setShown(root_completion_view, completed);
    setUsable(node()->get<Button>(), !completed);
    setGray(root_completion_view, false);
}

void UIGuildHuntingStage::OnSelect() {
    UIGuildHunting::instance()->OnSelectStage(this);
}

void UIGuildHuntingStage::RewardView::Setup(int reward_type, int reward_id, int reward_amount) {
    using namespace GameConst::RewardType;
    constexpr std::array counted{card_ticket, card, unpack_card_pack, card_by_league, card_by_rarity};
    Icons::GetPaymentIcon(reward_type, reward_id, into(icon));
    if (reward_type == honor_player_icon || reward_type == emoticon)
        amount->text.clear();
    else
        amount->text = formatText(std::ranges::count(counted, reward_type) ? "x{0:N0}" : "{0:N0}", reward_amount);
}

}  // namespace tarnhold
