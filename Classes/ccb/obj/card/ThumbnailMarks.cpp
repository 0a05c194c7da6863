// The labels and marks of thumbnails, and the styles that choose among them.
#include "ccb/CCBFontNames.h"
#include "ccb/obj/card/LabelPlate.h"
#include "ccb/obj/card/LimitBreakCountObj.h"
#include "ccb/obj/card/ThumbnailSprite.h"
#include "engine/action/Actions.h"
#include "engine/core/Text.h"
#include "engine/draw/Texture.h"

#include <utility>

using namespace engine;

namespace {

constexpr Colour ORANGE{255, 164, 0}, GREEN{0, 255, 0};
constexpr Point MIDDLE{0.5f, 0.5f}, LOWER_EDGE{0.5f, 0};
constexpr float LABEL_HEIGHT = 4; // of the labels on the lower edge
constexpr float FADE = 0.2f;      // seconds

// What a mark shows and where its middle stands: a part of the thumbnail's size and so many points further.
struct MarkRecipe {
    ThumbnailMark mark;
    const char* font; // null for a picture
    const char* content;
    // With part at zero, further counts from the lower left corner; with MIDDLE it counts from the
    // centre.
    Point part, further;
    Colour colour = WHITE;
};

// Every ThumbnailMark needs a row here, because recipeOf() uses what it finds without checking for
// the end of the table.
constexpr MarkRecipe RECIPES[] = {
    {ThumbnailMark::limitBreak, nullptr, "", {}, {49, 56.5f}}, // its picture follows from the card
    {ThumbnailMark::skillUp, nullptr, "images/parts/skilllv_up.png", MIDDLE, {}},
    {ThumbnailMark::favourite, nullptr, "images/parts/thmb_favorite0.png", {}, {52, 53}},
    {ThumbnailMark::sparkle, nullptr, "images/parts/thmb_favorite1.png", {}, {52, 53}},
    {ThumbnailMark::newlyGot, nullptr, "images/layout/txt_new.png", MIDDLE, {12, 20}},
    {ThumbnailMark::formation, FONT_WORDS_S, "編成中", MIDDLE, {}, ORANGE},
    {ThumbnailMark::overCost, FONT_WORDS_S, "コスト不足", MIDDLE, {}, ORANGE},
    {ThumbnailMark::baseSelect, FONT_WORDS_S, "ベース\n選択中", MIDDLE, {}, ORANGE},
    {ThumbnailMark::value, FONT_NUMBERS_S, "000", LOWER_EDGE, {0, LABEL_HEIGHT}, GREEN},
    {ThumbnailMark::unit, FONT_WORDS_S, "No.", LOWER_EDGE, {0, LABEL_HEIGHT}},
    {ThumbnailMark::number, FONT_NUMBERS_S, "000", LOWER_EDGE, {0, LABEL_HEIGHT}},
    {ThumbnailMark::stock, FONT_WORDS_S, "体所持", LOWER_EDGE, {0, LABEL_HEIGHT}},
};

const MarkRecipe& recipeOf(ThumbnailMark which)
{
    return *std::find_if(
        std::begin(RECIPES), std::end(RECIPES), [&](const MarkRecipe& recipe) { return recipe.mark == which; });
}

}

Node* ThumbnailSprite::mark(ThumbnailMark which) const
{
    const auto found = m_marks.find(which);
    return found == m_marks.end() ? nullptr : found->second.get();
}

BitmapLabel* ThumbnailSprite::label(ThumbnailMark which) const
{
    return as<BitmapLabel>(mark(which));
}

// Makes a mark hidden and enters it in m_marks. It doesn't look for an earlier one: a second call
// would add another child and m_marks would lose sight of the first, so reveal() asks mark()
// beforehand.
Node* ThumbnailSprite::makeMark(ThumbnailMark which)
{
    const MarkRecipe& recipe = recipeOf(which);
    Node* made = nullptr;
    if (which == ThumbnailMark::limitBreak)
        made = createLimitBreakSprite();
    else if (recipe.font)
        made = BitmapLabel::create(recipe.content, recipe.font, 0, Align::centre);
    else
        made = Sprite::create(recipe.content);
    // No entry is stored, so mark() stays null and the next reveal() tries again.
    if (!made)
        return nullptr;
    made->setVisible(false);
    // The number serves as the tag as well, by which setStyle() finds the marks to hide.
    const int order = static_cast<int>(which);
    addChild(made, order, order);
    m_marks[which] = made;
    return made;
}

Node* ThumbnailSprite::showMark(ThumbnailMark which)
{
    const MarkRecipe& recipe = recipeOf(which);
    return recipe.font ? showLabel(which, recipe.content) : reveal(which);
}

BitmapLabel* ThumbnailSprite::showLabel(ThumbnailMark which, const std::string& text)
{
    return showLabel(which, text, recipeOf(which).colour);
}

BitmapLabel* ThumbnailSprite::showLabel(ThumbnailMark which, const std::string& text, Colour colour)
{
    // The mark must have a font in its recipe, since the result is used without a check. reveal()
    // also puts the label back in its recipe's place, so pairs have to be moved apart after this
    // call, not before.
    auto* label = as<BitmapLabel>(reveal(which));
    label->setText(text);
    label->setColor(colour);
    // Under one line in the middle a plate would blindfold the face.
    if (recipeOf(which).part == LOWER_EDGE || text.find('\n') != text.npos)
        LabelPlate::layUnder(*label);
    return label;
}

// In its place and as new: a flashing that was stopped half-way leaves no trace.
Node* ThumbnailSprite::reveal(ThumbnailMark which)
{
    Node* node = mark(which) ? mark(which) : makeMark(which);
    if (!node)
        return nullptr;
    const MarkRecipe& recipe = recipeOf(which);
    const auto [width, height] = contentSize();
    node->stopActions();
    as<Tinted>(node)->setOpacity(255);
    // On a picture of 60 by 60, newlyGot lands at 30 + 12 and 30 + 20, so at (42, 50), and value
    // at (30, 4). The size is read anew each time a mark is shown.
    node->setPosition(Point{width * recipe.part.x, height * recipe.part.y} + recipe.further);
    node->setVisible(true);
    return node;
}

void ThumbnailSprite::hideMark(ThumbnailMark which)
{
    if (Node* node = mark(which)) {
        node->stopActions();
        node->setVisible(false);
    }
}

// Makes in advance the marks that the values may call for, since setStyle() passes over those that
// were not made. The values and m_kind must be set before.
void ThumbnailSprite::initDecorationSprite()
{
    if (getIsItem()) {
        makeMark(ThumbnailMark::stock);
    } else {
        for (const ThumbnailMark which : {ThumbnailMark::formation, ThumbnailMark::value, ThumbnailMark::overCost,
                 ThumbnailMark::baseSelect, ThumbnailMark::unit, ThumbnailMark::number, ThumbnailMark::limitBreak})
            makeMark(which);
        if (m_kind == THUMBNAIL_KIND_CARD)
            showMark(ThumbnailMark::limitBreak);
    }
    if (getGetNew() && m_isNewEnabled)
        makeMark(ThumbnailMark::newlyGot);
}

void ThumbnailSprite::initDecorationSpriteForEtcReference()
{
    makeMark(ThumbnailMark::unit);
    makeMark(ThumbnailMark::number);
}

Sprite* ThumbnailSprite::createLimitBreakSprite() const
{
    static constexpr int LAST = 4;

    // A card whose flag is off shows the icon of four breaks. Rarity 5 with 2 breaks gives colour
    // 4 and iconlimit_4_2.png; without breaks the rarity doesn't matter and the file is
    // iconlimit_0_0.png.
    const int breaks = getIsLimitBreakAbleFlag() ? getLimitBreak() : LAST;
    if (breaks < 0)
        return nullptr;
    const int colour = breaks > 0 ? LimitBreakCountObj::getIconNumber(getRarity()) : 0;
    return Sprite::create(format("images/limitbreakico/iconlimit_%d_%d.png", colour, breaks));
}

bool ThumbnailSprite::hasRoomFor(ThumbnailMark which, int style)
{
    switch (which) {
    case ThumbnailMark::limitBreak:
        return style != THUMBNAIL_STYLE_NONE && style != THUMBNAIL_STYLE_NO && style != THUMBNAIL_STYLE_DEAL_EXP
               && style != THUMBNAIL_STYLE_SELL;
    case ThumbnailMark::formation:
        return style != THUMBNAIL_STYLE_NO;
    case ThumbnailMark::stock:
        return style != THUMBNAIL_STYLE_NONE && style != THUMBNAIL_STYLE_NO;
    default:
        return true;
    }
}

// Owners may keep children of their own in the range of the marks' tags. Those hide too.
void ThumbnailSprite::setStyle(ThumbnailStyle style)
{
    static constexpr int LAST_TAG = 24;

    if (isSlot())
        return;
    for (const Ref<Node>& child : children()) {
        if (child->tag() >= 0 && child->tag() <= LAST_TAG)
            child->setVisible(false);
    }
    // showMark() would make a missing mark. Asking mark() first keeps thumbnails that were created
    // without marks free of them.
    const auto showMade = [&](ThumbnailMark which) {
        if (mark(which) && hasRoomFor(which, style))
            showMark(which);
    };
    // These two bypass showMark(), because reveal() would stop the endless sparkle and leave it
    // opaque over the star.
    for (const ThumbnailMark which : {ThumbnailMark::favourite, ThumbnailMark::sparkle}) {
        if (mark(which))
            mark(which)->setVisible(m_isFavoriteMarkVisible); // the sparkle is clear but for its frames
    }
    showMade(ThumbnailMark::limitBreak);
    if (m_isNewEnabled)
        showMade(ThumbnailMark::newlyGot);
    if (getUsing())
        showMade(ThumbnailMark::formation);
    if (getOverCost())
        showMade(ThumbnailMark::overCost);
    if (getBaseSelect())
        showMade(ThumbnailMark::baseSelect);

    // showValue() knows these two styles as well, but here they are left out and get no value.
    const bool isForFactories = style == THUMBNAIL_STYLE_LIST || style == THUMBNAIL_STYLE_SELL;
    if (mark(isStatusStyle(style) ? ThumbnailMark::value : ThumbnailMark::number) && !isForFactories)
        showValue(style);
    // showMade() would put up the recipe's bare text, so the count is written in here.
    if (mark(ThumbnailMark::stock) && hasRoomFor(ThumbnailMark::stock, style))
        showLabel(ThumbnailMark::stock, format("%d体所持", getHavingNumber()));
}

// Fills the labels for one style and makes those that are missing. Each showLabel() moves its
// label back to the middle of the lower edge, so the placing call has to follow showPair(). Styles
// without a case change nothing.
void ThumbnailSprite::showValue(int style)
{
    const Colour levelColour = getIsOverBaseLvMax() ? ccLimitBreakLv : WHITE;
    switch (style) {
    case THUMBNAIL_STYLE_ATK:
        showLabel(ThumbnailMark::value, std::to_string(getAtk()));
        break;
    case THUMBNAIL_STYLE_HP:
        showLabel(ThumbnailMark::value, std::to_string(getHp()));
        break;
    case THUMBNAIL_STYLE_HEAL:
        showLabel(ThumbnailMark::value, std::to_string(getHeal()));
        break;
    case THUMBNAIL_STYLE_LV:
    case THUMBNAIL_STYLE_FAVORITE:
    case THUMBNAIL_STYLE_GET:
    case THUMBNAIL_STYLE_REGION:
    case THUMBNAIL_STYLE_LV_DEFAULT:
    case THUMBNAIL_STYLE_CHARATYPE:
        showPair("Lv.", std::to_string(getLv()), levelColour);
        setLabelPosition(getLv());
        break;
    case THUMBNAIL_STYLE_NO:
        showPair("No.", std::to_string(getNo()), WHITE);
        setLabelPosition(getNo());
        break;
    case THUMBNAIL_STYLE_LIST:
        showPair("Lv.", format("%d/%d", getLv(), getLvMax()), levelColour);
        centrePair(ThumbnailMark::unit, ThumbnailMark::number);
        break;
    case THUMBNAIL_STYLE_LIMIT_BREAK:
        showPair("回", std::to_string(getLimitBreak()), getLimitBreak() < getLimitBreakMax() ? WHITE : ccLimitBreakLv);
        setLimitBreakLabelPosition(getLimitBreak());
        break;
    case THUMBNAIL_STYLE_DEAL_EXP:
        showAmount(getDealExp());
        break;
    case THUMBNAIL_STYLE_SELL:
        showAmount(getSellCoin());
        break;
    default:
        break;
    }
}

void ThumbnailSprite::showPair(const std::string& unit, const std::string& number, Colour colour)
{
    showLabel(ThumbnailMark::unit, unit, colour);
    showLabel(ThumbnailMark::number, number, colour);
}

// Five digits fill the thumbnail.
void ThumbnailSprite::showAmount(int64_t amount)
{
    static constexpr int64_t LARGEST = 99999;

    // 99999 still appears in digits; from 100000 on the text reads 10万以上, meaning 100,000 or more,
    // with the number on the left this time.
    if (amount > LARGEST) {
        showPair("万以上", "10", GREEN);
        centrePair(ThumbnailMark::number, ThumbnailMark::unit);
    } else {
        // A unit left from an earlier style or a larger amount would stand in the way of the
        // number.
        hideMark(ThumbnailMark::unit);
        showLabel(ThumbnailMark::number, std::to_string(amount), GREEN);
    }
}

void ThumbnailSprite::setLabelPosition(int number)
{
    spreadPair(ThumbnailMark::unit, ThumbnailMark::number, number);
}

void ThumbnailSprite::setLimitBreakLabelPosition(int number)
{
    spreadPair(ThumbnailMark::number, ThumbnailMark::unit, number);
}

// Both stand as far from the middle as the number's digits need.
void ThumbnailSprite::spreadPair(ThumbnailMark left, ThumbnailMark right, int number)
{
    // So 7 gives 9 to either side, 45 gives 11 and 120 gives 13. A negative number gets the widest
    // distance too.
    const float distance = number < 0 || number > 99 ? 13 : number > 9 ? 11 : 9;
    placePair(left, -distance, right, distance);
}

void ThumbnailSprite::centrePair(ThumbnailMark left, ThumbnailMark right)
{
    // Sets the two side by side with their common middle on the thumbnail's. With widths 20 on the
    // left and 30 on the right, the middles go to -15 and +10: the left label spans -25 to -5, the
    // right one -5 to 25. Both marks must have been made, and their texts set, before this call.
    const float leftWidth = mark(left)->contentSize().width, rightWidth = mark(right)->contentSize().width;
    placePair(left, -rightWidth / 2, right, leftWidth / 2);
}

void ThumbnailSprite::placePair(ThumbnailMark left, float toLeft, ThumbnailMark right, float toRight)
{
    const Point middle{contentSize().width / 2, LABEL_HEIGHT};
    if (Node* node = mark(left))
        node->setPosition(middle + Point{toLeft, 0});
    if (Node* node = mark(right))
        node->setPosition(middle + Point{toRight, 0});
}

// Clear between two sparkles, so that the star below needs no care.
static Action* sparkling(float firstWait)
{
    static constexpr float WAIT = 1.75f, FRAME = 0.05f; // seconds

    std::vector<Ref<SpriteFrame>> frames;
    for (int number = 1; number <= 5; number++) {
        if (Texture* texture = TextureCache::shared().load(format("images/parts/thmb_favorite%d.png", number)))
            frames.push_back(SpriteFrame::create(texture, {{}, texture->size()}));
    }
    // With all five frames one round lasts 5 * 0.05 + 1.75 = 2 seconds. The fades of no duration
    // switch the mark on before the frames and off after them.
    Action* sparkle = sequence({fadeTo(0, 255), showFrames(frames, FRAME), fadeTo(0, 0), delay(WAIT)});
    return sequence({delay(firstWait), repeatForever(sparkle)});
}

// Can be called again at any time: both marks are hidden first, which stops a sparkle still
// running, so two never run at once. setStyle() later goes by m_isFavoriteMarkVisible.
void ThumbnailSprite::setFavoriteEnabled(bool favourite)
{
    static constexpr float FIRST_WAIT = 1, LATER_WAIT = 1.75f;

    setFavorite(favourite);
    m_isFavoriteMarkVisible = favourite;
    hideMark(ThumbnailMark::favourite);
    hideMark(ThumbnailMark::sparkle);
    if (!favourite)
        return;
    showMark(ThumbnailMark::favourite);
    if (Node* sparkle = showMark(ThumbnailMark::sparkle)) {
        // reveal() has made it opaque; left so, it would cover the star until the first wait is
        // over.
        as<Tinted>(sparkle)->setOpacity(0);
        sparkle->run(sparkling(std::exchange(m_isFavoriteAnimationStarted, true) ? LATER_WAIT : FIRST_WAIT));
    }
}

static Action* flash(Node* node, TimedAction* first, TimedAction* second)
{
    // Half a period is one fade and one wait: 1.9 / 2 - 0.2 = 0.75 seconds of rest, so that 0.2 +
    // 0.75 + 0.2 + 0.75 makes 1.9 again.
    static constexpr float WAIT = ThumbnailSprite::FLASHING_PERIOD / 2 - FADE;

    Action* flashing = repeatForever(sequence({first, delay(WAIT), second, delay(WAIT)}));
    flashing->setTag(ThumbnailSprite::FLASHING);
    node->run(flashing);
    return flashing;
}

Action* ThumbnailSprite::setAndRunFlashingAnimationForSkill(Node* node)
{
    return flash(node, fadeOut(FADE), fadeIn(FADE));
}

// Fades in where setAndRunFlashingAnimationForSkill() fades out, with the same period, so the two
// alternate if they start together. A mark that wasn't made is passed over.
void ThumbnailSprite::flashInTurn(ThumbnailMark which)
{
    if (Node* node = mark(which))
        flash(node, fadeIn(FADE), fadeOut(FADE));
}
