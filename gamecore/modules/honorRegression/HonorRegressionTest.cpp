/*
 * Checks that entering the game and a new day each ask for the list, and that the seven days are
 * asked for after it.
 */
#include "gamecore/common/AskAnew.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "proto/regression.h"
#include "tests/harness/TestClient.h"

TEST(HonorRegression, ItsDotIsAskedForAtEachEntryAndAtMidnight) {
    constexpr int kIcon = 2098, kSevenDays = 2;
    TestClient client{inGame(level(80))};
    MainUIModel::getInstance().onSaveIconList({kIcon});
    const m_regression_info_toc same{.list = {{.type = kSevenDays, .sort_id = 1}}};
    // The list stays the same in every round, so at the new day only wantsDots can bring the
    // second request.
    for (const auto& moment : {EventType::GAME_ENTER, EventType::NEW_DAY, EventType::GAME_ENTER}) {
        client.allSent<m_regression_info_tos>(), client.allSent<m_regression_seven_day_info_tos>();
        Dispatcher::dispatchEvent(moment);
        client.sent<m_regression_info_tos>();
        client.receive(same);
        client.sent<m_regression_seven_day_info_tos>();
    }
}
