#pragma once

#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/UIBase.h"
#include "userdata/cards/CardItem.h"

namespace tarnhold {

struct RefActor;

// The player's favourite cards, kept on the device.
class CardBookMark : public IBookMark {
public:
    CardBookMark();

    bool IsBookmark(int ref_id) override;
    bool ToggleBookmark(const Row<RefActor>& actor) override;
    void SetBookmark(const Row<RefActor>& actor, bool on) override;

    std::vector<int> list_bookmark_random() const;

private:
    std::vector<int> list_book_mark;  // the oldest first
};

}  // namespace tarnhold
