#include <algorithm>
#include <cstdlib>

#include "gameconfig/flyRaiseVO.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/jinjie_skill.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/shop2.h"
#include "gameconfig/showOff.h"
#include "gameconfig/skillVO.h"
#include "gameconfig/xfire.h"
#include "gameconfig/zhanshen_shuxing.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/OpenServerSchedule.h"
#include "gamecore/modules/chat/ChatMarkup.h"
#include "gamecore/modules/chat/ShowOff.h"
#include "gamecore/modules/ranking/RankingModel.h"

using ChatMarkup::cleaned, ChatMarkup::colored, ChatMarkup::itemColored, ChatMarkup::somebody, ChatMarkup::split;

namespace {

constexpr const char *kGold = "#ffdf5f", *kBlue = "#0099ff", *kYellow = "#ffff00", *kGreen = "#00ff00";

/// Placeholders that show their value.
struct Simple {
    std::string_view kind;
    const char *color, *before = "", *after = "";
    bool skipZero = false;
};
constexpr Simple kSimple[] = {{"str", kGold},
                              {"roleLevel", kGold},
                              {"boss", kGold},
                              {"prestige", kGold},
                              {"silver", kGold, "", "金币", true},
                              {"exp", kGold, "", "经验", true},
                              {"gold", kGold, "", "元宝", true},
                              {"goldB", kGold, "", "绑定元宝", true},
                              {"string", kGreen},
                              {"ranking", kGreen},
                              {"num", kYellow, "x"},
                              {"platform", kYellow, "[", "]"}};

class Filler {
public:
    Filler(int id, std::vector<std::string> values) : id_(id), values_(std::move(values)) {
        for (std::string& text : values_) text = cleaned(std::move(text));  // they bring no markup of their own
    }
    bool hadEnough() const { return next_ <= values_.size(); }

    /// False when something it names does not exist.
    bool add(const std::string& piece) {
        if (piece.empty() || piece == "null") return true;
        const auto parts = split(piece, '_');
        const std::string& kind = parts[0];
        for (const Simple& simple : kSimple)
            if (simple.kind == kind) return simpleValue(simple);
        if (kind == "role" || kind == "role2") player(kind == "role");
        else if (kind == "family") guild();
        else if (kind == "item" || kind == "blood") item(kind == "item");
        else if (kind == "goods") goods();
        else if (kind == "link" || kind == "linkkey")
            text.full += link(parts.size() > 1 ? parts[1] : "", target(piece, parts));
        else if (kind == "pos") position();
        else if (kind == "viplevel") vip();
        else if (kind == "stall") stall();
        else if (kind == "mapId")
            return named(gameconfig::mapClientVO[number(next_++)], &mapClientVORow::mapName, kGold);
        else if (kind == "skill") return ++next_, named(gameconfig::skillVO[number(2)], &skillVORow::name, kGold);
        else if (kind == "jingjieName")
            ++next_, named(gameconfig::flyRaiseVO[number(2)], &flyRaiseVORow::name, "#FF7070");
        else if (kind == "xfire") return ++next_, named(gameconfig::xfire[number(2)], &xfireRow::xstarName, kGold);
        else if (kind == "shopitem") shopItem();
        else if (kind == "rank") rank();
        else if (kind == "zhanshen") return beauty();
        else if (kind == "upgradeSkill") return advancedSkill();
        else if (kind == "actName") {
            const std::string_view name = openServerEntryName(number(next_++));
            both(colored(name.empty() ? "活动" : std::string(name), kGreen));
        } else if (kind == "null") ++next_;
        else text.full += colored(piece, "#fcfaaf"), text.plain += colored(piece, "#ffffff");
        return true;
    }
    ShowOff::Text text;

private:
    const std::string& value(size_t i) const {
        static const std::string none;
        return i < values_.size() ? values_[i] : none;
    }
    int64_t number64(size_t i) const { return std::atoll(value(i).c_str()); }
    int number(size_t i) const { return int(number64(i)); }

    void both(const std::string& markup) { text.full += markup, text.plain += markup; }
    static std::string link(const std::string& shown, const std::string& href) {
        return colored(HtmlUtil::link(shown, href, true), kGreen);
    }

    /// An item's own value has to be there; what else belongs to it may be left out at the end.
    void pass(size_t count) { next_ = std::max(next_ + 1, std::min(next_ + count, values_.size())); }

    bool simpleValue(const Simple& simple) {
        const std::string& shown = value(next_++);
        if (!simple.skipZero || std::atoll(shown.c_str()) > 0)
            both(colored(simple.before + shown + simple.after, simple.color));
        return true;
    }
    template <class Row>
    bool named(const Row* row, std::string_view Row::*name, const char* color) {
        if (row) both(colored(std::string(row->*name), color));
        return row;
    }

    void player(bool inBrackets) {
        name_ = value(next_);
        const std::string shown = inBrackets ? "[" + name_ + "]" : name_;
        text.full += colored(somebody(shown, name_, number64(next_ + 1)), kBlue);
        text.plain += colored("[" + name_ + "]", kBlue);
        next_ += 2;
    }
    void guild() {
        const std::string& name = value(next_ + 1);
        both((number64(next_) > 0 ? colored(name, kGold) : name) + value(next_ + 2));
        next_ += 3;
    }
    void item(bool mayBeForged) {
        const itemVORow* row = gameconfig::itemVO[number(next_)];
        std::string name(row ? row->name : ""), href = "item_" + value(next_);
        if (mayBeForged && id_ == 249) {
            name = GameUtil::getNameWithRonglian(name, number(next_ + 1));
            href += "_" + std::to_string(number(next_ + 1));
        } else if (mayBeForged && (id_ == 288 || (id_ == 367 && number(4) > 0))) {
            name = GameUtil::getNameWithSuit(name, true, id_ == 288 ? number(4) : 0);
        }
        pass(mayBeForged && id_ != 249 ? 1 : 2);
        if (!row) return;
        text.full += itemColored("[" + HtmlUtil::link(name, href, true) + "]", row->color);
        text.plain += itemColored(name, row->color);
    }
    void goods() {
        const itemVORow* row = gameconfig::itemVO[number(next_)];
        const int smelted = number(next_ + 4);
        const std::string href = "goods_" + value(next_) + "_" + std::to_string(smelted);
        const bool isGod = id_ == 102 && number(next_ + 8) == 1;
        pass(5);
        if (!row) return;
        const std::string name =
            GameUtil::getNameWithRonglian(GameUtil::getNameWithSuit(std::string(row->name), isGod), smelted);
        text.full += itemColored(HtmlUtil::link(name, href, true), row->color);
        text.plain += itemColored(name, row->color);
    }
    void shopItem() {
        const auto* offer = gameconfig::shop2[number(next_++)];
        const itemVORow* row = offer ? gameconfig::itemVO[offer->typeId] : nullptr;
        if (!row) return;
        const std::string name(row->name), href = "item_" + std::to_string(offer->typeId);
        text.full += itemColored("[" + HtmlUtil::link(name, href, true) + "]", row->color);
        text.plain += itemColored(name, row->color);
    }
    void rank() {
        const char* name = RankingModel::getRankingNameById(number(next_++));
        both(colored(name ? name : "", kYellow));
    }
    bool beauty() {
        const auto* row = gameconfig::zhanshen_shuxing[number(next_++)];
        if (row) both(colored("[" + std::string(row->name) + "]", kYellow));
        return row;
    }
    bool advancedSkill() {
        const auto which = split(value(next_++), '_');
        if (which.size() < 2) return false;
        for (const auto* row : gameconfig::jinjie_skill2[std::atoi(which[0].c_str())])
            if (row->skill_id == std::atoi(which[1].c_str()))
                return both(colored("[" + std::string(row->system_name) + "技能" + std::string(row->skill_name) + "]",
                                    kYellow)),
                       true;
        return false;
    }
    void position() {
        both(colored("（" + value(next_) + "，" + value(next_ + 1) + "）", kYellow));
        next_ += 2;
    }
    void vip() {
        const std::string gift = colored(value(next_++) + "品皇族大礼", kYellow);
        text.full += HtmlUtil::link(gift, "link_vip_19", true);
        text.plain += gift;
    }
    void stall() {
        const std::string offer = colored(value(next_), kYellow);
        const std::string href = "link_vip_76_" + value(next_ + 1) + "_" + value(next_ + 2) + "_" + value(next_ + 3);
        text.full += offer + "，" + link("前往查看", href);
        text.plain += offer;
        next_ += 4;
    }

    /// Where a link of the template leads: its own words, and for some what it is about.
    std::string target(const std::string& piece, const std::vector<std::string>& parts) const {
        if (id_ == 404) return "teamid_" + value(1);
        if (id_ == 405) return "moveToPoint_" + value(2) + "_" + value(3) + "_" + value(4);
        const std::string type = parts.size() > 2 ? parts[2] : "";
        std::string href = piece;
        if (type == "71") href += "_" + name_;
        if (type == "8") href += "_" + value(0);
        if (id_ == 102) href += "_" + value(2);
        if (id_ == 164) href += "_" + value(4);
        if (id_ == 240) href += "_63_" + value(2);
        return href;
    }

    const int id_;
    std::vector<std::string> values_;
    size_t next_ = 0;
    std::string name_;  // of the last player
};

}  // namespace

ShowOff::Text ShowOff::fill(const showOffRow& row, const std::vector<std::string>& values) {
    Filler filler(row.id, values);
    for (const std::string& piece : split(row.template_, '|'))
        if (!filler.add(piece)) return {};
    return filler.hadEnough() ? filler.text : Text{};
}
