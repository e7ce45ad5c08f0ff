// 社交: the window of friends, letters and teams.
#include "gamecore/modules/social/SocialView.h"

#include <algorithm>

#include "gamecore/common/rules/Links.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/social/FriendController.h"
#include "gamecore/modules/social/FriendView.h"
#include "gamecore/modules/social/MailView.h"
#include "gamecore/modules/social/TabbedPage.h"
#include "gamecore/modules/social/TeamController.h"
#include "gamecore/modules/social/TeamModel.h"
#include "gamecore/modules/social/TeamView.h"
#include "gamecore/ui/Ground.h"

// An index out of range is brought to the nearest tab, so 0 opens the friends. The page makers
// read asked_, which is set only after the base class is built, so the base must not call them
// from its constructor.
SocialView::SocialView(const SocialWindow& asked)
    : UITabBasePanel({.size = {940, 580 + TabbedPage::kBand}, .title = "社 交"},
                     {{"好友", [this](Size room) { return friends(room); }},
                      {"邮件", [this](Size room) { return letters(room); }},
                      {"组队", [this](Size room) { return team(room); }}},
                     {.first = std::clamp(asked.index, 1, 3)}),
      asked_(asked) {
    openClassName = "hy";
    ui::layGround(*this, "grounds/mail.jpg");
    Dispatcher::addEventListener(scope, EventType::REQUEST_CHANGE_SOCIAL_CHANNEL, [this](const SocialWindow& to) {
        // turnTo comes first, because a page that showIndex has made takes its start from asked_.
        turnTo(to);
        showIndex(to.index);
    });
    // whatever happens to the own team is shown, as in the team's own window
    TeamModel::getInstance().registerModelChanged(scope, &TeamModel::team_member_list, [this] {
        if (team_ && team_->chosen() != TeamView::MYTEAM) team_->choose(TeamView::MYTEAM);
    });
}

/// Asked without a tab it stays as it is.
void SocialView::turnTo(const SocialWindow& asked) {
    if (asked.index) asked_ = asked;
}

Owned<Node> SocialView::friends(Size room) {
    // A wish for a guild letter lapses once this page is made; the letters page then starts with a
    // plain letter.
    asked_.toFamily = false;
    FriendController::refresh();
    auto tabs = FriendView::tabs();
    tabs[0].label = "我的好友";  // the tab above has the short name
    // subindex is spent by the page made first: asked for 3, it starts at 3 now and at 1 the next
    // time.
    return make<TabbedPage>(room, std::move(tabs), std::max(1, std::exchange(asked_.subindex, 0)));
}

Owned<Node> SocialView::letters(Size room) {
    LetterWindow letter;
    letter.name = asked_.name, letter.toFamily = asked_.toFamily;
    auto desk = std::make_shared<MailView::Desk>(MailView::Desk{letter, {}, {}});
    const int first = std::exchange(asked_.subindex, 0);
    auto page = make<TabbedPage>(room, MailView::tabs(desk), first ? first : int(LetterWindow::Write));
    // The desk is needed to make the tabs, and the page to fill choose, hence this order. The
    // pointer is plain because the tabs share the desk: an owning one could close a ring that is
    // never freed.
    desk->choose = [p = page.get()](int tab) { p->choose(tab); };
    return page;
}

Owned<Node> SocialView::team(Size room) {
    asked_.toFamily = false;
    // Empty until the page exists. The tabs call through it, so none of them may choose before it
    // is filled below.
    auto choose = std::make_shared<std::function<void(int)>>();
    const int first = std::exchange(asked_.subindex, 0);
    auto page = make<TabbedPage>(room, TeamView::tabs([choose](int tab) { (*choose)(tab); }),
                                 first ? first : int(TeamView::NEARBY_PLAYER));
    *choose = [p = page.get()](int tab) { p->choose(tab); };
    team_ = page.get();
    TeamController::recruitsIn(*page);
    return page;
}

MODULE(socialWindow) {
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_SOCIAL_VIEW, [](const SocialWindow& asked) {
        // A window already open takes the new request here; a request to close leaves its asked_
        // alone.
        if (SocialView* shown = PanelManager::getView<SocialView>(); shown && !asked.close) shown->turnTo(asked);
    });
    PanelManager::opens<SocialView>(EventType::OPEN_CLOSE_SOCIAL_VIEW);
    // A link without a value opens the friends; one with 3 opens the team.
    Links::provide("ADD_FRIEND", [](const Links::Values& tab) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SOCIAL_VIEW,
                                  SocialWindow{{.index = tab.empty() ? int(SocialWindow::Friends) : int(tab[0])}});
    });
}
