#pragma once
#include <cstdint>
#include <string_view>

#include "engine/base/Scope.h"

/// The last seconds in an instance whose work is done: "副本退出倒计时：5秒", then the way out. It ends with its holder.
class ExitTimer {
public:
    ExitTimer() = default;
    ExitTimer(std::string_view before, std::string_view after) : before_(before), after_(after) {}
    void leaveAt(int64_t end);  // server second; a later call moves it, one in the past leaves at once
    void leaveIn(int seconds);
    bool runs() const { return !running_.empty(); }

private:
    void tick();
    std::string_view before_ = "副本退出倒计时：", after_ = "秒";  // the seconds
    int64_t end_ = 0;
    Scope running_;
};
