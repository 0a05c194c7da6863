/*
 * Shows the notice of a failed download and prepares the mails to the support. The check boxes of
 * the privacy dialog write to m_keptFromMail, and createSupportParameter() leaves out what is
 * named there when a launch method puts its mail together.
 */
#include "BuildSettings.h"
#include "ccb/dialog/DialogObj.h"
#include "ccb/dialog/item/DialogItemButtonGroupObj.h"
#include "ccb/scene/base/CCBSceneLayer.h"
#include "common/QNCommon.h"
#include "framework/MailerLauncher.h"

using namespace engine;

void CCBSceneLayer::openAssetsErrorDialog(int code)
{
    // The notice that is already open stays, with its first code, however many downloads fail
    // after it.
    if (isOpen(DigType::downloadError))
        return;
    if (code < 0)
        openBaseDialog(BaseText::downloadError);
    else
        openBaseDialog(BaseText::downloadError, {std::to_string(code)});
}

// ---- The mail to the support, and what the player lets it say of him

void CCBSceneLayer::openPrivacyCheckDialog()
{
    static constexpr const char* FACTS[][2] = {
        {"checkbox_id", "お客様のゲームID"},
        {"checkbox_os", "ご利用機種のOSバージョン"},
        {"checkbox_version", "アプリバージョン"},
        {"checkbox_device", "ご利用機種名"},
    };
    // Built by hand instead of through openBaseDialog(), because the check boxes belong between
    // text and buttons. This also leaves the count of requests alone.
    DialogObj* const dialog = buildBaseDialog(BaseText::privacy);
    // Each box starts ticked unless the player has cleared it before on this screen.
    for (const auto& [name, question] : FACTS)
        dialog->addItemCheckBoxSetings(question, name, name, !m_keptFromMail.contains(name));
    dialog->addItemButtonGroupSetings(textOf(BaseText::privacy).buttons, "button");
    showBaseDialog(DigType::privacy, dialog);
}

void CCBSceneLayer::pressedDialogCheckBox(std::string_view name, bool on)
{
    // The set holds refusals, so an empty one means that everything is told.
    if (on)
        m_keptFromMail.erase(std::string(name));
    else
        m_keptFromMail.emplace(name);
}

std::string CCBSceneLayer::createSupportParameter() const
{
    // The names must match those of the check boxes, or clearing a box would not keep its fact out
    // of the mail.
    const struct {
        const char *name, *label;
        std::string value;
    } facts[] = {
        {"checkbox_id", "ゲームID:", QNCommon::getUserId()},
        {"checkbox_version", "アプリバージョン:", QNCommon::getAppliVersionString()},
        {"checkbox_os", "OSバージョン:", QNCommon::getOSVersionString()},
        {"checkbox_device", "機種名:", QNCommon::getDeviceString()},
    };
    std::string lines;
    for (const auto& fact : facts) {
        if (!m_keptFromMail.contains(fact.name))
            lines += fact.label + fact.value + "\r\n";
    }
    return lines;
}

static std::string mailBody(const char* invitation, const std::string& facts)
{
    // The rule stands above and below the invitation; the facts follow under their heading, which
    // remains even when the player withholds all of them.
    static constexpr char LINE[] = "====================\r\n";
    return std::string(LINE) + invitation + "\r\n" + LINE + "\r\n以下はお客様の情報です。\r\n" + facts;
}

void CCBSceneLayer::launchSupportURL1()
{
    MailerLauncher::launchMailer(settings::SUPPORT_ADDRESS, "【お問い合わせ】",
        mailBody("ここにお問い合わせ内容をご記入ください。", createSupportParameter()));
}

void CCBSceneLayer::launchSupportURL2()
{
    MailerLauncher::launchMailer(settings::FAULT_ADDRESS, "【不具合報告】",
        mailBody("ここに不具合内容を出来るだけ詳しくご記入ください。", createSupportParameter()));
}
