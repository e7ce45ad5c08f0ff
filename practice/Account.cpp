#include "practice/Account.h"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <iterator>

#include "gamecore/proto/Codec.h"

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
    for (int cell = 1; cell <= bagCells; ++cell)
        if (!inCell(cell)) return cell;
    return 0;
}

Accounts::Accounts(std::string file) : file_(std::move(file)) {
    std::ifstream in(file_, std::ios::binary);
    const std::string bytes((std::istreambuf_iterator<char>(in)), {});
    codec::Reader r(bytes);
    codec::take(r, lastId_);
    while (r.left() > 0) {
        std::string name;
        Account account;
        codec::take(r, name);
        std::apply([&](auto&... part) { (codec::take(r, part), ...); }, Account::parts(account));
        if (!r.good()) break;  // from an older build: those roles begin anew
        all_[name] = std::move(account);
    }
    lastId_ = std::max<int64_t>(lastId_, 100000);
}

void Accounts::save() const {
    if (file_.empty()) return;
    codec::Writer w;
    codec::put(w, lastId_);
    for (auto& [name, account] : all_) {
        codec::put(w, name);
        std::apply([&](auto&... part) { (codec::put(w, part), ...); }, Account::parts(account));
    }
    const std::string fresh = file_ + ".new";
    std::ofstream(fresh, std::ios::binary) << w.bytes;
    std::rename(fresh.c_str(), file_.c_str());
}

bool Accounts::isNameTaken(const std::string& roleName) const {
    return std::any_of(all_.begin(), all_.end(), [&](auto& a) { return a.second.role.base.role_name == roleName; });
}
