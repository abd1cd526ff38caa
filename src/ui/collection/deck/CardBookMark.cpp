/*
 * Keeps the bookmarked card ids in memory and in the device's preferences. The constructor reads
 * the stored text once, and each change writes the whole list back, so the two stay in step.
 */
#include "ui/collection/deck/CardBookMark.h"

#include "core/constants/PrefKeys.h"
#include "core/services/LocalPref.h"
#include "core/text/Pieces.h"
#include "ui/collection/CollectionKit.h"

namespace tarnhold {

using namespace collection;

CardBookMark::CardBookMark() {
    // Pieces without a decimal number are passed over.
    for (const std::string& piece : piecesOf(LocalPref::getString(Const::PrefID_CardBookmarkList, ""), ':'))
        if (const auto id = decimalIn(piece)) list_book_mark.push_back(*id);
}

bool CardBookMark::IsBookmark(int ref_id) {
    return std::ranges::count(list_book_mark, ref_id) > 0;
}

bool CardBookMark::ToggleBookmark(const Row<RefActor>& actor) {
    SetBookmark(actor, !IsBookmark(actor->id));
    // Asks the list again, so the caller gets the state after the change.
    return IsBookmark(actor->id);
}

void CardBookMark::SetBookmark(const Row<RefActor>& actor, bool on) {
    if (on)
        list_book_mark.push_back(actor->id);
    else if (const auto found = std::ranges::find(list_book_mark, actor->id); found != list_book_mark.end())
        list_book_mark.erase(found);

    std::string stored;
    // Ids 3 and 12 are stored as ":3:12", and an empty list as an empty text.
    for (const int id : list_book_mark) stored += ":" + std::to_string(id);
    LocalPref::setString(Const::PrefID_CardBookmarkList, stored);
}

std::vector<int> CardBookMark::list_bookmark_random() const {
    std::vector<int> ids;
    // Ids without an actor are left out of the answer but stay bookmarked.
    for (const int id : list_book_mark)
        if (const auto actor = RefActor::GetActor(id); actor && isRandom(*actor)) ids.push_back(id);
    return ids;
}

}  // namespace tarnhold
