// The letter window full, with the longest names, empty, and with a letter that is being written.
#include "gamecore/common/goods/GoodsList.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/social/MailModel.h"
#include "gamecore/modules/social/MailView.h"
#include "gamecore/modules/social/SocialEvents.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ViewRegistry.h"

static void open(int tab) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAIL_VIEW, LetterWindow{{.index = tab}, "慕容剑心五六七"});
}

SHOW_VIEW(MailView) {
    // Set before the letters are made: isOwn and the titles compare senders with this name.
    myRole().base.role_name = "剑舞红尘一二三";
    constexpr int64_t kTime = 1'700'000'000;
    constexpr const char* kTitles[] = {"行会争霸赛第一名的奖励", "今晚八点攻城，不见不散", "摆摊物品已售出",
                                       "仓库里给你留了一把剑", "节日登录礼包"};
    std::vector<p_letter_simple> letters;
    // Twelve letters mix the cases. The type runs through i % 5, each third letter is the player's
    // own, and 1 + i / 5 makes 1 to 4 unread, 5 to 9 read and 10 to 12 taken. Goods lie in 1, 3,
    // 5, 7 and 9. The model writes its own titles over those of types 0 and 3.
    for (int i = 1; i <= 12; ++i)
        letters.push_back({.id = i,
                           .type = i % 5,
                           .sender = i % 3 ? "慕容剑心五六七" : myRole().base.role_name,
                           .receiver = i % 3 ? myRole().base.role_name : "慕容剑心五六七",
                           .state = 1 + i / 5,
                           .send_time = kTime - i * 86400,
                           .is_have_goods = i % 2 == 1 && i < 10,
                           .title = kTitles[(i - 1) % 5]});
    MailModel& model = MailModel::getInstance();
    model.updateSimpleMailList(letters);
    open(LetterWindow::Read);
    const std::string text =
        "<font color='#fcfaaf'>剑舞红尘一二三</font>：<br>恭喜你的行会在昨夜的争霸赛中夺得第一名！<br>"
        "凌霄阁守到最后一刻，大营仍被你们攻破，这一战足以名动江湖。随信附上奖励，请尽快提取。<br>"
        "下一轮在周六晚八点开战，对手是沧海盟。他们擅长夜袭，城门附近要多留几位法师。<br>"
        "出征之前，别忘了修理装备、备足药水。<br>祝旗开得胜！";
    MailView* view = PanelManager::getView<MailView>();
    view->getTabBar()->onSetButtonSelected(LetterWindow::Read);
    // The row is selected before the letter is filled in, because the page shows only the letter
    // it has chosen. The list goes by the name MailReadPage gives it in its layout, and the cast
    // throws if that child is no TableView.
    dynamic_cast<TableView&>(*view->getPage()->getChildByName("list")).setItemSelected(1);
    // Sorting puts letter 1 on top: it is unread and the newest, as each step of i goes a day
    // back.
    const auto& first = model.simple_mail_list.front();
    model.updateMailInfo({.id = first.id,
                          .type = first.type,
                          .sender = "慕容剑心五六七",
                          .state = 1,
                          .letter_content = text,
                          .goods_list = sampleGoods(7)});
}
SHOW_VIEW(MailViewEmpty) { open(LetterWindow::Read); }
SHOW_VIEW(MailViewWriting) {
    // The goods are in the bag before the window opens for writing.
    for (const auto& goods : sampleGoods()) BagModel::getInstance().addGoods(goods, {.quiet = true});
    open(LetterWindow::Write);
}
SHOW_VIEW(MailViewToTheGuild) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAIL_VIEW, LetterWindow{{.index = LetterWindow::Write}, "", true});
}
