#pragma once
#include <gtest/gtest.h>

/// The row must exist; 0 stands for "none".
template <class Handle, class Key>
void has(const Handle& table, Key id, const char* what, auto who) {
    EXPECT_TRUE(!id || table[id]) << who << " names " << what << " " << id << ", which has no row";
}
