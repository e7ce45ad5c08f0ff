#include "gamecore/modules/answer/AnswerView.h"

#include "gameconfig/answer.h"
#include "gamecore/modules/answer/AnswerController.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

AnswerView::AnswerView(const AskedQuestion& asked) : BasePanel({.style = 3, .title = "请答题"}), question_(asked.data) {
    Layout layout("AnswerView");
    const Rect inner = getInner();
    addChild(ui::newPage(Size{inner.width, inner.height}), inner.center(), -1);
    const auto* asks = gameconfig::answer[question_.question_id];
    if (!asks) return;
    Label* text = layout.add(this, ui::newLabel(std::string(asks->describe), {.size = 26, .color = ui::color::def}),
                             "question", {0.5f, 1});
    text->setDimensions(540);
    text->setAlign(Label::Align::Center);
    const std::string_view choices[] = {asks->selection_1, asks->selection_2, asks->selection_3, asks->selection_4};
    const Vec2 first = layout.at("option"), next = layout.at("optionStep");
    float line = 0;
    for (int i = 1; i <= 4; ++i) {
        if (choices[i - 1].empty()) continue;
        const Vec2 at{first.x + next.x * line, first.y - next.y * line};
        ++line;
        // the whole row takes the tap
        UIButton* row = addChild(ui::newCustomButton({"#common/smallBj.png"}, {}, 24, {440, 50}),
                                 {getContentSize().width / 2, at.y});
        auto* option = row->addChild(
            make<CheckBoxButton>(CheckBoxButton::Options{.caption = std::string(choices[i - 1]), .fontSize = 24}),
            layout.at("box"));
        row->setAnchorPoint({0.5f, 0.5f});
        option->setAnchorPoint({0, 0.5f});
        const auto take = [this, i, option] {
            if (isChosen_) return;
            option->setSelected(true);
            choose(i);
        };
        row->onClick(take);
        option->onClick([take](bool) { take(); });
        options_.push_back(option);
    }
}

void AnswerView::choose(int option) {
    isChosen_ = true;
    for (CheckBoxButton* other : options_) other->enable(false);
    AnswerController::RequestsubmitQuestionAnswer(question_.npc_id, question_.question_id, option);
}
