#pragma once
#include <string>
#include <vector>

#include "gamecore/config/Cells.h"

struct Account;
struct p_goods;
class World;

/// Who bore this name until he took another one; nothing when somebody is called so.
Account* formerlyCalled(World& world, const std::string& name);

/// Words that lead somewhere, as the client reads them.
inline std::string linkTo(const std::string& where, const std::string& words) {
    return "<u><a href='event:" + where + "'><font color='#5fd35f'>" + words + "</font></a></u>";
}

/// A letter of the system with what lies in it. Who is away finds it when he comes.
void writeLetter(World& world, const std::string& to, const std::string& title, const std::string& text,
                 const std::vector<Reward>& goods);
int64_t countUnread(Account& reader, const std::string& title);
/// The same things that he had, with all that was made of them.
void sendBack(World& world, const std::string& to, const std::string& title, const std::string& text,
              std::vector<p_goods> goods);
