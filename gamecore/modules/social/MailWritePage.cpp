/*
 * Lets the player write a letter and attach goods from the bag, or write to the whole guild
 * without goods. The constructor builds one of two faces; the guild one has neither slots nor a
 * bag grid, and refresh does nothing for it. Taps in the grid and the slots change picks_, and
 * refresh then fills both again from picks_ and the bag. send hands over the text and picks_. The
 * answer that MailModel reports empties the form if it was good, while a failed letter stays and
 * can be sent again.
 */
#include "gamecore/modules/social/MailWritePage.h"

#include <algorithm>
#include <utility>

#include "gamecore/common/MenuAt.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/social/FriendModel.h"
#include "gamecore/modules/social/MailController.h"
#include "gamecore/modules/social/MailModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr const char* kWholeGuild = "行会全体成员";
constexpr int kGuildHall = 67001;

// Kinds 188 to 193 are precious, both ends included: 187 may be sent, 188 may not.
bool isPrecious(const GoodsModel& goods) { return goods.getKind() >= 188 && goods.getKind() <= 193; }

// Drops spaces and turns angle brackets into stars, so "a <b>" becomes "a*b*". Going byte by byte
// does not harm Chinese text, as in UTF-8 no byte of a longer character equals an ASCII one. A
// text of spaces alone comes out empty, which send refuses.
std::string settled(const std::string& typed) {
    std::string text;
    for (const char c : typed)
        if (c != ' ') text += c == '<' || c == '>' ? '*' : c;
    return text;
}

}  // namespace

MailWritePage::MailWritePage(Size room, const std::string& name, bool toFamily)
    : layout_("MailWritePage"), toFamily_(toFamily) {
    setContentSize(room);
    layout_.add(this, ui::newPage({500, room.height}), "left", -2);
    layout_.add(this, ui::newPage({room.width - 504, room.height}), "right", -2);
    const auto caption = [this](const char* text, const char* at) {
        return layout_.add(this, ui::newLabel(text, {.size = 20, .color = ui::color::gold}), at, Vec2{0, 0.5f});
    };
    caption("收件人", "nameName");
    name_ = layout_.add(this, ui::newEditBox({.size = {252, 44}, .text = toFamily ? kWholeGuild : name}), "name");
    // The guild's name stands in an ordinary edit box, so whatever is typed over it is put back
    // when editing ends.
    name_->onEvent = [this](EditBox::Event event) {
        if (event == EditBox::Event::Ended && toFamily_) name_->setString(kWholeGuild);
    };
    text_ = layout_.add(
        this,
        ui::newEditBox(
            {.size = {468, toFamily ? 296.f : 176.f}, .placeholder = "请点击此处并输入邮件内容", .multiLine = true}),
        toFamily ? "longText" : "text");
    text_->onEvent = [this](EditBox::Event event) {
        if (event == EditBox::Event::Ended) text_->setString(settled(text_->getString()));
    };
    layout_.add(this, ui::newRedButton("发送邮件"), "send")->onClick([this] { send(); });
    hint_ = layout_.add(this, ui::newLabel("点击图标添加附件", {.size = 18, .color = ui::color::grey}), "hint");
    if (toFamily) {
        hint_->setString("行会信件不能携带附件");
        layout_.add(this, ui::newCaption("行会驻地", 28), "bagName");
        layout_.add(this, make<Stage>(Size{364, 344}), "hall")->showLand(kGuildHall);  // where it is read
        // Leaves slots_ and bag_ null for a guild letter; code that uses them must look at
        // toFamily_ first, as refresh does.
        return;
    }
    layout_.add(this, ui::newSpr("#social/font_bag.png"), "bagName");
    layout_.add(this, ui::newBlueButtonSmall("好友名字", {128, 44}), "friends")->onClick([this] { showFriends(); });
    caption("附件", "slotsName");
    for (size_t i = 0; i < slots_.size(); ++i) {
        slots_[i] = layout_.add(
            this, make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true, .isShowNum = true, .scale = 0.9f}),
            "slot" + std::to_string(i + 1));
        slots_[i]->setClickCallback([this](GoodsModel& goods) {
            // An empty slot holds goods with id 0, and there is nothing to take back.
            if (goods.p_goods.id) unpick(goods.p_goods.id);
        });
    }
    bag_ = layout_.add(
        this,
        make<GoodsGrid>(GoodsGrid::Options{
            .viewSize = {352, 344},
            .columns = 4,
            .gap = 8,
            .tap = [this](GoodsModel& goods) { pick(goods); },
            .isChosen = [this](GoodsModel& goods) { return goods.p_goods.id && isPicked(goods.p_goods.id); },
            .choosesSeveral = true,
            .empty = "背包暂无装备"}),
        "bag");
}

void MailWritePage::onEnter() {
    BaseLayer::onEnter();
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    MailModel::getInstance().answered.connect(scope, [this](bool sent) {
        sending_.answered();
        // The exchange clears the flag on a bad answer too. A refused letter leaves name, text and
        // picks in place for another try.
        if (!std::exchange(awaitsAnswer_, false) || !sent) return;  // else it is about a letter written before
        name_->setString(toFamily_ ? kWholeGuild : "");
        text_->setString("");
        picks_.clear();
        refreshSoon();
    });
    refresh();
}

void MailWritePage::onExit() {
    // A dialog still open would otherwise go on asking about goods for a page that is gone.
    if (dialog_) dialog_->removeSelf();
    BaseLayer::onExit();
}

bool MailWritePage::isPicked(int64_t id) const {
    return std::any_of(picks_.begin(), picks_.end(), [id](const Pick& p) { return p.id == id; });
}

void MailWritePage::refresh() {
    if (toFamily_) return;
    BagModel& bag = BagModel::getInstance();
    // This must come before the slots are filled, since they use the result of getBagGoodsById
    // without a check. A pick also goes when its stack shrank below it: with 5 picked and 3 left
    // it is dropped, not cut to 3.
    std::erase_if(picks_, [&](const Pick& p) {
        const GoodsModel* goods = bag.getBagGoodsById(p.id);
        return !goods || goods->p_goods.num < p.num;
    });
    for (size_t i = 0; i < slots_.size(); ++i) {
        p_goods shown;
        // The picked amount is put on a copy, so the bag's own stack keeps its number.
        if (i < picks_.size()) shown = bag.getBagGoodsById(picks_[i].id)->p_goods, shown.num = picks_[i].num;
        slots_[i]->setGoods(shown);
    }
    // Bound goods are not offered. When nothing is left to offer, the hint about attaching goes
    // too.
    auto free = bag.goods([](const GoodsModel& g) { return !g.p_goods.bind; });
    hint_->setVisible(!free.empty());
    bag_->setGoods(std::move(free));
}

// A thing already picked is passed over without a word, even when the slots are full, because that
// test comes first. A single thing is added at once; a stack goes through askHowMany and joins
// picks_ only when the amount is confirmed.
void MailWritePage::pick(GoodsModel& goods) {
    const int64_t id = goods.p_goods.id;
    if (!id || isPicked(id)) return;
    if (picks_.size() == slots_.size()) return NotifyOnScreen::add("附件位置已满！");
    if (isPrecious(goods)) return NotifyOnScreen::add("珍贵物品无法邮寄");
    if (goods.p_goods.num > 1) return askHowMany(goods);
    picks_.push_back({id, 1});
    refresh();
}

void MailWritePage::askHowMany(const GoodsModel& goods) {
    constexpr Size kRoom{380, 96};
    auto node = ui::newNode(kRoom);
    node->addChild(make<GoodsItem>(goods.p_goods, GoodsItem::Options{.clickEnable = true, .isShowNum = true}),
                   {44, kRoom.height / 2});
    node->addChild(ui::newLabel("请选择要发送的数量", {.size = 20, .color = ui::color::def}), {236, 76});
    NumberSelect* number =
        node->addChild(make<NumberSelect>(NumberSelect::Options{.max = goods.p_goods.num, .width = 220}), {236, 30});
    number->setAnchorPoint({0.5f, 0.5f});
    // The dialog may be confirmed when the page is gone or the thing is already picked, hence both
    // tests. The id is copied, since goods is only borrowed for this call; number lives in the
    // node that is handed to the dialog below.
    const auto add = [self = Ref<MailWritePage>(this), number, id = goods.p_goods.id] {
        if (!self || self->isPicked(id)) return;
        self->picks_.push_back({id, int(number->getNum())});
        self->refresh();
    };
    AlertView* dialog = ui::createAlertView({.btns = {{"取 消"}, {"确 定", add}}});
    dialog->setDesc(std::move(node));
    dialog_ = dialog;
}

void MailWritePage::showFriends() {
    DropDownMenu::Options menu;
    for (const auto& known : FriendModel::getInstance().friend_list) menu.names.push_back(known.rolename);
    if (menu.names.empty()) return;
    // The menu counts its entries from 1. The listener keeps its own copy of the names, because
    // menu is moved away and friend_list may change while the menu is open.
    menu.listener = [self = Ref<MailWritePage>(this), names = menu.names](int picked) {
        if (self) self->name_->setString(names[size_t(picked) - 1]);
    };
    ui::showMenuAt(std::move(menu), toScreen()(layout_.at("menu")));
}

void MailWritePage::send() {
    // The text is settled here as well, so the checks and the letter do not depend on the Ended
    // event having come first.
    const std::string name = name_->getString(), text = settled(text_->getString());
    if (name.empty()) return NotifyOnScreen::add("收件人为空");
    if (MailModel::isOwn(name)) return NotifyOnScreen::add("不能给自己发邮件！");
    if (text.empty()) return NotifyOnScreen::add("发件内容不能为空");
    if (!sending_.may()) return;  // its goods would be sent twice
    // Set only when a letter really goes out, so that the handler in onEnter can tell its answer
    // from one this page did not ask for.
    awaitsAnswer_ = true;
    if (toFamily_) return MailController::sendToFamily(text);
    std::vector<p_letter_goods> goods;
    for (const Pick& p : picks_) goods.push_back({.goods_id = p.id, .num = p.num});
    MailController::send(name, text, std::move(goods));
}
