#pragma once
#include <cstdint>
#include <vector>

class Player;
struct Account;
class World;
struct itemVORow;
struct m_role2_getroleattr_toc;
struct p_goods;
struct p_role_fight;
struct p_slot_foster;

/// All that the card of an item promises to whoever wears it.
void addItem(const Player& player, const itemVORow& item, p_role_fight& fight);
/// One of the leaderboards, whom nobody plays. False: nobody of them has this id.
bool describeLeader(int64_t id, m_role2_getroleattr_toc& reply);
/// What fits a hero of this level and grade best; the finer pieces or the plain ones.
std::vector<int> gear(int level, int grade, int category, bool isFine);
int temperedPower(const p_goods& piece);  // what it has from strengthening, or inherited
/// What a piece is worth with all that was made of it; 0: what its card says.
int worthOf(const p_goods& piece);
/// The material of the first steps, of as many as the level has taken.
int spentOn(const std::vector<int32_t>& steps, int level);
/// All material that grading it up and deifying it have cost: when it is given away for something else.
void giveBackSpent(World& world, Player& player, const p_goods& piece);
/// The power of what an alchemist has put into it.
int64_t rinsedPower(const p_goods& piece);
/// The power of its martial soul.
int64_t martialPower(const p_goods& piece);
/// What alchemists and his magic seals have put into his gear for one of his skills, or against that skill of others:
/// in hundredths of a percent of what it does.
int gearFor(const Player& player, int skill);
int gearAgainst(const Player& player, int skill);
/// What somebody who looks closer learns of the systems that advance.
void describeGrowth(Player& player, m_role2_getroleattr_toc& reply);
/// How far he has advanced one of these systems, by its load position.
int orderOf(Player& player, int system);
/// A mount, wings or a seal out of the showcase leads its system to that order. False: it is nothing of that kind.
bool takeOrder(World& world, Player& player, const itemVORow& item);
/// As far as somebody of his level has come by himself.
void settleOrders(Account& account);
/// What he rides when he has a choice; 0 while he has none of his own.
int mountOf(Player& player);
/// He rides this, whatever it was before: a mount or a divine beast; 0: he walks.
void ride(Player& player, int mount);
/// How many times over a critical blow may count with the hammer that he has forged.
int hammerTimes(const Player& player);
/// At the highest level, when its bar is full: what he learns now would be lost.
bool isExpFull(const Player& player);
/// The power of strengthened (1) and sublimed (2) slots.
int64_t forgedPower(Player& player, int type);
/// The stars (1) or grades (2) of all slots together.
int forgedLevels(Player& player, int type);
/// What was strengthened and sublimed, by slot.
std::vector<p_slot_foster> forgedSlots(Player& player);
/// Some slot has a further step that his level allows.
bool canForgeFurther(Player& player, int type);
/// The power that his class owes to so many rebirths.
int64_t rebirthPower(const Player& player, int grade);
/// His rebirths and the days of the server have opened this system to him.
bool isOpenTo(World& world, const Player& player, int system);
/// Systems that have opened to him since he was told last are announced.
void announceSystems(World& world, Player& player);
/// One of the heroes who are there to be played with (--have).
bool isGrown(const World& world, const Player& player);
/// A try with this chance, unless he wished for another luck.
bool succeeds(World& world, Player& player, int percent);
