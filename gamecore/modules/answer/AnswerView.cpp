#include "gamecore/modules/answer/AnswerView.h"

#include "gameconfig/answer.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Stage.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/answer/AnswerController.h"
#include "gamecore/modules/answer/AnswerModel.h"
#include "gamecore/ui/ui.h"

static constexpr const char *kFree = "#common/menuItem1.png", *kTaken = "#common/menuItem2.png";

AnswerView::AnswerView(const AskedQuestion& asked) : BasePanel({.style = 3, .title = "请答题"}), question_(asked.data) {
    Layout layout("AnswerView");
    const Rect inner = getInner();
    addChild(ui::newPage(Size{inner.width, inner.height}), inner.center(), -1);
    layout.add(this, make<Stage>(Size{190, 352}), "elder", -1)->showPerson("n001");
    left_ = layout.add(this, ui::newLabel("", {.size = 19, .color = ui::color::plain}), "left", {0.5f, 0.5f});
    const auto* asks = gameconfig::answer[question_.question_id];
    if (!asks) return;
    Label* text = layout.add(this, ui::newLabel(std::string(asks->describe), {.size = 26, .color = ui::color::def}),
                             "question", {0, 1});
    text->setDimensions(390);
    const std::string_view choices[] = {asks->selection_1, asks->selection_2, asks->selection_3, asks->selection_4};
    const Vec2 first = layout.at("option"), next = layout.at("optionStep");
    constexpr const char* kSeals[] = {"甲", "乙", "丙", "丁"};
    constexpr Size kRow{394, 54};
    for (int i = 1; i <= 4; ++i) {
        if (choices[i - 1].empty()) continue;
        const Vec2 at = first - next * float(options_.size());
        UIButton* option = addChild(ui::newCustomButton({kFree, kTaken}, std::string(choices[i - 1]), 24, kRow), at);
        option->setAnchorPoint({0.5f, 0.5f});
        option->setName("option" + std::to_string(i));
        option->addChild(ui::newCaption(kSeals[options_.size()], 30), {36, kRow.height / 2});
        option->onClick([this, i, option] {
            if (isChosen_) return;
            option->changeBtnImg({kTaken});
            choose(i);
        });
        options_.push_back(option);
    }
}

void AnswerView::onEnter() {
    BasePanel::onEnter();
    TimerManager::every(scope, 1, [this](float) { tick(); });
    tick();
}

/// What is at stake, until it is known when the elder goes.
void AnswerView::tick() {
    const int64_t left = AnswerModel::getInstance().nextElders - GameGlobal().serverTime;
    left_->setString(left > 0 ? std::to_string(left) + "秒后刷新答题老人" : "答对积分+3，答错积分-2");
    left_->setColor(left > 0 ? ui::color::orange : ui::color::plain);
}

void AnswerView::choose(int option) {
    isChosen_ = true;
    AnswerController::RequestsubmitQuestionAnswer(question_.npc_id, question_.question_id, option);
}
