// Every dialog of the screen base, as pictures to look at.
#include "ccb/dialog/DialogObj.h"
#include "engine/node/Sprite.h"
#include "tests/base/Game.h"
#include "tests/support/Errors.h"
#include "tests/support/Screen.h"

using namespace engine;

namespace {

// Searches depth first and gives the first dialog it meets, or null. Each child is tested before
// what lies below it; the root itself is not tested.
DialogObj* findDialog(const Node* root)
{
    for (const Ref<Node>& child : root->children()) {
        if (auto* const dialog = as<DialogObj>(child))
            return dialog;
        if (DialogObj* const below = findDialog(child))
            return below;
    }
    return nullptr;
}

// The name goes into the failure messages and the file name of the picture, so two equal names
// would write to the same file. The lambdas capture nothing, which lets them become plain function
// pointers; their auto is then CCBSceneLayer.
const struct {
    const char* name;
    void (*open)(CCBSceneLayer& screen);
} DIALOGS[] = {
    {"connection", [](auto& screen) { screen.openConnectionErrorDialog(-1, ConnectError::noReply); }},
    {"quest", [](auto& screen) { screen.openConnectionErrorDialogAfterQuest(0, ConnectError::notParsed); }},
    {"resume", [](auto& screen) { screen.openResumeConnectErrorDialog(0, ConnectError::notParsed); }},
    {"authentication", [](auto& screen) { screen.openOAuthErrorDialog(); }},
    {"stamina", [](auto& screen) { screen.openStaminaErrorErrorDialog(); }},
    {"transferred", [](auto& screen) { screen.openChangedPhoneErrorDialog(); }},
    {"coins", [](auto& screen) { screen.openMailCoinAndFriendPointErrorDialog(); }},
    {"metal_keys", [](auto& screen) { screen.openQuestTicketReceiveErrorDialog(); }},
    {"lines", [](auto& screen) { screen.openColErrorDialog(); }},
    {"update", [](auto& screen) { screen.openAppliUpdateDialog(); }},
    {"clock", [](auto& screen) { screen.openTimeErrorDialog(); }},
    {"blocked", [](auto& screen) { screen.openAccountBlockDialog("123456789"); }},
    {"maintenance", [](auto& screen) { screen.openMaintenanceDialog("12月26日 15:00"); }},
    {"reboot", [](auto& screen) { screen.openRebootDialog("データが更新されました。", "r", "load"); }},
    {"date", [](auto& screen) { screen.openDateChanged(); }},
    {"friend_search", [](auto& screen) { screen.openFriendSearchError(); }},
    {"purchase", [](auto& screen) { screen.openPurchasedRequestDialog(); }},
    {"purchased", [](auto& screen) { screen.openPurchasedDialog(0); }},
    {"purchase_error", [](auto& screen) { screen.openPurchasedDialog(-1); }},
    {"age", [](auto& screen) { screen.openConfirmAgeDialog(0); }},
    {"parents", [](auto& screen) { screen.openParentAgreeDialog(0); }},
    {"privacy", [](auto& screen) { screen.openPrivacyCheckDialog(); }},
    {"assets", [](auto& screen) { screen.openAssetsUpdateDialog(); }},
    {"download", [](auto& screen) { screen.openAssetsErrorDialog(3); }},
    {"preparing", [](auto& screen) { screen.openReadyWaiting(); }},
    {"event", [](auto& screen) { screen.openEventLimitDialog(); }},
};

}

// Opens one dialog after the other, each on a shop of its own, measures it and takes a picture.
TEST_F(Game, EveryDialogOfTheBaseFitsTheSmallestScreen)
{
    for (const auto& [name, openDialog] : DIALOGS) {
        // Opened anew in each round, so that findDialog does not come upon the dialog of the round
        // before.
        TestScreen* const shop = open("CCBSceneShop");
        auto* const meadow = Sprite::create("images/layout/background001.jpg");
        // The middle of a screen of 320 by 480. The order of -1 below puts the picture behind the
        // other children of the shop.
        meadow->setPosition(160, 240);
        shop->addChild(meadow, -1);
        openDialog(*shop);
        // Longer than the 15 frames that Game.cpp allows for the opening of a dialog, so size and
        // picture are those of the open one.
        frames(20);
        const DialogObj* const dialog = findDialog(stage.scene());
        // Ends the whole test, since the lines below need the dialog. The other checks let the
        // loop go on to the next one.
        ASSERT_TRUE(dialog) << name;
        EXPECT_TRUE(dialog->isOpen(true)) << name;
        // A dialog exactly as large as the screen still fits.
        EXPECT_LE(dialog->getFrameSize().width, 320) << name;
        EXPECT_LE(dialog->getFrameSize().height, 480) << name;
        shot(stage, "base_" + std::string(name) + ".png");
    }
    // Looks at the errors of all rounds together, so a failure here does not carry the name of a
    // dialog.
    EXPECT_THAT(takeErrors(), testing::IsEmpty());
}
