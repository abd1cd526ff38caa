/*
 * Prepares a raid battle in two windows and the card places they share. The deck window takes the
 * stage's map and boss, shows the hero and the saved deck, and asks the server for the raid's
 * state before it lets a battle begin. The editor works on its own copy of the deck: a card is
 * picked, then a place, and nothing is stored until all places are filled and the save request
 * succeeds. Both windows read the saved deck by raid slot id, so the deck window reads it again
 * when it is turned back on.
 */
#include "ui/guild/raid/UIGuildHuntingDeck.h"

#include <algorithm>

#include "match/client/MatchClientFactory.h"
#include "refdata/battle/RefActor.h"
#include "ui/collection/cards/UICardStat.h"
#include "ui/collection/deck/SelectDeckView.h"
#include "ui/collection/heroes/UISelectHero_Pve.h"
#include "ui/framework/views/CardStatBuilder.h"
#include "ui/framework/views/Item_Skin.h"
#include "ui/guild/GuildKit.h"
#include "ui/guild/raid/UIGuildHunting.h"
#include "userdata/cards/CardItem.h"
#include "userdata/guild/GuildHuntingSystem.h"

namespace tarnhold {

// ---- before the battle

void UIGuildHuntingDeck::Show() {
    // This window can't open without a stage, so the inherited Show fails at once instead of
    // showing old contents.
    throw Error("Call other show with UIGuildHuntingStage");
}

void UIGuildHuntingDeck::Show(Ref<UIGuildHuntingStage> target_stage) {
    UIWindow::Show();
    background->SnapScreen();
    // StartBattle leaves the button disabled, so each opening has to enable it again.
    btn_start_battle->setEnabled(true);
    // This has to come before RefreshDeck, which finds the saved deck through the slot id of the
    // map row stored here.
    UpdateStage(target_stage->ref_raid_map);
    UpdateBossInfo(*target_stage->ref_raid_boss);
    RefreshHero();
    RefreshDeck();
}

void UIGuildHuntingDeck::ComeBackTurnOn() {
    UIWindow::ComeBackTurnOn();
    // The stage and its boss can't have changed while another window was in front, but the hero
    // and the deck may have been edited there.
    RefreshHero();
    RefreshDeck();
}

void UIGuildHuntingDeck::OnBtnClose() {
    Hide();
    TurnOnManager::Show_UI();
}

int UIGuildHuntingDeck::raid_slot_id() const {
    return ref_raid_map->raid_slot_id;
}

void UIGuildHuntingDeck::UpdateStage(const Row<RefGuildMatchRaidMap>& map) {
    ref_raid_map = map;
    // The sequence is remembered as it was on opening. If the raid moves on meanwhile, the later
    // check still asks about the stage that the player sees. A current sequence must exist here,
    // as it is dereferenced.
    shown_sequence = GuildHuntingSystem::CurrentSequence()->sequence;
    txt_stage_title->text = RefGuildMatchRaidMap::MapTitle(*map);
}

void UIGuildHuntingDeck::UpdateBossInfo(const RefGuildMatchRaidBoss& boss) {
    const auto actor = RefDataManager::GetRefData<RefActor>(boss.boss_id);
    setSprite(icon_boss, actor->icon);
    txt_boss_name->text = StringManager::GetName(actor->id);
    txt_boss_desc->text = StringManager::GetActorDesc(actor->id);

    std::vector<CardStat> stats;
    CardStatBuilder::Build(actor, GuildHuntingSystem::guild_hunting_sequenced_boss_start_level(), stats);
    // The loop runs over the places, not the stats. With four places and three stats the last
    // place is hidden; with five stats the fifth isn't shown.
    for (std::size_t index = 0; index < stat_slots.size(); ++index) {
        setShown(stat_slots[index], index < stats.size());
        if (index < stats.size()) stat_slots[index]->Setup(stats[index], "{0}");
    }
}

void UIGuildHuntingDeck::RefreshHero() {
    const int id = userData().game_data()->hero;  // of a lent one, the player has no card
    // The card is made from the id alone, at level 1, so a hero that the player doesn't own can be
    // shown too. An id of 0 means that no hero is chosen.
    const auto hero = id != 0 ? makeShared<CardItem>(id, 1) : nullptr;
    // The same hero with a standing puppet is left alone. Without a puppet the load is tried
    // again, and without a hero the call clears the old puppet and shows the any-hero image.
    if (!hero || !hero_puppet || !hero_card_item || hero_card_item->ref_id != hero->ref_id) LoadHeroPuppet(hero);
}

void UIGuildHuntingDeck::LoadHeroPuppet(const Shared<CardItem>& hero_card) {
    // The member is emptied as the model is given back. If it stayed set, the callback below would
    // take the next model for a surplus one and delete it.
    if (hero_puppet) SceneObjectCache::Delete(std::exchange(hero_puppet, {})->node());
    hero_card_item = hero_card;
    txt_hero_name->text = hero_card ? StringManager::GetName(hero_card->ref_id) : uiText("BATTLE_HERONAME_RANDOM");
    setShown(img_any_hero, !hero_card);
    if (!hero_card) return;
    const auto take = [this, hero_card](Ref<Item_Skin> model) {
        if (!model) return;
        // Loading may end after the player has chosen another hero, or when a puppet is already in
        // place. Such a model is given back, or two would stand at the pivot.
        if (hero_card != hero_card_item || hero_puppet) return SceneObjectCache::Delete(model->node());
        hero_puppet = model;
        placePuppet();
    };
    ItemSkinManager::getSkin(hero_card->ref_data()->portrait_battle, puppet_pivot, whileAlive(this, take));
}

// A model may bring the point by which it wants to be held.
void UIGuildHuntingDeck::placePuppet() {
    const Ref<Node> model = hero_puppet->node();
    hero_puppet->refreshMaskState(true, engine::Layer::PuppetOverlay, 10);
    // The model is moved by the distance from its handle to the window's pivot. With the handle at
    // x 3 and the pivot at x 5 the whole model moves by 2, which puts the handle on the pivot. A
    // model without a node of that name stays where it was loaded.
    if (const Ref<Node> handle = model->find(puppet_position_ajust_pivot->name()))
        model->setWorldPosition(model->worldPosition() + puppet_position_ajust_pivot->worldPosition() -
                                handle->worldPosition());
}

void UIGuildHuntingDeck::RefreshDeck() {
    const auto ids = GuildHuntingSystem::GetGuildHuntingDeck(raid_slot_id());
    // The position of an id is its place in the deck. The places are indexed unchecked, so a saved
    // deck may hold at most six ids.
    for (std::size_t place = 0; place < ids.size(); ++place) deck_slots[place]->Setup(userData().FindCard(ids[place]));
}

void UIGuildHuntingDeck::OnBtnDeckEdit() {
    PushTurnOn();
    UIGuildHuntingDeckEditor::instance()->Show(raid_slot_id());
}

void UIGuildHuntingDeck::OnBtnHeroEdit() {
    PushTurnOn();
    UISelectHero_Pve::instance()->Show();
}

// A battle passes up to three gates: a full deck, a fresh look at the raid, and the player's
// consent if other members are fighting on this slot.
void UIGuildHuntingDeck::OnBtnStartBattle() {
    // A saved card may be another version's: its place is empty, too.
    if (std::ranges::any_of(deck_slots, [](const auto& place) { return place->is_empty(); }))
        return warn("GUILD_HUNT_DECK_SET_TOAST_01");
    ifStillThere([this] {
        const int fighting = GuildHuntingSystem::GetCurrentPlayingMemeberCount(raid_slot_id());
        if (fighting < 1) return StartBattle();
        // The question may stay open for long, so the raid is checked a second time after the
        // player agrees.
        const auto agreed = [this] { ifStillThere([this] { StartBattle(); }); };
        UIPopupRoot::SpawnYesNo(uiText("GUILD_HUNT_PLAY_ALARM_01", fighting), whileAlive(this, agreed));
    });
}

// Others may have cleared the road or the whole raid, it may be over, or the player out of the guild.
void UIGuildHuntingDeck::ifStillThere(std::function<void()> begin) {
    // The screen lock is taken while this callback is built, before the request goes out, so
    // nothing can be pressed while the answer is awaited. It is released first in the callback,
    // ahead of the early return and of any message or popup.
    const auto goOn = [this, begin = std::move(begin), lock = std::make_shared<UIScreenLock::Hold>()] {
        lock->release();
        // The window may have been closed while the request was running; then neither a battle nor
        // a message should follow.
        if (!isOpen()) return;
        const bool is_over = !guilds::isMember() || !GuildHuntingSystem::is_open();
        if (!is_over && !GuildHuntingSystem::IsClearedSequenceSlot(shown_sequence, raid_slot_id())) return begin();
        inform(is_over ? "GUILD_UI_RAID_OVER" : "GUILD_HUNT_AREA_COMPLETE");
        // The window closes before the raid window is updated, so the player is returned to the
        // raid and not to a stage that is gone.
        OnBtnClose();
        UIGuildHunting::instance()->ShowUpdate();
    };
    GuildHuntingSystem::RefreshGuildHunting(true, whileAlive(this, goOn));
}

void UIGuildHuntingDeck::StartBattle() {
    btn_start_battle->setEnabled(false);
    TurnOnManager::StackClear();
    Hide();
    // Hide doesn't clear the map row, so the slot id can still be read here.
    MatchClientFactory::getSingleton()->createGuildHuntingMode(userData().game_data()->hero, raid_slot_id(),
                                                               raid_slot_id());
}

// ---- the editor

void UIGuildHuntingDeckEditor::InitSingleton() {
    UIWindow::InitSingleton();
    deck_selector->InitUI();
}

void UIGuildHuntingDeckEditor::Show() {
    throw Error("Call with \"raid_slot_id\" ");
}

void UIGuildHuntingDeckEditor::Show(int raid_slot_id) {
    edit_target_raid_slot_id = raid_slot_id;
    UIWindow::Show();
    background->SnapScreen();
    CollectDeck();
    deck_selector->Setup(preview_deck, [this](const Shared<CardItem>& card) { OnSelectedCard(card); });
    // Every place is drawn from the fresh copy, and the next call drops a card that was still
    // picked when the editor was last closed.
    RefreshByBuildeds(all_slots);
    OnSelectedCard(nullptr);
}

void UIGuildHuntingDeckEditor::OnBtnClose() {
    // Closing is refused while a save is running, as its answer closes the editor by this same
    // method.
    if (indicator->active() || UIScreenLock::isShown()) return;
    Hide();
    TurnOnManager::Show_UI();
}

void UIGuildHuntingDeckEditor::CollectDeck() {
    preview_deck.clear();
    // A card that isn't found stays in the list as null. Skipping it would move the later cards to
    // the wrong places.
    for (const int id : GuildHuntingSystem::GetGuildHuntingDeck(edit_target_raid_slot_id))
        preview_deck.push_back(userData().FindCard(id));
}

void UIGuildHuntingDeckEditor::RefreshByBuildeds(int target_slot_index) {
    for (int place = 0; place < std::ssize(built_slots); ++place) {
        // at() throws if the copy is shorter than the row of places, so the saved deck must have
        // an entry for each of them.
        if (place == target_slot_index || target_slot_index == all_slots)
            built_slots[place]->Setup(preview_deck.at(place));
        // Only a single changed place flashes, and only if it got a card. With target 2, place 2
        // alone is redrawn and flashes; with all_slots, which equals no index, all are redrawn and
        // none flashes.
        if (place == target_slot_index && preview_deck[place]) built_slots[place]->ShowdEffectOnce(0.5f);
    }
}

void UIGuildHuntingDeckEditor::OnSelectedCard(const Shared<CardItem>& select) {
    prepare_card_selected = select;
    for (const auto& slot : built_slots) {
        // With a card picked, each place shows exactly one of the two marks: ready if empty,
        // replace if taken. With null both go out.
        slot->ShowReadyEffect(select && slot->is_empty());
        slot->ShowReplaceEffect(select && !slot->is_empty());
    }
}

void UIGuildHuntingDeckEditor::OnSelectDeckSlot(int index) {
    preview_deck.at(index) = prepare_card_selected;
    deck_selector->RebuildSelectableDeckIcon();
    RefreshByBuildeds(index);
    // Dropping the pick also puts out the replace marks, which MakeEmpty leaves as they are.
    OnSelectedCard(nullptr);
}

void UIGuildHuntingDeckEditor::OnBtnSaveChangeDeck() {
    std::vector<int> ids;
    for (const auto& card : preview_deck) {
        // One empty place ends the save before any request is sent. The ids are gathered in the
        // order of the places.
        if (!card) return warn("GUILD_HUNT_DECK_SET_TOAST_01");
        ids.push_back(card->ref_id);
    }
    setShown(indicator, true);
    // OnBtnClose does nothing while the indicator is active or the screen is locked. Both must be
    // over before the success step runs, or the editor would stay open after a save.
    HttpClient::Guild_Match_Raid_Deck_Save(
        edit_target_raid_slot_id, ids,
        underLock(this, {.always = [this] { setShown(indicator, false); }, .then = [this] { OnBtnClose(); }}));
}

// ---- a place

void GuildHuntingCardSlot::Setup(const Shared<CardItem>& card) {
    // The frame is cleared ahead of the early return, so an emptied place doesn't stay selected.
    set_is_selected(false);
    if (!card) return MakeEmpty();
    card_item = card;
    if (board) board->setEnabled(false);
    for (const Ref<Image>& image : {icon, icon_type}) setShown(image, true);
    setShown(root_level, true);
    card->GetIconSprite(into(icon));
    if (icon_type) Icons::GetUnitType(card->ref_data(), into(icon_type));
    if (txt_level) txt_level->text = std::to_string(card->card_growth_level());
    const std::string limit = deployLimit(*card);
    setShown(root_available, !limit.empty());
    setText(txt_available, limit);
    ShowReadyEffect(false);
    ShowReplaceEffect(false);
}

void GuildHuntingCardSlot::MakeEmpty() {
    card_item = nullptr;
    if (board) board->setEnabled(true);
    hideEach(icon, icon_type, root_level, root_available, ready_effet);
    if (txt_level) txt_level->text = "-";
}

void GuildHuntingCardSlot::set_is_selected(bool selected) {
    setShown(selected_frame, selected);
}

void GuildHuntingCardSlot::ShowReadyEffect(bool shown) {
    setShown(ready_effet, shown);
}

void GuildHuntingCardSlot::ShowReplaceEffect(bool shown) {
    setShown(replace_effet, shown);
}

void GuildHuntingCardSlot::ShowdEffectOnce(float duration) {
    // Switching the node off and on starts the effect afresh when it is still showing from an
    // earlier call.
    setShown(tr_effect, false);
    setShown(tr_effect, true);
    // Each call takes a new number, and a timer hides the effect only if its number is still the
    // latest. With calls at 0 and 0.3 seconds and a duration of 0.5, the timer at 0.5 finds a
    // newer number and does nothing; the one at 0.8 hides it.
    guilds::after(duration, this, [this, effect = ++_effects] {
        if (effect == _effects) setShown(tr_effect, false);
    });
}

}  // namespace tarnhold
