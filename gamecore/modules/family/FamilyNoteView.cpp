/*
 * Draws the guild's log as a scrolling column of lines, the newest at the bottom. On entering, the
 * view asks for the log, and each change of it leads to refresh. That sorts a copy, keeps the
 * latest entries and turns each into a band with a picture from pictureOf and a text from
 * describe. The scroll area is built anew every time, so refresh measures the old one first and
 * restores the place of somebody reading further up.
 */
#include "gamecore/modules/family/FamilyNoteView.h"

#include <algorithm>

#include "gameconfig/family_hongbao.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/LabelContentUtil.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/family/FamilyController.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static FamilyModel& model() { return FamilyModel::getInstance(); }

namespace {
// Entries carry these numbers in their type, so the order must not change. Counting resumes at 7
// and at 20, which makes Bought 11 and Got 21.
enum Type {
    Joined = 1,
    Left,
    Expelled,
    Named,
    Donated,
    Gave = 7,
    Took,
    Destroyed,
    Exchanged,
    Bought,
    Packet = 20,
    Got
};
constexpr int kSize = 20;
constexpr Color kBeige = ui::color::plain;

std::string words(const std::string& text) { return HtmlUtil::font(text, kBeige, kSize); }
// Unlike words, this passes the text through HtmlUtil::plain before adding the font. Use it for
// names that come with the data; words is for text that may go into the markup as it is.
std::string mark(const std::string& text) { return HtmlUtil::font(HtmlUtil::plain(text), ui::color::green, kSize); }
std::string mark(int64_t number) { return mark(std::to_string(number)); }
std::string itemOf(const p_family_log& e, int64_t typeId) {
    const std::string name = GameUtil::getNameWithRonglian(GameUtil::getItemName(int(typeId)), e.ronglian);
    return mark("【" + std::string(e.shenhua_level > 0 ? "【神】" : "") + name + "】");
}
std::string stampOf(int64_t time) {
    // tm_mon starts at 0, hence the 1 added: the third of March at five past nine reads "03-03
    // 09:05".
    const std::tm at = GameUtil::localTime(time);
    char text[32];
    std::snprintf(text, sizeof text, "%02d-%02d  %02d:%02d  ", at.tm_mon + 1, at.tm_mday, at.tm_hour, at.tm_min);
    return words(text);
}
/// What a line is about, to be found by the eye.
std::string pictureOf(const p_family_log& e) {
    switch (e.type) {
        case Joined:
            return "#family/5.png";
        case Left:
        case Expelled:
            return "#family/left.png";
        case Named:
            // The second argument is the new title. There are pictures for 1 to 3 only, so titles
            // 4 and 5, or a missing argument, use the third.
            return "#family/title_" + std::to_string(std::clamp<int64_t>(e.args.size() > 1 ? e.args[1] : 3, 1, 3)) +
                   ".png";
        case Donated:
            return e.args.empty() || e.args[0] ? "#common/silver.png" : "#common/gold.png";
        case Exchanged:
            return "#common/silver.png";
        case Packet:
        case Got:
            return "#family/8.png";
        default:
            return "#family/14.png";
    }
}
}  // namespace

std::string FamilyNoteView::describe(const p_family_log& e) {
    // Arguments count from 1 here, and one that was not sent reads as 0. Asking for argument 0
    // would reach before the start of the vector.
    const auto arg = [&](size_t i) { return i <= e.args.size() ? e.args[i - 1] : 0; };
    const auto title = [&](size_t i) { return mark(std::string(FamilyModel::getTitleByType(int(arg(i))))); };
    const std::string who = stampOf(e.time) + mark(e.role_name);
    switch (e.type) {
        case Joined:
            return who + words("加入了行会，行会实力更加强大，真是可喜可贺！");
        case Left:
            return who + words("离开了行会，真是可惜！");
        case Expelled:
            return who + words("被") + title(1) + words("踢出了行会，真是可惜！");
        case Named:
            // The second argument is the new title, the third that of whoever decided. Becoming a
            // plain member (5) is told as losing a position, anything else as being named.
            if (arg(2) == FamilyModel::Member) return who + words("被") + title(3) + words("解除了职务！");
            return who + words("被") + title(3) +
                   words("任命为" + std::string(FamilyModel::getTitleByType(int(arg(2)))));
        // In order: the currency (0 for 元宝), the amount, the contribution earned and the gain in
        // guild funds. Arguments 0, 100, 10, 50 tell of 100 元宝 given for 10 points, with 50 added
        // to the funds.
        case Donated:
            return who + words("捐献了") + mark(arg(2)) + words(arg(1) == 0 ? "元宝，获得" : "金币，获得") +
                   mark(arg(3)) + words("点行会贡献，行会资金增加") + mark(arg(4));
        case Gave:
            return who + words("捐献了物品") + itemOf(e, arg(1));
        case Took:
            return who + words("在行会仓库，兑换了物品") + itemOf(e, arg(1));
        case Destroyed:
            return who + words("销毁了物品") + itemOf(e, arg(1));
        case Exchanged:
            return who + words("用") + mark(arg(1)) + words("贡献度兑换了") + mark(arg(2)) + words("金币");
        case Bought:
            return who + words("在行会商店，购买了一个") + itemOf(e, arg(1));
        case Packet: {
            // The argument is the id of a packet, whose value stands in the config; without a row
            // the line leaves the value out. For Got the argument is the amount itself.
            const auto* packet = gameconfig::family_hongbao[int(arg(1))];
            if (!packet) return who + words("发放了一组红包");
            return who + words("发放了一组红包，价值") + mark(std::to_string(packet->gold) + "元宝");
        }
        case Got:
            return who + words("抢到了一个红包，价值") + mark(std::to_string(arg(1)) + "元宝");
        // An empty text makes refresh skip the entry, so an unknown type leaves no blank band.
        default:
            return "";
    }
}

FamilyNoteView::FamilyNoteView(Size room) : BaseLayer({.enabled = false}) {
    setContentSize(room);
    addChild(ui::newPage(room), getBox().center(), -2);
    none_ = addChild(ui::newNothing("行会里还没有发生什么", "#nothing/letter.png"), getBox().center());
}

void FamilyNoteView::onEnter() {
    BaseLayer::onEnter();
    // Listening starts before the log is requested, so the answer finds the view ready. Until then
    // refresh shows what the model already holds.
    model().registerModelChanged(scope, &FamilyModel::logs, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::GAME_ENTER, FamilyController::requestLog);
    FamilyController::requestLog();
    refresh();
}

void FamilyNoteView::refresh() {
    constexpr size_t kShown = 36;
    constexpr float kEdge = 16, kMost = 4000;
    // A copy, because sorting and cutting must not touch the model's log. Of 50 entries the 14
    // oldest are dropped.
    std::vector<p_family_log> logs = model().logs;
    std::ranges::stable_sort(logs, {}, &p_family_log::time);
    if (logs.size() > kShown) logs.erase(logs.begin(), logs.end() - kShown);
    // who reads further up is not torn away from there
    const bool isReading = text_ && !text_->isAtEnd();
    // The offset is the lower edge of the content, so adding the height gives its upper edge. At
    // offset −300 and height 1000 that is 700. If the new content is 1100 high, the offset below
    // becomes −400 and the upper edge stays at 700: lines added at the bottom do not move what is
    // being read.
    const float top = isReading ? text_->getContentOffset().y + text_->getContent()->getContentSize().height : 0;
    // The pointer is cleared together with the removal, since the early return for an empty log
    // would otherwise leave it pointing to a removed node.
    if (text_) std::exchange(text_, nullptr)->removeSelf();
    const Size room = getContentSize(), view{room.width - 2 * kEdge, room.height - 2 * kEdge};
    auto lines = make<LabelContentUtil>();
    lines->setWidth(view.width), lines->setHeight(view.height), lines->setMaxHeight(kMost), lines->setGap(0);
    bool isEmpty = true, isDark = false;
    for (const auto& entry : logs) {
        const std::string line = describe(entry);
        if (line.empty()) continue;
        constexpr float kRim = 8, kAir = 6, kPicture = 28;
        // Three rims are taken off: left of the picture, between picture and text, and right of
        // the text. In a view 600 wide the band has 588 and the text 536, from 44 to 580.
        auto words = make<HtmlLabel>(
            line, HtmlLabel::Options{.width = view.width - 12 - 3 * kRim - kPicture, .fontSize = kSize});
        words->setAnchorPoint({0, 0});
        // The band takes its height from the wrapped text, so it can only be made after the label
        // and before that is moved into it.
        auto band = ui::newNode({view.width - 12, words->getContentSize().height + 2 * kAir});
        // exchange returns the old value, so the first line shown is plain and the second dark.
        // Skipped entries do not reach this and cannot upset the alternation.
        if (std::exchange(isDark, !isDark)) band->addChild(ui::newLayer(band->getContentSize(), {0, 0, 0, 70}), -1);
        band->addChild(std::move(words), {2 * kRim + kPicture, kAir});
        Node* about =
            band->addChild(ui::newSpr(pictureOf(entry)), {kRim + kPicture / 2, band->getContentSize().height / 2});
        // Scales pictures to a height of 28, so one 56 high is halved. The lower bound of 1
        // prevents a division by zero.
        about->setScale(kPicture / std::max(1.f, about->getContentSize().height));
        lines->addNode(std::move(band));
        isEmpty = false;
    }
    none_->setVisible(isEmpty);
    if (isEmpty) return;
    text_ = addChild(ui::newScrollview(std::move(lines), view, ScrollArea::Direction::Vertical, true), {kEdge, kEdge});
    text_->setName("log");
    const float low = isReading ? top - text_->getContent()->getContentSize().height : 0;
    text_->setContentOffset({0, low});
}
