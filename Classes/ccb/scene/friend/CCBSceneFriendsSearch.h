#pragma once

#include "ccb/obj/card/ThumbnailSprite.h"
#include "ccb/scene/friend/SocialScreen.h"
#include "records/GuestUserData.h"

class DialogItemEditBoxObj;

// Finds a player by his id and asks him to become a friend. Below the field stands the present for a review.
class CCBSceneFriendsSearch : public SocialScreen, public ThumbnailSpriteDelegate {
public:
    static CCBSceneFriendsSearch* create();
    CCBSceneFriendsSearch() : SocialScreen("MQ002211") {}

    static std::string getUsrIdFormat(std::string id); // "000 012 345"

    void completedAnimationSequenceNamed(std::string_view timeline) override;
    void editBoxItemReturn(std::string_view text, std::string_view itemId) override { m_typedId = text; }
    void pressedBack(engine::Object* sender, unsigned event) override;

protected:
    void bindLayout(engine::LayoutBindings& layout) override;
    void onEntry() override;
    void onLeaving() override;
    void answerButton(const std::string& name) override;

private:
    void createEditDialog();
    void closeEditDialog();
    void searchAgain();
    ScreenRequest::GivesUp backToField();
    void beginSearch();
    void search();
    void createRequestDialog();
    void sendRequest();
    void thumbnailTapEvent(ThumbnailSprite* sender, engine::Touch* touch) override;
    void thumbnailLongTapEvent(ThumbnailSprite*, engine::Touch*) override {}

    void pressedReview(engine::Object* sender, unsigned event);

    engine::Ref<engine::Node> m_ccbReview, m_ccbHead, m_ccbButton, m_ccbReviewIcon;
    engine::Ref<engine::BitmapLabel> m_ccbReviewText;
    engine::Ref<DialogObj> m_editDialog;       // it leaves the rest of the screen in use
    DialogItemEditBoxObj* m_editBox = nullptr; // in it, while it is open
    std::string m_typedId;
    GuestUserData m_found;
};
