#pragma once
#include <vector>

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class DigitLabel;
class Label;
class RewardRow;
class Sprite;
class TableView;
class UIButton;
struct zhanshen_shuxingRow;

/// The companions: who they are, what they can do, calling one and merging with her.
class GodOfWarView : public BasePanel {
public:
    GodOfWarView();
    void onEnter() override;

protected:
    void refresh() override;

private:
    void addMiddle();
    void addDetails();
    void select(int id);
    void showButtons();
    void showSummons();
    void guide();
    void pressCall();
    static void call(int id);

    Layout layout_;
    int id_ = 0, left_ = 0;  // seconds to one more free call
    TableView* list_;
    Label *name_, *summons_, *attrs_[5];
    DigitLabel* power_;
    class Stage* stage_;
    Node* figure_ = nullptr;
    UIButton *call_, *merge_, *about_;
    RewardRow* gear_;
    std::vector<UIButton*> skills_;
    bool couldCall_ = false, isDone_ = false;  // she was called: the window may close
};
