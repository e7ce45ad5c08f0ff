// Gifts for codes, levels, a verified phone and a rating, and the groups outside the game.
#include <algorithm>

#include "gameconfig/activityIcons2.h"
#include "gameconfig/iosScoreReward.h"
#include "gameconfig/kefu_info.h"
#include "gameconfig/levelGifBag.h"
#include "practice/Gifts.h"
#include "practice/Post.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/smallGifts.h"

namespace {

/// The notice board names the first one.
struct GiftCode {
    std::string_view code;
    int category = 0;  // only for this class; 0: for all
    bool isOver = false;
};
constexpr GiftCode kCodes[] = {{"XIANYANG888"}, {"ZHANSHI1", 1}, {"FASHI2", 2}, {"DAOSHI3", 3}, {"KAIFU2025", 0, true}};
const std::vector<Reward> kCodeGift{{21000111, 200, true}, {20000702, 3, true}, {601011, 20, true}};
const Kept<std::vector<std::string>> used{"gift codes"};

std::string whyNot(Player& p, const std::string& code) {
    const auto* known = std::ranges::find(kCodes, code, &GiftCode::code);
    if (known == std::end(kCodes)) return "激活码不存在，请核对后重试";
    if (known->isOver || std::ranges::count(used(p), code)) return "该激活码已被使用";
    return known->category && known->category != p.category ? "该激活码不适合您的职业" : "";
}

struct Levels {
    int last = 0;  // the highest that he has come to
    std::vector<int> gifts;
};
const Kept<Levels> levels{"level gifts"};

enum { Notice = 1, Gift = 2, Waits = 1, Gone = 2 };
void tellGift(Player& p) {
    const auto& gifts = levels(p).gifts;
    p.send(m_gift_level_toc{
        .type = Gift, .sub_type = gifts.empty() ? Gone : Waits, .level = gifts.empty() ? 0 : gifts[0]});
}
/// A great reward may lift him over several levels; who has given levels away for his rebirth has had their gifts.
void rise(Player& p) {
    const int before = std::exchange(levels(p).last, std::max(levels(p).last, p.level));
    bool isNew = false;
    for (int level = before + 1; level <= p.level; ++level)
        if (gameconfig::levelGifBag[level]) levels(p).gifts.push_back(level), isNew = true;
    if (isNew) tellGift(p);
}

struct Phone {
    std::string number, code;
    bool isVerified = false;
};
const Kept<Phone> phones{"phone"};
void tellPhone(Player& p) { p.send(m_kefu_info_toc{.phone = phones(p).isVerified}); }

const Kept<bool> rated{"rated"};

}  // namespace

void forgoLevelGifts(Player& p, int upTo) { levels(p).last = std::max(levels(p).last, upTo); }

FAMILY(smallGifts) {
    for (const char* key : {"cdkey", "addGroupGifts", "shoujiyanzheng"})
        world.icons.insert(gameconfig::activityIcons2[key]->id);
    requests.on<m_welfare_activate_code_tos>([&world](Player& p, const m_welfare_activate_code_tos& m) {
        if (const std::string why = whyNot(p, m.code); !why.empty())
            return p.send(m_welfare_activate_code_toc{.err_code = Refusal::Failed, .reason = why});
        used(p).push_back(m.code);
        world.give(p, kCodeGift);
        p.send(m_welfare_activate_code_toc{});
    });
    world.onEnter.push_back([](Player& p) {
        if (!p.account) return;
        forgoLevelGifts(p, p.level);
        if (!levels(p).gifts.empty()) tellGift(p);
        p.send(m_qq_group_info_toc{.id = 1, .list = {{"100200302", 2}, {"100200301", 1}, {"100200300", 0}}});
    });
    world.onRise.push_back([](Player& p) {
        if (p.account) rise(p);
    });
    requests.on<m_gift_level_tos>([&world](Player& p, const m_gift_level_tos& m) {
        if (m.type == Notice) return p.send(m_gift_level_toc{.type = Notice});  // no level has one
        auto& gifts = levels(p).gifts;
        if (m.type != Gift || gifts.empty()) return tellGift(p);
        const auto& row = *gameconfig::levelGifBag[gifts.front()];
        gifts.erase(gifts.begin());
        world.give(p, p.category == 1 ? row.zs_reward : p.category == 2 ? row.fs_reward : row.ds_reward);
        tellGift(p);
    });
    requests.on<m_kefu_info_tos>([](Player& p, const m_kefu_info_tos&) { tellPhone(p); });
    requests.on<m_kefu_get_code_tos>([&world](Player& p, const m_kefu_get_code_tos& m) {
        constexpr int kPause = 60;
        if (phones(p).isVerified) return tellPhone(p);
        phones(p) = {.number = m.phone, .code = std::to_string(world.random(100000, 999999))};
        writeLetter(world, p.name, "手机短信", "您的验证码是 " + phones(p).code + "，请勿告诉他人。", {});
        p.send(m_kefu_get_code_toc{.time = unixTime() + kPause});
    });
    requests.on<m_kefu_award_tos>([&world](Player& p, const m_kefu_award_tos& m) {
        Phone& phone = phones(p);
        const bool isRight =
            !phone.isVerified && !phone.code.empty() && m.code == phone.code && m.phone == phone.number;
        if (!isRight) return p.send(m_kefu_award_toc{.err_code = Refusal::WrongCode, .type = m.type});
        phone.isVerified = true;
        const auto& row = *gameconfig::kefu_info[2];
        writeLetter(world, p.name, std::string(row.biaoti), std::string(row.zhengwen), row.items);
        p.send(m_kefu_award_toc{.type = m.type});
        tellPhone(p);
    });
    requests.on<m_reward_douyuaccount_tos>([&world](Player& p, const m_reward_douyuaccount_tos&) {
        if (std::exchange(rated(p), true))
            return p.send(m_reward_douyuaccount_toc{.err_code = Refusal::NothingToFetch});
        for (const auto& row : gameconfig::iosScoreReward.rows()) world.give(p, row.rewardItem);
        p.send(m_reward_douyuaccount_toc{});
    });
}
COMMAND(levelgift) {  // levelgift 50: as if he had just reached that level
    const int level = int(words.number(0, 50));
    if (!gameconfig::levelGifBag[level]) return;
    levels(p).gifts.push_back(level);
    tellGift(p);
}
