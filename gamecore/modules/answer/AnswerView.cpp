#include "gamecore/modules/answer/AnswerView.h"

#include "gameconfig/answer.h"
#include "gamecore/modules/answer/AnswerController.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

AnswerView::AnswerView(const AskedQuestion& asked) : BasePanel({.style = 3, .title = "请答题"}), question_(asked.data) {
    Layout layout("AnswerView");
    const Rect inner = getInner();
    addChild(ui::new9Spr("#common/middleBj.png", Size{inner.width, inner.height}), inner.center(), -1);
    const auto* row = gameconfig::answer[question_.question_id];
    if (!row) return;
    Label* text = layout.add(this, ui::newLabel(std::string(row->describe), {.size = 26, .color = ui::color::def}),
                             "question", {0.5f, 1});
    text->setDimensions(540);
    text->setAlign(Label::Align::Center);
    const std::string_view choices[] = {row->selection_1, row->selection_2, row->selection_3, row->selection_4};
    const Vec2 first = layout.at("option"), next = layout.at("optionStep");
    float line = 0;
    for (int i = 1; i <= 4; ++i) {
        if (choices[i - 1].empty()) continue;
        const Vec2 at{first.x + next.x * line, first.y - next.y * line};
        ++line;
        addChild(ui::new9Spr("#common/smallBj.png", {440, 50}), {getContentSize().width / 2, at.y});
        auto* option = addChild(
            make<CheckBoxButton>(CheckBoxButton::Options{.caption = std::string(choices[i - 1]), .fontSize = 24}), at);
        option->onClick([this, i](bool) { choose(i); });
        options_.push_back(option);
    }
}

void AnswerView::choose(int option) {
    for (CheckBoxButton* other : options_) other->enable(false);
    AnswerController::RequestsubmitQuestionAnswer(question_.npc_id, question_.question_id, option);
}
