/*
 * Moves an account to another device by code and password, with one phone playing both devices.
 * The fixture signs up, gets a code, sets the password and removes the files, so that the phone
 * comes back as a new one and stands before the choice. The tests fill in the form, break the
 * calls behind it or kill the game in between, and then look at whose account the phone holds.
 */
#include "ccb/scene/boot/CCBSceneDataTransfer.h"
#include "common/QNCommon.h"
#include "engine/io/Files.h"
#include "framework/QNHttpClient.h"
#include "framework/QNHttpResponseData.h"
#include "tests/phone/Road.h"
#include "tests/support/Find.h"

using namespace engine;

namespace {

constexpr char WRONG[] = "入力された情報が間違っています。\n再度入力してください。";
constexpr char COMPLETE[] = "ゲームデータの引き継ぎが完了しました。\n「OK」をタッチしてゲーム再開してください。";

// One call to the server in the player's name.
struct Caller : Object {
    void answered(Node*, Object* response) { document = QNHttpResponseData(response).getDocument(); }
    picojson::value document;
};

class Transfer : public Road {
public:
    // A player with an account on another device, who has asked there for a code.
    Transfer()
    {
        EXPECT_TRUE(arrives());
        oldAccount = QNCommon::getUserId();
        code = call("tool/publishserialcode", {}).get("serial_code").get<std::string>();
        call("load/savetransitionpassword",
            {{"serial_code", picojson::value(code)}, {"password", picojson::value(PASSWORD)}});
        kill();
        // Without these files the next start signs up a new account. The old id and the code live
        // on only in the fixture, so they are fetched before.
        std::filesystem::remove_all(roots.privateDirectory + "files");
        launch();
        press("同意する");
        EXPECT_TRUE(reaches("CCBSceneDataTransfer.ccbi"));
    }

    picojson::value call(const std::string& path, const picojson::object& body)
    {
        // The request points to this local object, so the answer has to come within the two frames
        // below; after the return nobody is left to take it.
        Caller caller;
        QNHttpClient::sharedQNHttpClient()->request(path, body, {&caller, &Caller::answered});
        frames(2);
        return caller.document;
    }

    void openForm()
    {
        press("ゲームデータ引き継ぎ");
        press("OK");
    }
    // As if typed in the platform's field. Answers what stands there then.
    static std::string typeInto(const Node* marker, const std::string& text)
    {
        // The field is the first child of its marker, so the marker must have one by now.
        auto* const box = as<EditBox>(marker->children().front());
        box->open();
        box->setText(text);
        box->close();
        // Read after closing, because the field may have cut what was typed.
        return box->text();
    }
    void enter(const std::string& newCode, const std::string& password)
    {
        typedCode = typeInto(findMember(stage.scene(), "_ccbEditNode"), newCode);
        typeInto(findMember(stage.scene(), "_ccbEditNode2"), password);
    }

    static constexpr char PASSWORD[] = "abcd1234";
    std::string oldAccount, code, typedCode;
};

}

TEST_F(Transfer, BringsTheOldAccountToThisDevice)
{
    const std::string mailbox = files::writableDirectory() + "002.bin";
    // Written before the move, so that its absence at the end shows that the new owner does not
    // inherit the mailbox.
    files::write(mailbox, "the letters of who had the device before");
    openForm();
    enter(code, PASSWORD);
    press("決定");
    press("OK");
    EXPECT_TRUE(arrives());
    EXPECT_EQ(oldAccount, QNCommon::getUserId());
    // The second start shows that the id was written to the device and not only kept in memory.
    kill();
    launch();
    EXPECT_EQ(oldAccount, QNCommon::getUserId());
    EXPECT_FALSE(std::filesystem::exists(mailbox));
}

TEST_F(Transfer, TheBackKeyLeavesTheForm)
{
    openForm();
    TouchDispatcher::shared().back();
    frames(60);
    press("新しくはじめる");
    EXPECT_TRUE(arrives());
}

// Neither a wrong entry nor any trouble on the way costs the player the account that he has or the one he wants.
TEST_F(Transfer, HoldsWhateverHappens)
{
    const std::string newAccount = QNCommon::getUserId();
    openForm();

    // The number is the total after each entry: the code with the equals sign is refused without a
    // request, while the other two entries reach the server, which gives 0, 1 and 2. An equals
    // sign in the password does not stop the request.
    const struct {
        std::string code, password;
        size_t sent; // requests so far
    } wrongEntries[] = {{"no=code", PASSWORD, 0}, {"nocode", "equals=sign", 1}, {code, "wrong", 2}};
    const auto requests = watch("load/exectransition");
    for (const auto& entry : wrongEntries) {
        enter(entry.code, entry.password);
        press("決定");
        EXPECT_TRUE(sees(WRONG)) << entry.code;
        EXPECT_EQ(entry.sent, requests->size()) << entry.code;
        // If this closed the form instead, the next entry would find no field to type into.
        TouchDispatcher::shared().back(); // The notice comes first.
        press("OK");
    }
    EXPECT_EQ(newAccount, QNCommon::getUserId());

    server.answer("load/exectransition", [](server::User&, const server::Call&) { return server::JsonObject(); });
    enter(code, PASSWORD);
    press("決定");
    EXPECT_EQ(newAccount, QNCommon::getUserId()) << "an empty id takes nobody's place";
    press("OK");

    // An answer stays until another is set, so the usual handler must be back before its reply is
    // cut.
    server.answer("load/exectransition", server::allCalls().at("load/exectransition"));
    server.cut("load/exectransition"); // The server has moved the account all the same.
    press("決定");
    press("OK");
    for (const char* path : {"load/exectransition_delete", "tool/update_transitionflg"})
        server.cut(path);
    // The form still holds code and password, so this sends the same entry again, and the server
    // names the same account a second time. The two OKs that follow belong to the two replies cut
    // above.
    press("決定");
    press("OK");
    press("OK");
    EXPECT_TRUE(sees(COMPLETE));
    EXPECT_TRUE(arrives());
    EXPECT_EQ(oldAccount, QNCommon::getUserId());
}

TEST_F(Transfer, ThatWasBrokenOffIsFinishedAtTheNextStart)
{
    openForm();
    enter(code, PASSWORD);
    // The account has changed hands by then but the last calls are still open, and the kill comes
    // before anybody can press OK.
    server.fail("load/exectransition_delete");
    press("決定");
    kill();
    launch();
    // The next start leads back to this screen, which ends the move without asking for code and
    // password again.
    EXPECT_TRUE(reaches("CCBSceneDataTransfer.ccbi"));
    frames(60);
    EXPECT_TRUE(sees(COMPLETE));
    EXPECT_TRUE(arrives());
    EXPECT_EQ(oldAccount, QNCommon::getUserId());
}

TEST_F(Transfer, FormCutsLongEntriesAndLeadsBackToTheChoice)
{
    openForm();
    const Ref<Node> ok = findMember(stage.scene(), "_ccbButtonTranceOK");
    enter("", PASSWORD);
    // An empty code keeps the button off, even with a password in place.
    EXPECT_FALSE(as<Button>(ok)->isEnabled());
    enter("あいうえおかきくけこabcdefghij", PASSWORD);
    // The field keeps 16 characters, not bytes: all ten kana and the first six of the ten letters.
    EXPECT_EQ("あいうえおかきくけこabcdef", typedCode);
    EXPECT_TRUE(as<Button>(ok)->isEnabled());
    press("戻る");
    frames(30);
    press("新しくはじめる");
    EXPECT_TRUE(arrives());
    EXPECT_NE(oldAccount, QNCommon::getUserId());
}
