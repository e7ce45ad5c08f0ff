#include <gtest/gtest.h>

#include "gamecore/modules/login/LoginToolView.h"

TEST(LoginTool, AKeywordIsPlainText) {
    constexpr const char* kFile =
        "<root><a name='debug' ch='开发'/><a name='qr' ch='扫码[测试]'/><a name='ios' ch='苹果'/></root>";
    const auto found = [&](const char* keyword) {
        std::string names;
        for (const auto& channel : LoginToolView::channels(kFile, keyword)) names += channel.name + " ";
        return names;
    };
    EXPECT_EQ(found(""), "debug qr ios ");
    EXPECT_EQ(found("["), "debug qr ");
    EXPECT_EQ(found("没有"), "debug ");
}
