/*
 * Builds the two mail pages for the tab panel and lets them talk through one shared desk.
 * Answering a letter stores the name in desk->reply and then chooses the write tab, whose maker
 * takes that name. desk->choose is empty until an owner sets it, here at the end of the
 * constructor, so no answer may be given earlier.
 */
#include "gamecore/modules/social/MailView.h"

#include <utility>

#include "gamecore/modules/social/MailReadPage.h"
#include "gamecore/modules/social/MailWritePage.h"
#include "gamecore/ui/Ground.h"

std::vector<UITabBasePanel::Tab> MailView::tabs(std::shared_ptr<Desk> desk) {
    const auto answer = [desk](const std::string& name) {
        desk->reply = name;
        desk->choose(LetterWindow::Write);
    };
    return {{"收件箱", [answer](Size room) { return make<MailReadPage>(room, answer); }},
            {"写邮件", [desk](Size room) {
                 // A reply beats what was asked, guild letter included: with reply "X" and
                 // asked.toFamily set, the page is a plain letter to X.
                 const std::string reply = std::exchange(desk->reply, {});
                 const bool toFamily = reply.empty() && desk->asked.toFamily;
                 return make<MailWritePage>(room, reply.empty() ? desk->asked.name : reply, toFamily);
             }}};
}

MailView::MailView(const std::shared_ptr<Desk>& desk)
    : UITabBasePanel({.title = "#social/mailTitle.png"}, tabs(desk),
                     {.first = desk->asked.index == LetterWindow::Write ? 2 : 1}),
      desk_(desk) {
    ui::layGround(*this, "grounds/mail.jpg");
    desk->choose = [this](int tab) { getTabBar()->onSetButtonSelected(tab); };
}
