#pragma once
#include <vector>

#include "gamecore/modules/answer/AnswerEvents.h"
#include "gamecore/ui/BasePanel.h"

class UIButton;

/// An elder's question. The first choice counts; what it was worth, the server says.
class AnswerView : public BasePanel {
public:
    explicit AnswerView(const AskedQuestion& asked);
    void onEnter() override;
    bool isAnswered() const { return isChosen_; }

private:
    void tick();
    void choose(int option);
    m_answer_question_toc question_;
    std::vector<UIButton*> options_;
    class Label* left_ = nullptr;
    bool isChosen_ = false;
};
