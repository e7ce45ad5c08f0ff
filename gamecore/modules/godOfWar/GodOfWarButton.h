#pragma once
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/UIButton.h"

/// On the skill pad: the companion's badge with her life around it, and below it what she can do now. Away until the
/// first one comes, and on maps where none may fight.
class GodOfWarButton : public Node {
public:
    GodOfWarButton();
    void onEnter() override;

private:
    enum class Does : uint8_t { Open, Merge, Part };
    void createGodOfWarBtn();
    void refresh();
    void updateBloodStream();
    void press();
    void say(const char* words);
    bool isShowGodOfWar() const;

    Layout layout_;
    Node* badge_ = nullptr;
    UIButton* stateBtn_ = nullptr;
    Sprite* does_ = nullptr;
    Ref<> ring_, hint_, invitation_;
    Does now_ = Does::Open;
    int64_t changedAt_ = 0;  // server second
};
