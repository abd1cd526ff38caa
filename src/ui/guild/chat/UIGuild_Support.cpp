/*
 * Lets the player pick one card, tier by tier, and sends the guild a request for it, and fills the
 * two help tables. Opening resets the tier and selects the first tab, which lists the cards; a
 * press on a card toggles the selection that the send button depends on. The conditions are tested
 * twice: roughly for each card as it is listed, and fully when the request is sent. After a
 * request is sent, the chat poller and the board are updated before this window closes.
 */
#include "ui/guild/chat/UIGuild_Support.h"

#include "refdata/battle/RefActor.h"
#include "ui/guild/chat/ChatTools.h"
#include "ui/guild/chat/UIGuild_CardView.h"
#include "userdata/cards/CardItem.h"

namespace tarnhold {

namespace {

// A unique card is judged by the number of rare ones.
bool canAskFor(const CardItem& card) {
    namespace Rarity = GameConst::RefActor::Rarity;
    const int rarity = card.ref_data()->rarity;
    const auto terms = RefDataManager::GetRefData<RefGuildCardSupportRarity>(rarity);
    const auto& league = guilds::client().ref_support_league();
    if (card.card_state >= GameConst::RefActor::State::locked || (terms && !terms->is_available_day()) || !league)
        return false;
    const int copies = rarity == Rarity::normal                             ? league->normal_request
                       : rarity == Rarity::rare || rarity == Rarity::unique ? league->rare_request
                                                                            : 0;
    // A rarity outside the three above has 0 copies, which no multiplier lifts to 1, so it is
    // refused. One copy at a multiplier of 1.5 passes.
    return toInt32(guilds::supportMultiplier() * static_cast<float>(copies)) >= 1;
}

}  // namespace

int UIGuild_Support::card_support_request_castle_level() {
    return guilds::config(Const::Content_Card_Support_Request_Castle_Level);
}

int UIGuild_Support::card_support_response_castle_level() {
    return guilds::config(Const::Content_Card_Support_Response_Castle_Level);
}

int UIGuild_Support::card_support_request_cooltime() {
    return guilds::config(Const::Content_Card_Support_Request_Cooltime);
}

// Gives 0 when the requested card has no reference data.
int UIGuild_Support::GetSupportPossibleCount(const GuildMessageSupprot& support_message) {
    const auto actor = RefDataManager::GetRefData<RefActor>(support_message.request_card_ref_id);
    return actor ? guilds::client().GetSupportRarityCount(actor->rarity) : 0;
}

void UIGuild_Support::Show() {
    Setup();
    // Works as a fresh choice only because Setup has put the tier back to 0. Otherwise OnTap would
    // take tab 1 for the open one and leave the old list in place.
    OnTap(1);
    SoundControl::PlayUISound(Const::UISound_CardOpen);
    UIWindow::Show();
}

void UIGuild_Support::Setup() {
    _current_tier = 0;
    const auto& league = guilds::client().ref_support_league();
    // The counts keep their last texts without a league row; the tier is already reset, so the
    // tabs still work.
    if (!league) return;
    const auto copies = [](int count) { return grouped(guilds::supportMultiplier() * static_cast<float>(count)); };
    uiNormalCount->text = copies(league->normal_request);
    uiRareCount->text = copies(league->rare_request);
    uiUniqueCount->text = copies(league->unique_request);
}

void UIGuild_Support::OnTap(int index) {
    // Stores the new tier and compares the old one in a single step; a press on the open tab
    // changes nothing.
    if (std::exchange(_current_tier, index) == index) return;
    // The selection is dropped before listCards clears the rows, so it does not go on pointing at
    // a row that is reused for another card.
    OnClickItem({});
    for (int tab = 0; tab < std::ssize(uiTapText); ++tab) {
        // Tabs count from 0 and tiers from 1: index 2 matches tab 1.
        setShown(uiTapDisableImage[tab], tab + 1 == index);
        uiTapText[tab]->material = tab + 1 == index ? nullptr : Const::Material_Grayscale;
    }
    listCards();
}

void UIGuild_Support::listCards() {
    _list_card_item.clear();
    for (const auto& [id, actor] : allRows<RefActor>()) {
        if (actor->tier != _current_tier || actor->rarity > GameConst::RefActor::Rarity::unique ||
            !actor->isUnlockable())
            continue;
        Shared<CardItem> card = userData().FindCard(id);
        if (!card) {
            // A card the player does not own gets a temporary item that is not added to user data.
            // Its state is refreshed before SetupCard, because canAskFor reads it.
            card = makeShared<CardItem>(id, 1);
            card->RefreshState();
        }
        _list_card_item.add(uiCardItem, uiCardItemRoot)->SetupCard(card, [this](Ref<UIGuild_Support_CardItem> item) {
            OnClickItem(item);
        });
    }
}

void UIGuild_Support::OnClickItem(Ref<UIGuild_Support_CardItem> item) {
    if (_current_selected_item) _current_selected_item->SetSelected(false);
    // Pressing card A selects it, and pressing A again yields null and turns the send button off.
    // Passing none gives null in either case.
    _current_selected_item = item == _current_selected_item ? nullptr : item;
    if (_current_selected_item) _current_selected_item->SetSelected(true);
    setUsable(uiSelectButton, static_cast<bool>(_current_selected_item));
}

// Needs a selected card, which OnBtnSupport makes sure of. One warning is shown for the first
// condition that fails.
bool UIGuild_Support::CheckRequest() const {
    const auto terms = RefDataManager::GetRefData<RefGuildCardSupportRarity>(_current_selected_item->rarity());
    const TimeSpan wait = guilds::own().user_guild_cardsupport->request_remain_time();
    if (!terms || !terms->is_available_day())
        warn("GUILD_ALARM_DONATE_RARITY");
    else if (userData().castle_level() < card_support_request_castle_level())
        warn("ERROR_LEVEL_LIMIT_2", card_support_request_castle_level());
    else if (!guilds::may(guilds::Authority::auth_card_support_request))
        warn("GUILD_ALARM_PERMISSION");
    else if (wait.ticks > 0)
        warn("GUILD_ALARM_TIME_REQUEST", StringManager::MakeTimeSpanString(wait));
    else
        return true;
    return false;
}

void UIGuild_Support::OnBtnSupport() {
    if (!_current_selected_item || !CheckRequest()) return;
    const auto showRequest = [this] {
        guilds::poller().UpdateLastChatValue();
        guilds::poller().UpdateChatSucceeded();
        // Rebuilds the board's rows and its request button, which then reads the new waiting time.
        UIGuild_CardView::instance()->Setup();
        OnBtnClose();
    };
    // Only the success step is given, so nothing here closes the window or drops the selection
    // when the request is refused.
    HttpClient::Guild_CardSupport_Request(guilds::poller().last_chat_slot_id, guilds::poller().last_event_time, "",
                                          _current_selected_item->refID(), underIndicator(this, {.then = showRequest}));
}

void UIGuild_Support::OnBtnShowHelpPopup() {
    UIGuildRequestHelpPopup::instance()->ShowRequestHelpPopup();
}

void UIGuild_Support::OnBtnClose() {
    TurnOnManager::Show_UI();
    Hide();
}

// ---- a card

void UIGuild_Support_CardItem::SetupCard(const Shared<CardItem>& cardItem, Callback callback) {
    _cardItem = cardItem;
    _callback = std::move(callback);
    uiCardLevel->text = std::to_string(cardItem->card_growth_level());
    uiCardName->text = StringManager::GetName(cardItem->ref_id);
    setSprite(uiCardImage, cardItem->ref_data()->icon);
    Icons::GetUnitType(cardItem->ref_data(), into(uiCardType));
    // Decided once, when the card is listed. The day and the other conditions may change while the
    // window is open, so CheckRequest looks again.
    _can_request = canAskFor(*cardItem);
    setUsable(uiButton, _can_request);
    // The parent is switched and not the text alone, so whatever frames the level disappears with
    // it.
    setShown(uiCardLevel->node()->parent(), _can_request);
    // A reused row may still show the outline of its last card.
    SetSelected(false);
}

int UIGuild_Support_CardItem::refID() const {
    return _cardItem ? _cardItem->ref_id : -1;
}

int UIGuild_Support_CardItem::rarity() const {
    return _cardItem ? _cardItem->ref_data()->rarity : -1;
}

// ---- help

void UIGuildRequestHelpPopup_Item::Setup(int level, int normal, int rare, int unique, int daily_max) {
    uiCastleLevelText->text = std::to_string(level);
    uiNormalCountText->text = std::to_string(normal);
    uiRareCountText->text = std::to_string(rare);
    uiUniqueCountText->text = std::to_string(unique);
    // The daily column is optional: the request table passes no value for it, and a row prefab may
    // leave the text out.
    if (uiDailyMaxResponseText) uiDailyMaxResponseText->text = std::to_string(daily_max);
}

void UIGuildRequestHelpPopup::ShowRequestHelpPopup() {
    // The exchange lets the rows be made on the first showing only; later showings would otherwise
    // add the whole table again. The row's id serves as the castle level.
    if (!std::exchange(makeItems, true))
        for (const auto& [id, row] : allRows<RefGuildCardSupportLeague>())
            SceneObjectCache::Make(uiPopupItem, uiItemRoot)
                ->Setup(id, row->normal_request, row->rare_request, row->unique_request);
    Show();
}

void UIGuildResponseHelpPopup::ShowResponseHelpPopup() {
    if (!std::exchange(makeItems, true))
        for (const auto& [id, row] : allRows<RefGuildCardSupportLeague>())
            SceneObjectCache::Make(uiPopupItem, uiItemRoot)
                ->Setup(id, row->normal_response, row->rare_response, row->unique_response, row->daily_max_response);

    // Stands outside the guard above, so these texts are written on each showing. Index 0 is
    // rarity 1, and a rarity without terms shows a dash.
    for (int index = 0; index < std::ssize(uiRarityRewardCount); ++index) {
        const auto terms = RefDataManager::GetRefData<RefGuildCardSupportRarity>(index + 1);
        uiRarityRewardCount[index]->text = terms ? std::to_string(terms->reward_amount) : "-";
        uiRarityLimitCount[index]->text = terms ? std::to_string(terms->statistics_point) : "-";
    }
    Show();
}

}  // namespace tarnhold
