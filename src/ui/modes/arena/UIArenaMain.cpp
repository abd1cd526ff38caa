/*
 * Shows an arena run and decides when it has ended. Show and onEnabled both lead to build, which
 * fills in progress, deck and tabs from the current user data and then claims the reward if the
 * run is over. Surrendering takes the same path to the claim, whose answer is handed to
 * UIArenaReward. Every way out through leave returns the card icons and the hero's model first.
 */
#include "ui/modes/arena/UIArenaMain.h"

#include "core/codec/MsgPackMessage.h"
#include "match/client/MatchClientFactory.h"
#include "net/api/HttpClient.h"
#include "net/wire/SyncData.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefArena.h"
#include "refdata/shop/RefCardPack.h"
#include "refdata/store/RefDataManager.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/framework/base/UIBase.h"
#include "ui/framework/views/Item_Skin.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/arena/ArenaDeck.h"
#include "ui/modes/arena/UIArenaReward.h"
#include "ui/modes/arena/UISelectArenaDeck.h"
#include "ui/shared/Answers.h"
#include "ui/shared/UIRewardRoot.h"
#include "userdata/UserDataManager.h"
#include "userdata/modes/ArenaManager.h"

namespace tarnhold {

void UIArenaMain_RewardItem::Setup(int win_count, int fee_type) {
    txt_desc->text = uiText("COLOSSEUM_REWARD_TOOLTIP_TITLE_02", win_count);
    // All three are hidden first because the loop only ever turns on what it finds. A count
    // without a reward row shows just its title.
    setShown(img_card_pack, false);
    setShown(txt_gold, false);
    setShown(txt_ruby, false);
    for (const auto& [id, reward] : allRows<RefArenaReward>()) {
        // A reward belongs to a number of victories and to the kind of fee paid, so both must
        // match. Several rows may match, for instance one of gold and one with a pack.
        if (reward->win_id != win_count || reward->fee_type != fee_type) continue;
        if (isMoney(reward->reward_type)) {
            const Ref<Text> amount = isGold(reward->reward_type) ? txt_gold : txt_ruby;
            amount->text = grouped(reward->reward_amount);
            setShown(amount, true);
        } else if (const auto pack = RefDataManager::GetRefData<RefCardPack>(reward->reward_ref_id);
                   pack && reward->reward_type == GameConst::RewardType::unpack_card_pack) {
            setSprite(img_card_pack, pack->icon);
            setShown(img_card_pack, true);
        }
    }
}

void UIArenaMain::InitSingleton() {
    UIWindow::InitSingleton();
    setShown(source_icon, false);
    OnBtnHideSurrenderPopup();
}

void UIArenaMain::Show() {
    // Cleared before the base Show, so that onEnabled doesn't build the screen just ahead of the
    // build below.
    _onEnable = false;
    _currentSlot = 0;
    OnBtnHideSurrenderPopup();
    UIBase::Show();
    build();
}

void UIArenaMain::onEnabled() {
    if (const auto hero = _current_hero.get()) arena::bringToFront(*hero);
    // The flag is used up here, so one ClearCheck brings one rebuild.
    if (std::exchange(_onEnable, false)) build();
}

bool UIArenaMain::isNewReivision() const {
    return _prev_user_data && arena::run()->credit < _prev_user_data->credit &&
           _prev_user_data->win_count < arena::run()->win_id;
}

void UIArenaMain::build() {
    const auto& run = arena::run();
    if (run) showProgress(*run);
    showDeck(true);
    showTabs(tabs, _currentSlot);
    if (run && isOver(*run)) ShowArenaReward();
}

void UIArenaMain::showProgress(const UserArena& run) {
    const int lives = static_cast<int>(lost_lives.size());
    // With three marks and a credit of 2, only the first mark lights up; with a credit of 0 all
    // three do.
    for (int life = 0; life < lives; ++life) lost_lives[life]->setActive(life < lives - run.credit);
    slider_progress->set(static_cast<float>(run.win_id));
    txt_win_count->text = numberText(run.win_id);
    txt_progress->text = formatText("{0}/10", run.win_id);
    // The two previews show this count and the next: 0 or 1 victories give 1 and 2, 4 give 4 and
    // 5, and 10 give 9 and 10, so they never pass the last reward.
    int previewed = run.win_id >= most_wins ? run.win_id - 1 : std::max(run.win_id, 1);
    for (const auto& preview : reward_items) preview->Setup(previewed++, run.fee_type);
}

void UIArenaMain::showDeck(bool with_hero) {
    _icons.clear();
    for (const auto& card : arena::dealtCards()) {
        // The hero goes to its own place, never among the icons, whichever tab is open.
        if (RefActor::IsHero(card->id)) {
            if (with_hero) arena::showHero(_current_hero, *card, root_hero);
        } else if (_currentSlot == 0 || _currentSlot == card->tier) {
            setSprite(_icons.add(source_icon, root_cards), card->icon);
        }
    }
}

bool UIArenaMain::isOver(const UserArena& run) {
    int cards = 0;
    for (const auto& [slot, row] : userData().arena_manager()->dic_user_arena_deck) cards += row->card_ref_id > 0;
    // Ten victories or no lives left end the run, and so does a deck whose filled slots, the
    // hero's included, differ in number from the configured size.
    return run.win_id >= most_wins || run.credit < 1 || cards != toInt32(RefArenaConfig::GetFloat("arena.deck.size"));
}

void UIArenaMain::ShowArenaReward() {
    // The victories are copied when the claim is sent, so the chest shows that count whatever the
    // answer does to the run.
    const auto showChest = [this, wins = arena::run()->win_id](const MsgPackMessage& answer) {
        leave();
        UIArenaReward::instance()->ShowArenaReward(wins, answer);
    };
    HttpClient::Arena_Reward_Get(underLockAndIndicator(this, {.then = showChest}));
}

void UIArenaMain::OnBtnTab(int index) {
    // Stores the new tab and stops if it was open already. A change redraws the icons only and
    // keeps the loaded hero.
    if (std::exchange(_currentSlot, index) == index) return;
    showDeck(false);
    showTabs(tabs, _currentSlot);
}

void UIArenaMain::OnBtnStartBattle() {
    // Asks for a rebuild on return, when the battle may have changed victories and lives.
    ClearCheck();
    MatchClientFactory::getSingleton()->createArenaBattle();
}

void UIArenaMain::OnBtnReroll() {
    HttpClient::Arena_Change_Status(GameConst::ArenaMatch::Status::selectDeck,
                                    underLockAndIndicator(this, {.then = [this] {
                                                              leave();
                                                              UISelectArenaDeck::instance()->Show();
                                                          }}));
}

void UIArenaMain::OnBtnClose() {
    leave();
    modes::goToAdventureTab();
}

void UIArenaMain::leave() {
    _icons.clear();
    // This also outdates a load still under way, so its model won't settle in the closed screen.
    _current_hero.clear();
    Hide();
}

}  // namespace tarnhold
