/*
 * Shows the letters in a list and the opened one beside it. A tap runs choose, which notes the
 * letter and asks MailController for it; the answer lands in MailModel, whose signal runs
 * showLetter. Until then getOpened gives null, so the buttons do not act on an earlier letter that
 * may still be on show. A changed list runs refresh, which finds the chosen letter again or moves
 * on to a neighbour.
 */
#include "gamecore/modules/social/MailReadPage.h"

#include <algorithm>
#include <cstdio>

#include "gamecore/DataGlobal.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/LabelContentUtil.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/social/MailController.h"
#include "gamecore/modules/social/MailModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/TextArea.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr Size kRow{336, 70};
constexpr float kText = 508;

// The order decides. Private letters are told apart by their goods alone; for the rest goods
// outweigh the state, and TAKEN is tested before UNREAD because it would otherwise look like a
// letter merely read.
const char* iconOf(const p_letter_simple& letter) {
    if (letter.type == MailModel::PRIVATE)
        return letter.is_have_goods ? "#social/mail_extra_spr.png" : "#social/mail_send_spr.png";
    if (letter.is_have_goods) return "#social/package.png";
    if (letter.state == MailModel::TAKEN) return "#social/open_package.png";
    return letter.state == MailModel::UNREAD ? "#social/mail_spr.png" : "#social/open_mail_spr.png";
}

std::string kindOf(const p_letter_simple& letter) {
    constexpr const char* kNames[] = {"私人", "行会", "系统", "退信", "系统"};
    // The names stand in the order of RECV_MAIL_TYPE, so a new type needs its name and a higher
    // bound here. Without them it shows the sender, as a value out of range does.
    return letter.type >= 0 && letter.type < 5 ? kNames[letter.type] : letter.sender;
}

std::string dateOf(int64_t time) {
    const std::tm t = GameUtil::localTime(time);
    char text[24];
    std::snprintf(text, sizeof text, "%04d-%02d-%02d", t.tm_year + 1900, t.tm_mon + 1, t.tm_mday);
    return text;
}

class MailItem : public TableCell {
public:
    MailItem() {
        setContentSize(kRow);
        icon_ = addChild(ui::newSpr("#social/mail_spr.png"), {40, kRow.height / 2});
        title_ = addChild(ui::newLabel("", {.size = 20}), {76, 46});
        kind_ = addChild(ui::newLabel("", {.size = 17, .color = ui::color::gold}), {76, 21});
        date_ = addChild(ui::newLabel("", {.size = 17, .color = ui::color::grey}), {kRow.width - 14, 21});
        title_->setAnchorPoint({0, 0.5f});
        kind_->setAnchorPoint({0, 0.5f});
        date_->setAnchorPoint({1, 0.5f});
    }
    void updateCell(int index) override {
        const auto& all = MailModel::getInstance().simple_mail_list;
        if (index > int(all.size())) return;
        const p_letter_simple& letter = all[size_t(index) - 1];
        ui::changeSpr(icon_, iconOf(letter));
        title_->setString(letter.title);
        // Long titles shrink to the 246 that 336 leaves after 90: one 300 wide is scaled by 0.82.
        // Short ones are not enlarged, and the lower bound of 1 keeps an empty title from dividing
        // by zero.
        title_->setScale(std::min(1.f, (kRow.width - 90) / std::max(1.f, title_->getContentSize().width)));
        title_->setColor(letter.state == MailModel::UNREAD ? ui::color::def : ui::color::plain);
        kind_->setString(kindOf(letter));
        date_->setString(dateOf(letter.send_time));
    }

private:
    Sprite* icon_;
    Label *title_, *kind_, *date_;
};

/// "event:ROLE|100023" leads to a player, any other word to a window.
void follow(const std::string& href) {
    const size_t colon = href.find(':');
    if (colon == href.npos) return;
    // For event:ROLE|100023 this leaves ROLE|100023, which the bar then parts into ROLE and the
    // number. A second colon would end the name, and without a bar the argument is empty, so
    // number is 0.
    std::string name = href.substr(colon + 1);
    name = name.substr(0, name.find(':'));
    const size_t bar = name.find('|');
    const std::string argument = bar == name.npos ? "" : name.substr(bar + 1);
    name = name.substr(0, bar);
    if (name == "OPEN_MARKET") name = "MARKET";
    const int64_t number = std::atoll(argument.c_str());
    // With no number, or with the player's own id, ROLE goes on to Links::open like the other
    // words.
    if (name == "ROLE" && number && number != DataGlobal().myId)
        return Dispatcher::dispatchEvent(EventType::REQUEST_LOOKUP_PLAYER, Somebody{.role_id = number});
    Links::open(name, Links::numbersOf(argument));
}

/// The letters that bring something.
std::vector<p_letter_key> fullOnes() {
    // Own letters are left out though they may still hold goods: those are for the receiver to
    // take.
    std::vector<p_letter_key> full;
    for (const auto& letter : MailModel::getInstance().simple_mail_list)
        if (letter.is_have_goods && !MailModel::isOwn(letter.sender)) full.push_back({letter.id, letter.table});
    return full;
}

}  // namespace

MailReadPage::MailReadPage(Size room, Reply reply) : layout_("MailReadPage"), reply_(std::move(reply)) {
    setContentSize(room);
    whole_ = addChild(ui::newPage(room), getBox().center(), -2);
    pages_ = {layout_.add(this, ui::newPage({356, room.height}), "left", -2),
              layout_.add(this, ui::newPage({room.width - 360, room.height}), "right", -2)};
    list_ = layout_.add(this,
                        ui::newTableview<MailItem>({.viewSize = {kRow.width, room.height - 84},
                                                    .cellSize = kRow,
                                                    .gap = 3,
                                                    .selected = 0,
                                                    .off = "#common/celBg1_1.png",
                                                    .on = "#common/celBg1_2.png",
                                                    .scrollBar = true}),
                        "list");
    list_->setSelectItemHandler([this](int row) { choose(row); });
    none_ = layout_.add(this, ui::newNothing("暂无", "#nothing/letter.png"), "nothing");
    none_->addChild(ui::newLabel("收到的邮件会放在这里", {.size = 18, .color = ui::color::grey}), {0, -92});
    hint_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::grey}), "hint");
    takeAll_ = layout_.add(this, ui::newBlueButton("一键提取"), "takeAll");
    takeAll_->onClick([this] { takeAll(); });
    remove_ = layout_.add(this, ui::newCommonButton("删 除"), "remove");
    remove_->onClick([this] { remove(); });
    remove_->setCoolingTime(0.5f);  // the second of two taps would delete the next letter
    answer_ = layout_.add(this, ui::newBlueButton("回 复"), "answer");
    answer_->onClick([this] { answer(); });
    auto* take = layout_.add(this, ui::newGreenButton("提 取"), "take");
    take->onClick([this] {
        if (const auto* letter = getOpened()) MailController::take({{.key = letter->id, .val = letter->table}});
    });
    take_ = take;
    for (UIButton* button : {takeAll_, take}) button->setCoolingTime(0.5f);  // nothing would be left for a second tap
}

void MailReadPage::onEnter() {
    BaseLayer::onEnter();
    MailModel& model = MailModel::getInstance();
    // Listening starts before the request, so the answer finds both observers. Until it comes,
    // refresh shows what the model already holds.
    model.registerModelChanged(scope, &MailModel::simple_mail_list, [this] { refreshSoon(); });
    model.registerModelChanged(scope, &MailModel::mail_info, [this] { showLetter(); });
    refresh();
    MailController::receive();
}

const p_letter_info* MailReadPage::getOpened() const {
    const p_letter_info& letter = MailModel::getInstance().mail_info;
    // A chosen_ of 0 means no choice. After a tap on letter 3 mail_info may still hold letter 2,
    // and the buttons must not act on that one.
    return chosen_ && letter.id == chosen_ && letter.table == table_ ? &letter : nullptr;
}

void MailReadPage::refresh() {
    const auto& all = MailModel::getInstance().simple_mail_list;
    const int count = int(all.size());
    none_->setVisible(all.empty());
    for (Node* part : pages_) part->setVisible(!all.empty());
    whole_->setVisible(all.empty());
    for (UIButton* button : {takeAll_, remove_, answer_}) button->setVisibleEnable(!all.empty());
    takeAll_->setGrey(fullOnes().empty());
    // Looked up by id and table, as the row may have moved: a new letter on top pushes the chosen
    // one from row 2 to row 3.
    const auto found =
        std::find_if(all.begin(), all.end(), [&](auto& l) { return l.id == chosen_ && l.table == table_; });
    list_->flushView(count);
    if (found != all.end()) {
        row_ = int(found - all.begin()) + 1;
        list_->setDefaultSelectCell(row_);
    } else if (chosen_ && count) {  // it is gone: the one above it, near the end the last one
        list_->setDefaultSelectCell(0);
        // Here row_ is still the old place. If the second of three letters is deleted, count is 2
        // and row_ reaches it, so row 2 is next. If it is the third of five, 3 is below 4, so row
        // 2 again. For the first, 0 is raised to 1. Selecting runs choose, which asks for that
        // letter.
        list_->setItemSelected(row_ >= count ? count : std::max(1, row_ - 1));
    } else {
        chosen_ = 0;
        list_->setDefaultSelectCell(0);
    }
    // An opened letter signals the list as well as mail_info, so this is reached with the letter
    // already on show; building it anew would lose the place in the text.
    if (!letter_ || !getOpened()) showLetter();  // else who reads it stays where he is
}

void MailReadPage::choose(int row) {
    const auto& all = MailModel::getInstance().simple_mail_list;
    if (row < 1 || row > int(all.size())) return;
    const p_letter_simple& letter = all[size_t(row) - 1];
    row_ = row;
    // The letter already opened is not asked for twice. The row is noted before this return,
    // because refresh needs it even if the choice stays.
    if (letter.id == chosen_ && letter.table == table_ && getOpened()) return;  // else the answer was lost
    chosen_ = letter.id, table_ = letter.table;
    MailController::open(letter);
}

void MailReadPage::showLetter() {
    // The old nodes go first, as this runs for each change of mail_info. The pointer has to be
    // cleared too, since refresh tests it and the return below leaves no new one.
    if (letter_) letter_->removeSelf();
    letter_ = nullptr;
    const p_letter_info* letter = getOpened();
    const auto& all = MailModel::getInstance().simple_mail_list;
    hint_->setVisible(!letter && !all.empty());
    hint_->setString("点击左侧的信件阅读");
    // A letter that has not come turns these grey; answer and remove still look for it themselves
    // and tell the player what is missing.
    for (UIButton* button : {remove_, answer_}) button->setGrey(!letter);
    take_->setVisible(letter && !MailModel::isOwn(letter->sender) && !letter->goods_list.empty());
    if (!letter) return;
    letter_ = addChild(ui::newNode(getContentSize()));
    letter_->setAnchorPoint({0, 0});
    const auto caption = [this](const char* text, const char* at) {
        layout_.add(letter_, ui::newLabel(text, {.size = 20, .color = ui::color::gold}), at, Vec2{0, 0.5f});
    };
    caption("内容：", "contentName");
    constexpr float kFont = 22, kLineGap = 6;
    auto words = make<HtmlLabel>(letter->letter_content,
                                 HtmlLabel::Options{.width = kText - 16, .fontSize = kFont, .lineGap = kLineGap},
                                 [](const std::string& href, Vec2) { follow(href); });
    ui::addScrollBar(
        *layout_.add(letter_, ui::newTextArea(std::move(words), {kText, 206}, kFont, kLineGap), "content", Vec2{0, 1}));
    caption("附件：", "goodsName");
    if (letter->goods_list.empty() || letter->state == MailModel::TAKEN)
        layout_.add(letter_, ui::newLabel("暂无", {.size = 20, .color = ui::color::grey}), "noGoods", Vec2{0, 0.5f});
    else
        layout_.add(letter_, make<RewardRow>(letter->goods_list, RewardRow::Options{.width = kText}), "goods",
                    Vec2{0, 0.5f});
}

void MailReadPage::takeAll() {
    auto full = fullOnes();
    if (full.empty()) NotifyOnScreen::add("已经没有可提取附件！");
    else MailController::take(std::move(full));
}

void MailReadPage::answer() {
    const p_letter_info* letter = getOpened();
    if (!letter) return NotifyOnScreen::add("请先选中邮件");
    if (letter->type == MailModel::SYSTEM) return NotifyOnScreen::add("不能回复系统邮件！");
    if (MailModel::isOwn(letter->sender)) return NotifyOnScreen::add("不能给自己回复邮件！");
    // The pointer leads into the model, which may change while the reply is prepared, so the name
    // is passed on as a copy.
    reply_(std::string(letter->sender));
}

void MailReadPage::remove() {
    const p_letter_info* letter = getOpened();
    if (!letter) return NotifyOnScreen::add("请先选中邮件");
    // Goods hold a letter back only if the player could take them, so one he sent himself may go
    // with goods inside.
    const bool isFull = letter->state != MailModel::TAKEN && !letter->goods_list.empty();
    if (isFull && !MailModel::isOwn(letter->sender)) return NotifyOnScreen::add("请提取附件再进行删除");
    MailController::remove(*letter);
}
