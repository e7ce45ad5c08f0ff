#include "gamecore/modules/social/MailView.h"

#include <utility>

#include "gamecore/modules/social/MailReadPage.h"
#include "gamecore/modules/social/MailWritePage.h"

MailView::MailView(const LetterWindow& asked)
    : UITabBasePanel(
          {.title = "#social/mailTitle.png"},
          {{"收件箱", [this](Size room) { return make<MailReadPage>(room, [this](auto& name) { reply(name); }); }},
           {"写邮件", [this](Size room) { return make<MailWritePage>(room, takeName(), asked_.toFamily); }}},
          {.first = asked.index == LetterWindow::Write ? 2 : 1}),
      asked_(asked) {}

void MailView::reply(const std::string& name) {
    reply_ = name;
    getTabBar()->onSetButtonSelected(LetterWindow::Write);
}

std::string MailView::takeName() {
    const std::string name = std::exchange(reply_, {});
    return name.empty() ? asked_.name : name;
}
