/*
 * Builds the form for a letter with title, kind, contact and content, and sends it. While he
 * types, limit() clears a title or contact that is too long. Then send() trims the texts, checks
 * them, asks the model whether the wait is over and takes the claim in ask_. CONTACTGM_SENT gives
 * that claim back.
 */
#include "gamecore/modules/contactGM/ContactGMView.h"

#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/contactGM/ContactGMEvents.h"
#include "gamecore/modules/contactGM/ContactGMModel.h"
#include "gamecore/modules/vip/VipModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"
#include "proto/contact.h"

/// This store's players are reached by mail only.
static bool wantsMail() {
    // Both have to fit: on Android under another platform name the form still accepts a QQ number.
    return GameGlobal().targetPlatform == Platform::Android && DataGlobal().gamePlatForm == "nyra_store_1";
}
// Adds a line about urgent help to the introduction: none for the App Store, no number where mail
// is wanted, and the number only once the service data is there and not empty.
static std::string aboutHelp() {
    if (DataGlobal().isAppstore()) return "";
    constexpr const char* kUrgent = "<br/>游戏进程遇到的紧急问题还是联系客服";
    if (wantsMail()) return kUrgent;
    const auto& service = VipModel::getInstance().frechangeInfo;
    const std::string qq = service ? service->qq : "";
    // The number goes through plain before font puts its tags around it; the other way round those
    // tags would pass through plain as well.
    return kUrgent + (qq.empty() ? "" : "QQ：" + HtmlUtil::font(HtmlUtil::plain(qq), ui::color::green, 19));
}

/// Whoever writes more than anybody reads begins anew.
static void limit(EditBox& box, size_t bytes, const char* told) {
    // Checks when Return is reported, not at each key. Length is in bytes without the blanks
    // around it: 20 Chinese characters in UTF-8 take 60, which still passes, and 61 empties the
    // whole box. The handler is kept in the box it refers to and replaces one set before.
    box.onEvent = [&box, bytes, told](EditBox::Event event) {
        if (event != EditBox::Event::Return || trimmed(box.getString()).size() <= bytes) return;
        box.setString("");
        NotifyOnScreen::add(told);
    };
}

ContactGMView::ContactGMView()
    : BasePanel({.style = 3, .size = {835, 560}, .title = "意 见 反 馈"}), layout_("ContactGMView") {
    const Rect inner = getInner();
    addChild(ui::newPage(Size{inner.width, inner.height}), inner.center(), -3);
    for (const auto& [text, place] : {std::pair("说明：", "aboutName"),
                                      {"标题：", "titleName"},
                                      {"类型：", "typeName"},
                                      {"联系：", "contactName"},
                                      {"内容：", "contentName"}})
        layout_.add(this, ui::newLabel(text, {.size = 20, .color = ui::color::def}), place, {0, 0.5f});
    layout_.add(this,
                make<HtmlLabel>("对游戏有什么吐槽和建议可以发送给策划哦！好建议更有" +
                                    HtmlUtil::font("礼包", ui::color::gold, 19) + "奖励!" + aboutHelp(),
                                HtmlLabel::Options{.width = 670, .fontSize = 19, .lineGap = 4}),
                "about", {0, 1});
    title_ = layout_.add(
        this,
        ui::newEditBox(
            {.size = {670, 45}, .placeholder = "请简单描述一下本次反馈主题", .maxLength = 60, .fontSize = 20}),
        "title", {0, 0.5f});
    limit(*title_, 60, "标题不能超过20个中文字符");
    constexpr const char* kTypes[] = {"游戏建议", "提交BUG", "吐槽"};
    // The number of the kind, 1 to 3, is what send() passes on, so the order of the captions is
    // part of the message's meaning.
    for (int type = 1; type <= 3; ++type) {
        auto* box = layout_.add(this,
                                make<CheckBoxButton>(CheckBoxButton::Options{.caption = kTypes[type - 1],
                                                                             .ticked = type == selectType_,
                                                                             .off = "#common/radioBtn2.png",
                                                                             .on = "#common/radioBtn1.png",
                                                                             .radio = true}),
                                "type" + std::to_string(type), {0, 0.5f});
        // The new state of the box is ignored: selectChatType() sets all three, so a second click
        // on the chosen one can't leave the form without a kind.
        box->onClick([this, type](bool) { selectChatType(type); });
        types_[type - 1] = box;
    }
    const char* hint = DataGlobal().isAppstore() ? "" : wantsMail() ? "请留下您的Email" : "请留下您的Email或QQ";
    contact_ =
        layout_.add(this, ui::newEditBox({.size = {300, 45}, .maxLength = 40, .fontSize = 20}), "contact", {0, 0.5f});
    layout_.add(this, ui::newLabel(hint, {.size = 19, .color = ui::color::plain}), "contactHint", {0, 0.5f});
    // Here the 20 are bytes, which are characters only for plain letters and digits. A mail
    // address of 21 is cleared as well.
    limit(*contact_, 20, "联系方式不能超过20个字符");
    // This box gets no limit() and relies on its maxLength alone.
    content_ =
        layout_.add(this, ui::newEditBox({.size = {670, 150}, .maxLength = 500, .fontSize = 20, .multiLine = true}),
                    "content", {0, 0.5f});
    layout_.add(this, ui::newRedButton("发 送"), "send")->onClick([this] { send(); });
}

void ContactGMView::onEnter() {
    BasePanel::onEnter();
    // The claim belongs to this window, so a newly opened one starts with its own. The wait
    // between letters is kept by the model and is not reset that way.
    Dispatcher::addEventListener(scope, EventType::CONTACTGM_SENT, [this] { ask_.answered(); });
}

void ContactGMView::selectChatType(int type) {
    selectType_ = type;
    // Kind 2 selects types_[1] and clears the other two.
    for (int i = 0; i < 3; ++i) types_[i]->setSelected(i + 1 == type);
}

void ContactGMView::send() {
    const std::string title(trimmed(title_->getString())), contact(trimmed(contact_->getString())),
        content(trimmed(content_->getString()));
    // Contact comes first, so the check for mail never sees an empty text.
    if (contact.empty()) return NotifyOnScreen::add("选项不能为空！");
    if (wantsMail() && !ContactGMModel::isMail(contact)) return NotifyOnScreen::add("请填写Email格式的联系方式！");
    if (title.empty() || content.empty()) return NotifyOnScreen::add("选项不能为空！");
    // The order matters: while he has to wait, mayWrite() tells him so and the claim isn't taken.
    // Were it taken first, it would stay taken with no letter sent and no answer to free it.
    if (ContactGMModel::getInstance().mayWrite() && ask_.may())
        ProtoManager::send(
            m_collect_bug_content_tos{.title = title, .type = selectType_, .content = content, .contact = contact});
}
