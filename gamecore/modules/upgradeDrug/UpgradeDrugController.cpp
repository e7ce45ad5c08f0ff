// 升阶丹: pills that lead a system on.
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/upgradeDrug/UpgradeDrugEvents.h"
#include "gamecore/modules/upgradeDrug/UpgradeDrugModel.h"
#include "gamecore/modules/upgradeDrug/UpgradeDrugTip.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/pills.h"

// Merges the told counts into those known: pills that the message doesn't name keep theirs, and
// key 0 is skipped.
static void keep(const std::vector<p_pill_uses>& told) {
    auto& model = UpgradeDrugModel::getInstance();
    auto uses = model.uses;
    for (const p_pill_uses& pill : told)
        if (pill.key) uses[pill.key] = pill.val;
    // The finished copy goes in through setModel, which tells those who watch uses, such as the
    // open card.
    model.setModel(&UpgradeDrugModel::uses, std::move(uses));
    // Carries the count of the character's pill whichever pill the message was about, and 0 if it
    // is unknown.
    Dispatcher::dispatchEvent(EventType::CREATE_UPGRADE_DRUG_ITEM, model.getDataById(UpgradeDrugModel::kFoundation));
}

MODULE(upgradeDrug) {
    ProtoManager::addListenServer([](const m_upgrade_drug_info_toc& m) { keep(m.info); });
    ProtoManager::addListenServer([](const m_upgrade_drug_use_toc& m) { keep({m.info}); });
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        // As keep only merges, counts of the role played before would otherwise live on.
        UpgradeDrugModel::getInstance().uses.clear();
        ProtoManager::send(m_upgrade_drug_info_tos{.types = {UpgradeDrugModel::kFoundation}});
    });
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_UPGRADE_DRUG_TIP, [](const PillWindow& how) {
        if (how.close) return;  // it closes itself
        Node* layer = LayerManager().windowLayer;
        makeRoomFor<UpgradeDrugTip>(*layer);
        layer->addChild(make<UpgradeDrugTip>(how.pill), layer->fromScreen(VisibleRect::center()), 9999);
        // The card opens with the counts known so far and is drawn again when this answer arrives.
        ProtoManager::send(m_upgrade_drug_info_tos{.types = {how.pill}});
    });
}
