// 反馈: what a player wants to tell.
#include "gamecore/modules/setting/FeedbackPanel.h"

#include <iterator>

#include "engine/node/EditBox.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/contactGM/ContactGMEvents.h"
#include "gamecore/modules/contactGM/ContactGMModel.h"
#include "gamecore/modules/setting/SettingEvents.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"
#include "proto/contact.h"

namespace {

// category_ is the index into this list and into kKinds, so a new category needs an entry at the
// same place in both.
constexpr const char* kCategories[] = {"充值问题", "账号问题", "游戏bug", "游戏建议", "投诉", "其他"};
constexpr int kKinds[] = {1, 1, 2, 1, 3, 1};  // as the staff sorts them: wish, fault, complaint
// Both are read with way_ and must keep the same order.
constexpr const char *kWays[] = {"电话", "QQ", "邮箱"}, *kHints[] = {"您的手机号码", "您的QQ号码", "您的邮箱地址"};

}  // namespace

FeedbackPanel::FeedbackPanel()
    : BasePanel({.style = 3, .size = {780, 470}, .title = "问题反馈"}), layout_("FeedbackPanel") {
    const Rect inner = getInner();
    addChild(ui::newPage(Size{inner.width, inner.height}), inner.center(), -3);
    const auto caption = [this](const char* text, const char* place) {
        layout_.add(this, ui::newLabel(text, {.size = 20, .color = ui::color::def}), place, {0, 0.5f});
    };
    caption("问题类型：", "categoryName");
    // The panel's own field is handed over by reference, and the clicks write to it long after
    // this call.
    addChoices(kCategories, int(std::size(kCategories)), "category", 210, category_);
    caption("问题描述：", "problemName");
    problem_ = layout_.add(
        this,
        ui::newEditBox({.size = {700, 105}, .placeholder = "请描述您遇到的问题", .fontSize = 20, .multiLine = true}),
        "problem");
    caption("联系方式：", "wayName");
    // Three ways fill exactly one row of 3 × 104 = 312.
    addChoices(kWays, int(std::size(kWays)), "way", 104, way_);
    // The first hint is put in directly and fits as long as way_ starts at 0; later ones come with
    // the clicks.
    contact_ = layout_.add(
        this, ui::newEditBox({.size = {284, 44}, .placeholder = kHints[0], .maxLength = 40, .fontSize = 20}),
        "contact");
    layout_.add(this, ui::newRedButton("提 交"), "submit")->onClick([this] { submit(); });
}

// Builds a group of radio buttons of which one is ticked, and keeps its index in chosen. That has
// to be a field that lives as long as the buttons, because their handlers hold the reference.
void FeedbackPanel::addChoices(const char* const* names, int count, const char* place, float step, int& chosen) {
    constexpr int kInRow = 3;
    Node* rows = layout_.add(this, ui::newNode({step * kInRow, 40}), place, {0, 0.5f});
    // Shared by all handlers of the group: they run after this function has returned, and the
    // first box must also reach those added after it.
    auto boxes = std::make_shared<std::vector<CheckBoxButton*>>();
    for (int i = 0; i < count; ++i) {
        // Three in a row, the next row 46 lower: with a step of 210, box 4 lies at x 210 and y
        // -26. The division i / kInRow is done in whole numbers before the cast.
        auto* box = rows->addChild(make<CheckBoxButton>(CheckBoxButton::Options{.caption = names[i],
                                                                                .ticked = i == chosen,
                                                                                .off = "#common/radioBtn2.png",
                                                                                .on = "#common/radioBtn1.png",
                                                                                .radio = true}),
                                   {step * float(i % kInRow), 20 - 46 * float(i / kInRow)});
        box->setAnchorPoint({0, 0.5f});
        box->onClick([this, boxes, i, &chosen](bool) {
            // All are cleared first and then the tapped one is set, so a tap on the ticked box
            // leaves it ticked.
            for (auto* other : *boxes) other->setSelected(false);
            (*boxes)[size_t(i)]->setSelected(true);
            chosen = i;
            // The address tells which group was tapped; only a change of the contact way changes
            // the hint.
            if (&chosen == &way_) contact_->setPlaceHolder(kHints[way_]);
        });
        boxes->push_back(box);
    }
}

void FeedbackPanel::submit() {
    // Trimmed before the check, so that blanks alone count as empty.
    const std::string problem(trimmed(problem_->getString())), contact(trimmed(contact_->getString()));
    if (problem.empty() || contact.empty()) return NotifyOnScreen::add("选项不能为空！");
    // ask_ is consulted only when the model allows writing. Both refusals leave the panel and its
    // text as they are.
    if (!ContactGMModel::getInstance().mayWrite() || !ask_.may()) return;
    // The contact goes as one text with its way in front, as "QQ：" and the number. Category 2
    // sends "游戏bug" with type 2.
    ProtoManager::send(m_collect_bug_content_tos{.title = kCategories[category_],
                                                 .type = kKinds[category_],
                                                 .content = problem,
                                                 .contact = std::string(kWays[way_]) + "：" + contact});
}

MODULE(feedback) {
    PanelManager::opens<FeedbackPanel>(EventType::OPEN_CLOSE_FEEDBACK_PANEL);
    // The panel closes on this event and not on the tap, so the text is still there if the message
    // does not get through.
    Dispatcher::addEventListener(EventType::CONTACTGM_SENT,
                                 [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FEEDBACK_PANEL, kClose); });
}

// Opens through the event, as the game does, and so relies on the registration in the module
// above.
SHOW_VIEW(FeedbackPanel) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FEEDBACK_PANEL, kOpen); }
