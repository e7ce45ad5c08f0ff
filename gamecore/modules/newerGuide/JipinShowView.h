#pragma once
#include <vector>

#include "gamecore/ui/BaseLayer.h"

struct jipinshowRow;

/// Something precious over the dark map; any touch goes on with the quests.
class JipinView : public BaseLayer {
public:
    void onEnter() override;
    bool onTouchBegan(const Touch&) override { return true; }
    void onTouchEnded(const Touch&) override { onCloseClickedHandler(); }
    void onCloseClickedHandler() override;

protected:
    JipinView();
    void addHint(float below);
};

/// What a quest lends him: he wears it already.
class JipinShowView : public JipinView {
public:
    explicit JipinShowView(const jipinshowRow& row);
};

/// The time of lent things is over.
class JipinExpireView : public JipinView {
public:
    explicit JipinExpireView(const std::vector<int>& expired);
    void onEnter() override;  // it goes by itself: he may be away
};
