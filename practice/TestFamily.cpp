// The example feature's side of the server.
#include "practice/World.h"
#include "proto/test.h"

static const Kept<int> greeted{"test greetings"};

FAMILY(test) {
    requests.on<m_test_greet_tos>([](Player& p, const m_test_greet_tos&) {
        p.send(m_test_greet_toc{.words = "你好，" + p.account->role.base.role_name, .times = ++greeted(p)});
    });
}
