/*
 * Shows the phrases and emoticons that players send each other during a match. PrepareBattle picks
 * the layout for the match type and listens for the event, and InitSingleSection or
 * InitCoopSection then maps each member to a section. An event's number is unpacked in
 * spawnEmotion and goes to that member's section, which holds one bubble for text and one for an
 * emoticon. Text bubbles close by a timer; emoticon bubbles close on a signal to
 * OnAnimationProcess. PrepareBattle has to run before either section method, since it sets the
 * player's team and member id they compare with.
 */
#include "ui/battle/panels/UIMatchEmotion.h"

#include "assets/bundles/AssetBundleManager.h"
#include "match/visuals/actors/MatchClientActor.h"
#include "match/visuals/field/MatchClientField.h"
#include "net/wire/PlayEvent.h"
#include "ui/battle/PanelKit.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/panels/UIOpponentDeck.h"
#include "ui/battle/panels/UIOpponentDeckSlot_Hero.h"
#include "ui/battle/panels/UIUserDeck.h"
#include "ui/battle/slots/UICardDeck_Item_Hero.h"
#include "ui/battle/status/UIMatchStatus2.h"
#include "ui/battle/status/UIPlayerStatus2.h"
#include "ui/framework/views/UIEmoticon.h"
#include "userdata/skins/EmoticonManager_Client.h"

namespace tarnhold {

// ---- a bubble

void UIEmotionBubble::ShowUp(float show_time) {
    // No model means a timed bubble, so the time set next is counted down.
    open(nullptr);
    remain_close_time = show_time;
}

void UIEmotionBubble::ShowUp(Ref<Node> model) {
    open(model);
}

void UIEmotionBubble::open(Ref<Node> model) {
    // The bubble owns its model: the one before goes back to the cache here, and the last one in
    // Hide.
    if (const Ref<Node> before = std::exchange(tr_bind_effect, model)) SceneObjectCache::Delete(before);
    is_timed_job = !model;
    node()->setActive(true);
    node()->get<Animator>()->rebind();  // it may have begun to close
}

void UIEmotionBubble::Hide() {
    if (const Ref<Node> model = std::exchange(tr_bind_effect, nullptr)) SceneObjectCache::Delete(model);
    node()->setActive(false);
}

void UIEmotionBubble::onFrame() {
    // Also keeps the closing from starting twice: with 0.02 left and a frame of 0.03 the time
    // falls to -0.01, the bubble closes once, and the next frame returns here.
    if (!is_timed_job || remain_close_time <= 0) return;
    remain_close_time -= static_cast<float>(engine::delta());
    if (remain_close_time <= 0) OnAnimationProcess(1);
}

// Starts the closing animation and no more; the node is switched off by Hide, through
// OnAnimationCloseComplete.
void UIEmotionBubble::OnAnimationProcess(int index) {
    if (index != 1) return;
    fire(node()->get<Animator>(), close_trigger);
    SoundControl::PlayUISound(Const::UISound_Default_Quick);
}

// ---- a player's place

void UIMatchEmotionSection::Setup(Ref<Node> hero_slot, Ref<MatchClientActor> castle) {
    // Either argument may be none, and that bubble then keeps its place.
    if (hero_slot) {
        _tr_emotion_target = hero_slot;
        _emotion_pivot->node()->setWorldPosition(hero_slot->worldPosition());
    }
    if (castle) {
        const Float3 place = castle->node()->worldPosition();
        // Takes x and y from the castle but puts the bubble at depth 0.
        _emoticon_pivot->node()->setWorldPosition({place.x, place.y, 0});
    }
    _emotion_pivot->Hide();
    _emoticon_pivot->Hide();
}

void UIMatchEmotionSection::ShowEmotion(const std::string& message) {
    _emotion_message->text = message;
    _emotion_pivot->ShowUp(3.0f);
    // Placed again for each message, in case the portrait has moved since Setup.
    if (_tr_emotion_target) _emotion_pivot->node()->setWorldPosition(_tr_emotion_target->worldPosition());
}

void UIMatchEmotionSection::ShowEmoticon(const EmoticonInfo& info) {
    AssetBundleManager::instance()->LoadEmoticon<UIEmoticon>(info.data_name(),
                                                             whileAlive(this, [this](Ref<UIEmoticon> source) {
                                                                 // A failed load shows nothing, and a bubble already
                                                                 // up is left alone.
                                                                 if (source) play(source);
                                                             }));
}

void UIMatchEmotionSection::play(Ref<UIEmoticon> source) {
    constexpr int in_battle = 2;
    setShown(_emoticon_pivot, true);
    _emoticon = SceneObjectCache::Make(source, _emotion_mask);
    if (const auto preset = _emoticon->GetUITransform(in_battle)) preset->applyTo(*_emoticon->node());
    _emoticon->owner = _emoticon_pivot->node();
    // Hands the model to the bubble, which from now on gives it back; _emoticon merely points to
    // it.
    _emoticon_pivot->ShowUp(_emoticon->node());
    _emoticon->PlayEmoticon();
}

void UIMatchEmotionSection::HideEmotion() {
    // Cuts the remaining time to about one frame, so onFrame closes the bubble almost at once. The
    // smaller time wins, so a bubble already closing, at 0 or below, is not started again.
    if (_emotion_pivot->node()->active()) _emotion_pivot->resetRemainCloseTime(static_cast<float>(engine::delta()));
    // An emoticon bubble has no timer to cut short, so its closing is started directly.
    if (_emoticon_pivot->node()->active() && _emoticon) _emoticon_pivot->OnAnimationProcess(1);
}

// ---- the screen

void UIMatchEmotion::InitSingleton() {
    UISingletonBattle::InitSingleton();
    HideNLockAni();
}

void UIMatchEmotion::PrepareBattle(Ptr<MatchClient> match_client) {
    using namespace GameConst::MatchType;
    UISingletonBattle::PrepareBattle(match_client);
    const Ref<Button> button = UIPlayerStatus2::instance()->btn_emotion;
    // Everything from the last match is reset before the first return, so a replay or a match type
    // without a layout keeps no button, sections or index.
    showAll(_root_match_types, false);
    setShown(button, false);
    use_emotion = false;
    _current_ui_index = -1;
    dic_memberm_section_index.clear();
    if (match_client->getCreateInfo().isReplay()) return;

    _player_team_type = match_client->getPlayerTeamType();
    _player_member_id = match_client->getPlayerMemberID();
    // Registered before the match type is looked at. In a type without a layout the events still
    // arrive, but sectionOf finds no place and no bubble appears.
    match_client->registerUIEvent(
        LogicEventConst::Brain::custom_event_emotion,
        whileAlive(this, [this](const Shared<LogicEvent>& event) { processEventEmotion(event); }));

    const int type = getMatchType();
    if (isAnyOf(type, {ranked, casual, tutorial, training, friendship, private_normal, private_casual, guildship_normal,
                       guildship_casual}))
        _current_ui_index = root_index_1vs1;
    else if (type == co_op_pve)
        _current_ui_index = root_index_coop;
    else
        return;
    // The tutorial has the layout, so messages can be shown there, but its player gets no button
    // to send any.
    use_emotion = type != tutorial;
    setShown(button, use_emotion);
    _root_match_types[_current_ui_index]->setActive(true);
    Show();
}

void UIMatchEmotion::InitSingleSection() {
    dic_memberm_section_index.clear();
    const Ref<MatchClientField> field = getMatchClient()->getField();
    const std::array<Ref<Node>, 2> portraits{UICardDeck2::instance()->item_hero->node(),
                                             UIMatchStatus2::instance()->opponent_deck->hero_slot->node()};
    for (const int team : {getMatchClient()->getPlayerTeamType(), getMatchClient()->getOpponentTeamType()}) {
        const LogicMatchBrain& brain = mainBrainOf(*getLogicMatchRoom(), team);
        // Section 0 is the player's and 1 the opponent's, in the same order as the portraits.
        const int section = team == _player_team_type ? 0 : 1;
        dic_memberm_section_index[brain.getMemberID()] = section;
        _single_sections[section]->Setup(portraits[section],
                                         field->getClientActor(Ptr<LogicActor>(brain.getTownHallActor())));
    }
}

void UIMatchEmotion::InitCoopSection() {
    dic_memberm_section_index.clear();
    // Both members share one castle, so both emoticon bubbles get the same place; the text bubbles
    // differ by portrait.
    const Ptr<LogicActor> castle = getMatchClient()->getPlayerBrain().getTownHallActor();
    const std::array<Ref<Node>, 2> portraits{UICardDeck2::instance()->item_hero->node(),
                                             UIPlayerStatus2::instance()->coop_team_deck->hero_slot->icon->node()};
    for (const auto& brain : getLogicMatchRoom()->getBrains(getMatchClient()->getPlayerTeamType())) {
        const int section = brain->getMemberID() == _player_member_id ? 0 : 1;
        dic_memberm_section_index[brain->getMemberID()] = section;
        _coop_sections[section]->Setup(portraits[section], getMatchClient()->getField()->getClientActor(castle));
    }
}

void UIMatchEmotion::processEventEmotion(const Shared<LogicEvent>& event) {
    spawnEmotion(LogicEvent::getValue<Shared<PlayEvent>>(event)->param_i);
}

// The digits are: member, team, kind, and three of the id.
void UIMatchEmotion::spawnEmotion(int packed) {
    // For example, 312042 is member 3, team 1, kind 2 and id 42: 312042 / 100000 is 3, 31 % 10 is
    // 1, 312 % 10 is 2, and the last three digits are 042.
    const int member_id = packed / 100000, team_type = packed / 10000 % 10, kind = packed / 1000 % 10,
              id = packed % 1000;
    // The block holds for the others alone; the player's own messages are still shown.
    if (member_id != _player_member_id && LocalPref::getBool(Const::PrefID_BlockEmotion, false)) return;
    if (kind == type_emotion) speak(member_id, team_type, id);
    if (kind == type_emoticon) ShowEmoticon(member_id, id);
}

void UIMatchEmotion::speak(int member_id, int team_type, int emotion_id) {
    constexpr std::array lines{".v_emotion_hello",  ".v_emotion_compliment", ".v_emotion_thanks",
                               ".v_emotion_admire", ".v_emotion_apologize",  ".v_emotion_threat"};
    // Stays empty if no brain fits both member and team or it has no hero card. The text then uses
    // the fallback index 999, and no voice is played.
    Row<RefActor> hero;
    for (const auto& brain : getLogicMatchRoom()->getBrains())
        if (brain->getMemberID() == member_id && brain->getTeamType() == team_type && brain->getHeroCard())
            hero = brain->getHeroCard()->getRefActor();
    ShowEmotion(member_id, GetEmotionString(emotion_id, hero ? hero->id : defautl_random_hero_index));
    const bool has_line = emotion_id >= Emotion_Index_Hello && emotion_id <= Emotion_Index_Threat;
    // Ids start at 1 and the array at 0, so id 3 takes lines[2], the thanks. has_line keeps ids
    // outside 1 to 6 from reading past its ends.
    if (hero && has_line) playActorVoice(*hero, lines[emotion_id - 1], node());
}

void UIMatchEmotion::ShowEmotion(int member_id, const std::string& message) {
    if (const auto section = sectionOf(member_id)) section->ShowEmotion(message);
}

void UIMatchEmotion::ShowEmoticon(int member_id, int emoticon_id) {
    const auto info = getEmotinonInfo(emoticon_id);
    if (const auto section = sectionOf(member_id); section && info) section->ShowEmoticon(*info);
}

void UIMatchEmotion::HideEmotion(int member_id) {
    if (const auto section = sectionOf(member_id)) section->HideEmotion();
}

std::string UIMatchEmotion::GetEmotionString(int emotion_id, int index) {
    // The emotion picks the string's type and the hero its index: emotion 4 of hero 12 is looked
    // up as type 24, index 12.
    return StringManager::FindString(emotion_string_type_offset + emotion_id, index);
}

Shared<EmoticonInfo> UIMatchEmotion::getEmotinonInfo(int emoticon_id) {
    return EmoticonManager_Client::instance()->GetEmoticonInfo(emoticon_id);
}

Ref<UIMatchEmotionSection> UIMatchEmotion::sectionOf(int member_id) const {
    const auto found = dic_memberm_section_index.find(member_id);
    // Answers none before the sections are set up, for an unknown member, and when no layout is in
    // use, so callers must test it.
    if (found == dic_memberm_section_index.end() || _current_ui_index < 0) return {};
    return (_current_ui_index == root_index_coop ? _coop_sections : _single_sections)[found->second];
}

}  // namespace tarnhold
