/*
 * Registers three sample views of the social window, each of which fills a model with sample data
 * before it asks for the window, so that the pages find the data when they are built.
 */
#include "gamecore/common/goods/GoodsList.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/social/SocialEvents.h"
#include "gamecore/modules/social/TeamShow.h"
#include "gamecore/modules/social/TeamView.h"
#include "gamecore/ui/ViewRegistry.h"

static void open(SocialWindow::Tab tab) {
    SocialWindow asked{{.index = tab}};
    asked.name = "慕容剑心五六七";
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SOCIAL_VIEW, asked);
}
SHOW_VIEW(SocialView) {
    gatherSampleFriends(8);
    open(SocialWindow::Friends);
}
SHOW_VIEW(SocialViewLetters) {
    for (const auto& goods : sampleGoods()) BagModel::getInstance().addGoods(goods, {.quiet = true});
    open(SocialWindow::Letters);
}
SHOW_VIEW(SocialViewTeam) {
    gatherSampleTeam(3);
    // Built by hand and not through open, as the inner tab has to be set too.
    SocialWindow asked{{.index = SocialWindow::Team}};
    asked.subindex = TeamView::MYTEAM;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SOCIAL_VIEW, asked);
}
