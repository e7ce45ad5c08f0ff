#include "gamecore/common/AskAnew.h"
#include "proto/pay.h"
#include "tests/harness/TestClient.h"

TEST(FirstRecharge, EachDayBringsItsPartOfTheGift) {
    TestClient client{inGame()};
    for (const auto& [taken, asks] : {std::pair{std::vector<int>{}, 0u}, {{1}, 1u}, {{1, 2}, 1u}, {{1, 2, 3}, 0u}}) {
        client.receive(m_pay_rebate_info_toc{.pay_type = 1, .fetch_lst = taken});
        Dispatcher::dispatchEvent(EventType::NEW_DAY);
        EXPECT_EQ(client.allSent<m_pay_rebate_info_tos>().size(), asks) << taken.size();
    }
}
