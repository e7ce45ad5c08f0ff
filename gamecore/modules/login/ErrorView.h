#pragma once
#include <string>
#include <vector>

#include "gamecore/ui/BaseLayer.h"

class LabelContentUtil;
class UIButton;

/// What went wrong while the game ran, for its developers: a small button in the corner that unfolds the texts.
class ErrorView : public BaseLayer {
public:
    ErrorView();
    void onErrorMsg(const std::string& text);

private:
    void updateState(bool unfolded);
    void createContent();

    std::vector<std::string> waiting_;
    UIButton* button_;
    Node* background_;
    LabelContentUtil* lines_;
    bool unfolded_ = false;
};
