/*
 * Looks things up in one account and keeps all accounts in a single file. The file holds the mark,
 * the last id, the world's drawers and then pairs of a name and an account, which is itself a row
 * of named pieces. eachPart() names the pieces for both write() and read(), so the two can't drift
 * apart. Accounts reads the file when it is made and writes all of it on save().
 */
#include "practice/Account.h"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <iterator>

// Points into the vector, so it is good only until goods are added or removed.
p_goods* Account::findGoods(int64_t id) {
    const auto it = std::find_if(goods.begin(), goods.end(), [&](auto& g) { return g.id == id; });
    return it == goods.end() ? nullptr : &*it;
}
p_goods* Account::inCell(int cell) {
    const auto it =
        std::find_if(goods.begin(), goods.end(), [&](auto& g) { return g.bagid == 1 && g.position == cell; });
    return it == goods.end() ? nullptr : &*it;
}
int Account::freeCell() {
    // Cells count from 1, which leaves 0 free to mean a full bag.
    for (int cell = 1; cell <= bagCells; ++cell)
        if (!inCell(cell)) return cell;
    return 0;
}

/// What stands here is stored under these names.
static void eachPart(auto& account, auto&& visit) {
    visit("role", account.role);
    visit("goods", account.goods);
    visit("skills", account.skills);
    visit("config", account.config);
    visit("bagCells", account.bagCells);
    visit("monthCard", account.monthCard);
}
static constexpr std::string_view kMark = "practice accounts 2\n";

static std::string write(const Account& account) {
    std::string out;
    eachPart(account,
             [&](std::string_view name, auto& part) { keep::add(out, name), keep::add(out, keep::write(part)); });
    keep::add(out, "drawers"), keep::add(out, account.drawers.write());
    return out;
}
// Pieces are matched by name, not by order. One with an unknown name is passed over, and a part
// without a piece keeps its default.
static void read(std::string_view bytes, Account& account) {
    while (!bytes.empty()) {
        const std::string_view name = keep::take(bytes), piece = keep::take(bytes);
        if (name == "drawers") account.drawers.read(piece);
        eachPart(account, [&](std::string_view known, auto& part) {
            if (known == name) keep::read(piece, part);
        });
    }
}

Accounts::Accounts(std::string file) : file_(std::move(file)) {
    std::ifstream in(file_, std::ios::binary);
    const std::string all((std::istreambuf_iterator<char>(in)), {});
    // A file with another beginning is not read at all, and the accounts start empty.
    if (!all.starts_with(kMark)) return;
    std::string_view bytes = std::string_view(all).substr(kMark.size());
    // The counter never falls below its starting value, whatever the file holds.
    lastId_ = std::max<int64_t>(lastId_, int64_t(keep::takeNumber(bytes, 8)));
    world.read(keep::take(bytes));
    while (!bytes.empty()) {
        const std::string name(keep::take(bytes));
        read(keep::take(bytes), all_[name]);
    }
}

void Accounts::save() const {
    if (file_.empty()) return;
    std::string out(kMark);
    out += keep::number(uint64_t(lastId_), 8);
    keep::add(out, world.write());
    for (auto& [name, account] : all_) keep::add(out, name), keep::add(out, write(account));
    // Written beside the old file and renamed only if writing and closing went well. A full disk
    // thus costs the new state, not the old one.
    const std::string fresh = file_ + ".new";
    std::ofstream file(fresh, std::ios::binary);
    file << out;
    file.close();
    if (file) std::rename(fresh.c_str(), file_.c_str());
    else std::fprintf(stderr, "practice: the accounts cannot be written to %s\n", fresh.c_str());
}

Account* Accounts::ofRole(int64_t id) {
    // Accounts without a role have the id 0, so a search for 0 must find nothing instead of the
    // first of them.
    const auto it = std::ranges::find_if(all_, [id](auto& a) { return id && a.second.role.base.role_id == id; });
    return it == all_.end() ? nullptr : &it->second;
}
// The pointers stay good when other accounts are added, since a map doesn't move its entries.
std::vector<Account*> Accounts::heroes() {
    std::vector<Account*> all;
    for (auto& [name, account] : all_)
        if (account.hasRole()) all.push_back(&account);
    return all;
}
bool Accounts::isNameTaken(const std::string& roleName) const {
    return std::any_of(all_.begin(), all_.end(), [&](auto& a) { return a.second.role.base.role_name == roleName; });
}
