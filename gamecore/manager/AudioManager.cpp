#include "gamecore/manager/AudioManager.h"

#include <sstream>

#include "engine/audio/Audio.h"
#include "gamecore/DataGlobal.h"

static constexpr const char* kEffects =
    "02zd072 02zd077 02zd082 array benleizhou danyao dao daojian die die2 huwan j2_banyuejianfa j2_benleizhou "
    "j2_binpaoxiao j2_canyuejianfa j2_cikexintiao j2_daolileiguang j2_diyuleiguang j2_fentianhuo j2_gongsha1 "
    "j2_gongsha2 j2_gongsha_nan j2_gongsha_nv j2_huoqiangshu j2_jibenjianfa j2_kaojuhuohuan j2_leidianshu "
    "j2_liehuowushuang j2_linghunhuofu j2_liuxinghuoyu j2_mofadun j2_quntizhiliaoshu j2_shengguanghuti "
    "j2_shenliwuqiong j2_taijidaofa j2_wanduchuanxin j2_xinlingkaowen j2_xinlingxiangtong j2_yemanchongzhuang "
    "j2_youminghuoqiang j2_zhiliaoshu j2_zhongdu jiezhi rolemove shan shuji s_attack1 s_attack2 s_attack3 "
    "s_attack4 s_die1 s_die2 s_finery s_fineryFail s_finerySucc s_monsterdie s_newMessage s_roleLevelUp "
    "s_sellGoods toukui xianglian xiezi yaodai yaoshi yaoshui yifu zhufuyou roleWalk roleRun horsemove mount "
    "s_windowopen s_windowclose s_button_click s_changeEquip j2_roleLevelUp map_transfer s_tabbar shengji jinjie";

void AudioManager::preload(std::string_view name) {
    const std::string file = "sounds/" + std::string(name) + ".mp3";
    if (!DataGlobal().segCache.contains(file)) Audio::preload(file);
}
void AudioManager::preLoadEffect() {
    std::istringstream names(kEffects);
    for (std::string name; names >> name;) preload(name);
}
