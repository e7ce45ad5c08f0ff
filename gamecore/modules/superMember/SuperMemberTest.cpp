#include "gamecore/manager/Dispatcher.h"
#include "proto/phone.h"
#include "tests/harness/TestClient.h"

/// The VIP window picks one number and names its kind; this card shows what the edition wrote, whatever stands in it.
TEST(SuperMember, TheCardShowsTheWholeContactAsItComes) {
    TestClient client{inGame(level(80))};
    Dispatcher::openByName("OPEN_CLOSE_SUPER_MEMBER_VIEW");
    for (const std::string contact : {"100000000003|practice", "0|jianke"}) {
        client.receive(m_get_frechangeinfo_toc{.vip_qq = contact});
        client.seconds(0.5);
        EXPECT_NE(client.tree("SuperMemberView").find('"' + contact + '"'), std::string::npos);
    }
}
