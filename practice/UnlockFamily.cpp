// Systems that open for a player: the wish for those that nothing he does opens yet.
#include "practice/World.h"
#include "proto/unlock.h"

COMMAND(unlock) {
    p.send(m_common_sys_unlock_toc{.new_open_list = {int32_t(words.number(0, 4))}});
}  // codes: unlock.msg
