/*
 * Checks that what is stored survives a changed struct, a save by code that opens none of it, and
 * a file cut short. Each test fills an Accounts in a block of its own and relies on its end to
 * write the file, then loads the file anew to compare.
 */
#include "practice/Keep.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdio>
#include <fstream>
#include <map>
#include <set>

#include "practice/Account.h"

namespace {

struct Before {
    int cells = 30;
    std::vector<p_goods> goods;
    std::map<int, std::string> names;
};
// Before as it might look later: cells is wider, and two fields are added at the end. Their
// defaults are not zero or empty, so a field left alone can be told from one that was wiped.
struct After {
    int64_t cells = 30;
    std::vector<p_goods> goods;
    std::map<int, std::string> names;
    std::set<int> seen{7};
    std::array<int, 3> slots{1, 2, 3};
};

/// Its own for each run: several may test at once.
struct Kept : testing::Test {
    const std::string file = testing::TempDir() + "kept-" + std::to_string(getpid()) + ".accounts";
    Kept() { std::remove(file.c_str()); }
    ~Kept() override { std::remove(file.c_str()); }
};

TEST_F(Kept, ANewFieldLosesNobodysRole) {
    {
        Accounts accounts(file);
        Account& hero = accounts.get("hero");
        hero.role.base.role_id = accounts.newId();
        hero.role.base.role_name = "慕容剑心";
        hero.goods = {{.id = 5, .typeid_ = 601011, .num = 20, .endurance = 0, .trearure_pos = p_tile{.tx = 3}}};
        // The negative key checks the sign, and the empty name checks a piece of length zero.
        hero.drawers.open<Before>("depot") = {45, hero.goods, {{-2, "剑"}, {9, ""}}};
        hero.drawers.open<int>("other") = -3;
        hero.drawers.open<int>("daily", 100) = 8;
        // 100000 is more than two bytes of length could express.
        accounts.world.open<std::string>("guild") = std::string(100000, 'x');
    }
    Accounts(file).save();  // by a build that knows none of these drawers
    Accounts accounts(file);
    Account& hero = accounts.get("hero");
    EXPECT_TRUE(accounts.isNameTaken("慕容剑心"));
    EXPECT_GT(accounts.newId(), hero.role.base.role_id);
    ASSERT_EQ(hero.goods.size(), 1u);
    EXPECT_EQ(hero.goods[0].endurance, 0);
    EXPECT_EQ(hero.goods[0].trearure_pos->tx, 3);
    // Read as After from the bytes of Before: three pieces for five fields.
    const After& depot = hero.drawers.open<After>("depot");
    EXPECT_EQ(depot.cells, 45);
    EXPECT_EQ(depot.goods, hero.goods);
    EXPECT_EQ(depot.names, (std::map<int, std::string>{{-2, "剑"}, {9, ""}}));
    EXPECT_EQ(depot.seen, std::set<int>{7});
    EXPECT_EQ(depot.slots, (std::array<int, 3>{1, 2, 3}));
    EXPECT_EQ(hero.drawers.open<int>("other"), -3);
    EXPECT_EQ(hero.drawers.open<int>("daily", 100), 8);
    // Has to come after the check for day 100, because opening the drawer for another day throws
    // the old value away.
    EXPECT_EQ(hero.drawers.open<int>("daily", 101), 0);
    EXPECT_EQ(accounts.world.open<std::string>("guild").size(), 100000u);
}

TEST_F(Kept, ACutFileKeepsWhatItHas) {
    {
        Accounts accounts(file);
        accounts.get("hero").role.attr.level = 80;
    }
    std::string bytes;
    {
        std::ifstream in(file, std::ios::binary);
        bytes.assign(std::istreambuf_iterator<char>(in), {});
    }
    // Cuts the file at 0, 7, 14 bytes and so on. Nothing is compared here; loading and saving just
    // have to get through.
    for (size_t size = 0; size < bytes.size(); size += 7) {
        // The stream is a temporary, closed at the end of the statement, so the bytes are on file
        // before Accounts opens it.
        std::ofstream(file, std::ios::binary).write(bytes.data(), std::streamsize(size));
        Accounts(file).save();
    }
    // The saves above have overwritten the file, so it is put back whole first.
    std::ofstream(file, std::ios::binary) << bytes;
    EXPECT_EQ(Accounts(file).get("hero").role.attr.level, 80);
}

}  // namespace
