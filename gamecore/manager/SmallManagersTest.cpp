#include <gtest/gtest.h>

#include <fstream>

#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/npcBaseVo.h"
#include "gameconfig/skillVO.h"
#include "gameconfig/worldfilter.h"
#include "gamecore/SegmentCache.h"
#include "gamecore/manager/CoolingManager.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/WordFilterManager.h"
#include "tests/harness/TestClient.h"

TEST(Cooling, EndsOnTheClock) {
    TestApp app;
    std::string told;
    Dispatcher::addEventListener(EventType::SKILL_CD_START, [&](const CoolDown& c) {
        told = std::to_string(c.sid) + " " + std::to_string(c.hasGoTime) + "/" + std::to_string(c.totalTime);
    });
    CoolingManager::startCooling(2001, 5000, 1000, true);
    EXPECT_EQ(told, "2001 1000/5000");
    app.seconds(3.9);
    EXPECT_TRUE(CoolingManager::isSkillCooling(2001));
    EXPECT_FALSE(CoolingManager::isCoolingByName("2001")) << "an item of the same number";
    app.seconds(0.2);
    EXPECT_TRUE(CoolingManager::isCoolingByName("skill2001", 500));
    EXPECT_FALSE(CoolingManager::isSkillCooling(2001));
}

TEST(WordFilter, MasksWordsAndDropsBlanks) {
    TestClient client;
    const std::string word(gameconfig::worldfilter.rows()[0].name), half = word.substr(0, 3);
    const struct {
        std::string typed, text;
        bool masked;
    } cases[] = {{" 你 好 \n", "你好", false},
                 {"", "", false},
                 {" \t", "", false},
                 {"a" + word + word + "b", "a******b", true},
                 {half + " " + word.substr(3) + "c", "***c", true}};
    for (const auto& c : cases) {
        const auto got = WordFilterManager::filter(c.typed);
        EXPECT_EQ(got.text, c.text);
        EXPECT_EQ(got.masked, c.masked);
    }
}

TEST(WordFilter, NamesAndOrdinaryTalkStayWhole) {
    TestClient client;
    const auto isWhole = [](std::string_view text) {
        const auto got = WordFilterManager::filter(text);
        EXPECT_FALSE(got.masked) << text << " → " << got.text;
    };
    for (const auto& row : gameconfig::itemVO.rows()) {
        const std::string name(row.name);
        isWhole(name + "，紫色" + name + "，收" + name + "，卖" + name + "，刷" + name + "，一套" + name);
    }
    for (const auto& row : gameconfig::monsterVO.rows()) isWhole(row.displayName);
    for (const auto& row : gameconfig::mapClientVO.rows()) isWhole(row.mapName);
    for (const auto& row : gameconfig::npcBaseVo.rows()) isWhole(row.name);
    for (const auto& row : gameconfig::skillVO.rows()) isWhole(row.name);
    for (const char* line :
         {"有人一起打世界BOSS吗，第二BOSS快刷了", "收强效金创药，有多少要多少", "我在外，挂机呢", "卖血瓶，便宜卖",
          "打开盒子，其中出现一把神兵", "刚才在路口交易，别急吧", "秒杀群怪太爽了", "山贼逼近，海浪也逼近",
          "走狗屎运了", "晚上吃鸡吧，我妈叫我了", "直接暴毙，全裸也能打", "充值优惠什么时候有", "你吗？是你吗？",
          "丽莎毕业了", "太弱，智力不够", "元宝不够了，等红包", "Sifu, gg wp, brb"})
        isWhole(line);
    // where one word ends and the next begins
    for (const char* line :
         {"收紫色图腾碎片，要强暴击，去野外挂机刷金币，大麻烦", "一套现在多少元宝，买卖号角，回收号角，印刷粉色的信",
          "国内挂机的人少，去网站街道那里刷级，坐台阶上等", "這裡野外掛機，很強暴擊，將軍火速來，刷元寶刷金幣",
          "有事找管理员，撒币活动开始了，送开心水晶", "将军火速来援，支援交给你，巨人兽交给我",
          "特色情节，交情色彩，红色站左边，小黄图好看，小黄站着", "小黄网卡了，好笑气人，急死妈妈了，透露点消息",
          "一次性福利，一次性交易，全能神装，刷钻石段位", "急死媽媽了，小黃網卡了，你看黄图标那里"})
        isWhole(line);
    for (const char* line : {"加微信领元宝", "加 薇 信", "代練接單", "外掛出售", "低价元宝", "操-你-妈", "FUCK you",
                             "caonima", "谁开外挂了", "收账号", "卖帐号"})
        EXPECT_TRUE(WordFilterManager::filter(line).masked) << line;
}

TEST(Segments, ListsNameTheirFilesBehindAPrefix) {
    std::unordered_set<std::string> files;
    for (const char* list :
         {"<root><f name=\"res/sounds/die.mp3 \"/><f id=\"7\"/><f name=\"res\"/><f size='1' name='res/a&amp;b.png'></f>"
          "<!-- <f name=\"res/old.png\"/> --></root>",
          "<other name=\"res/no.png\"/>", "", "<root><f name=\"res/cut"})
        SegmentCache::addFiles(list, files);
    EXPECT_EQ(files, (std::unordered_set<std::string>{"sounds/die.mp3", "a&b.png"}));
}

// The third segment is loaded, the first and the fifth are not.
TEST(Segments, WhatAnyLoadedSegmentBringsIsThere) {
    TestClient client;
    const auto segment = [](int number, const std::string& files) {
        std::ofstream out(Files::writable("gamecore/config/exclude" + std::to_string(number) + ".xml"));
        out << "<root>";
        for (const char c : files) out << "<f name=\"res/" << c << "\"/>";
        out << "</root>";
    };
    Files::addRoot(Files::profile());
    segment(1, "ab"), segment(3, "bc"), segment(5, "cd");
    Settings::setText("setloadstatus3", "loadDone");
    Settings::setText("setloadstatus5", "000");
    using Names = std::unordered_set<std::string>;
    EXPECT_EQ(SegmentCache::missingFiles(Platform::Android), (Names{"a", "d"}));
    EXPECT_EQ(SegmentCache::missingFiles(Platform::Desktop), Names{});
    Settings::setText("windowsnorespackage", "true");
    EXPECT_EQ(SegmentCache::missingFiles(Platform::Desktop), (Names{"a", "b", "c", "d"}));
}
