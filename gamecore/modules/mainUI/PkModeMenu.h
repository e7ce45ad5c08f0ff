#pragma once
#include "gamecore/ui/BaseLayer.h"

/// Whom the own blows may hurt, to choose from a list that slides down to its place.
class PkModeMenu : public BaseLayer {
public:
    explicit PkModeMenu(Node& opener);  // it opens and closes the menu by itself
    void onEnter() override;
    bool onTouchBegan(const Touch& touch) override;
    void close();

private:
    void mark(int chosen);
    void choose(int mode);
    Node* frames_[6];
    Ref<> opener_;
};
