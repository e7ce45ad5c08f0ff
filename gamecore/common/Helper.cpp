#include "gamecore/common/Helper.h"

#include "gamecore/manager/Native.h"

void Helper::exitConfirm() { msd().arpgexit("提示", "你确定要退出游戏吗？", "确定", "取消"); }
