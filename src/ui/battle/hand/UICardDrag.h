#pragma once

#include "ui/battle/Forward.h"

namespace tarnhold {

// The picture of a card under the finger that drags it out of the hand.
class UICardDrag : public Component {
public:
    Ref<Image> icon, frame;

    void Setup(Ref<MatchClient> match_client, const Shared<LogicMatchCard>& card);
    void ShowFrame(bool show);
    void UpdatePosition(Float2 sc_pos);
    const Shared<LogicMatchCard>& card() const { return _card; }

    FIELDS(UICardDrag, icon, frame)

private:
    Shared<LogicMatchCard> _card;
};

}  // namespace tarnhold
