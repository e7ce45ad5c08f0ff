#pragma once
#include "gamecore/ui/BaseLayer.h"

class MultiLabel;

/// Three bosses for those who hold a month card, one for each kind of card. The server knows whom one meets.
class PrerogativeBossView : public BaseLayer {
public:
    explicit PrerogativeBossView(Size room);
    void onEnter() override;

private:
    void refresh() override;
    void addCard(int tier, int typeId);
    static void enter();
    MultiLabel* remainTimes_;
};
