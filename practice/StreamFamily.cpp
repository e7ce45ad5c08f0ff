// The pages of a streaming site that gives something to players.
#include "practice/Pages.h"
#include "practice/World.h"

FAMILY(stream) {
    pages()["/api/getrewardcode.php"] = [&world](const std::string&) {
        return std::to_string(world.random(10000000, 99999999));
    };
    pages()["/api/douyureward.php"] = [](const std::string&) {
        return R"({"code":0,"msg":"账号已绑定，鱼丸即将到账"})";
    };
}
