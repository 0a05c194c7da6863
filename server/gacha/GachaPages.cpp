/*
 * Builds two HTML pages about a gacha, one on its steps and bonus card and one on its rates. Each
 * looks up the gacha's row by id, answers with a short notice when there is none, and otherwise
 * joins fragments into a body that page() wraps. The percentages come from Pool, which draws use
 * too.
 */
#include "engine/core/Text.h"
#include "server/gacha/Gacha.h"
#include "server/gacha/Pool.h"

namespace server {

using engine::format;

// Only texts of the world go into a page, never the id that was asked for.
static std::string page(const std::string& title, const std::string& body)
{
    // Title and body go in as they stand, so the world's texts have to be valid HTML already.
    return "<!DOCTYPE html>\n<html lang=\"ja\">\n<head>\n<meta charset=\"utf-8\">\n"
           "<meta name=\"viewport\" content=\"width=device-width, initial-scale=1\">\n<title>"
           + title + "</title>\n<link rel=\"stylesheet\" href=\"../page.css\">\n</head>\n<body>\n" + body
           + "</body>\n</html>\n";
}

static std::string paragraph(const std::string& text)
{
    return "<p>" + text + "</p>\n";
}

static constexpr char NO_SUCH_GACHA[] = "このガチャは、ただいま開催されていません。";

static std::string detailPage(const World& world, const std::string& id)
{
    const JsonObject& gacha = world.row("gacha", id);
    if (gacha.empty())
        return page("ガチャ詳細", paragraph(NO_SUCH_GACHA));
    std::string body =
        "<h2>" + member<std::string>(gacha, "name") + "</h2>\n" + paragraph(member<std::string>(gacha, "text"));
    int step = 0;
    for (const JsonObject* const row : Gacha::stepsOf(world, id)) {
        // Steps are numbered from 1 in the order of stepsOf(). The casts are there because %d
        // reads an int.
        body += paragraph(format("%d回目: ダイヤ%d個で%d体 %s", ++step, static_cast<int>(number(*row, "price")),
            static_cast<int>(number(*row, "draws")), member<std::string>(*row, "balloon").c_str()));
    }
    // Looked up among the cards only; the line is left out when the gacha's gift is not one of
    // them.
    if (const JsonObject& gift = world.row("character_data", member<std::string>(gacha, "gift")); !gift.empty())
        body += paragraph("10体以上を一度に引くと、おまけに「" + member<std::string>(gift, "name") + "」がつきます。");
    return page("ガチャ詳細", body + paragraph("同じユニットが来たときは、強化や限界突破にお使いください。"));
}

// Relies on prizes() being sorted by rarity: each rarity then forms one run and gets one heading.
static std::string rates(const Pool& pool)
{
    std::string list;
    int64_t rarity = -1;
    for (const Pool::Prize& prize : pool.prizes()) {
        // exchange() returns the previous rarity and stores the new one, which the heading then
        // uses. Stars are one above the rarity: 4 is shown as ★5.
        if (std::exchange(rarity, prize.rarity) != prize.rarity)
            list += format("<dt>★%d %.2f%%</dt>\n", static_cast<int>(rarity) + 1, pool.percentOf(rarity));
        list += format("<dd>%s %.2f%%</dd>\n", prize.name.c_str(), prize.percent);
    }
    return "<dl>\n" + list + "</dl>\n";
}

static std::string ratePage(const World& world, const std::string& id)
{
    const JsonObject& gacha = world.row("gacha", id);
    if (gacha.empty())
        return page("ガチャ提供割合", paragraph(NO_SUCH_GACHA));
    std::string body =
        "<h2>" + member<std::string>(gacha, "name") + "</h2>\n" + rates({world, member<std::string>(gacha, "pool")});
    int step = 0;
    for (const JsonObject* const row : Gacha::stepsOf(world, id)) {
        ++step;
        // Only steps whose last card has a pool of its own get another list; the number still
        // counts all steps.
        if (const std::string& pool = member<std::string>(*row, "last_pool"); !pool.empty())
            body += format("<h2>%d回目の最後の1体</h2>\n", step) + rates({world, pool});
    }
    return page("ガチャ提供割合", body);
}

static const PageFamily gachaPages{
    {"information/gacha_detail", detailPage},
    {"information/gacha_rate", ratePage},
};

}
