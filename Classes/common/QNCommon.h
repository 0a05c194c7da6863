#pragma once

#include "engine/draw/Image.h"
#include "engine/math/Geometry.h"
#include "protocol/Gems.h"
#include "protocol/Ids.h"
#include "save/SaveOptionData.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <optional>
#include <picojson.h>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Dictionary;
class Node;
class Sprite;
class Texture;
}

struct GuestUserData;
struct MailData;
struct SaveCharacterData;

// Stands in for an icon whose picture is missing.
inline constexpr char DUMMY_ICON[] = "images/layout/ch_dummy_s.png";

// What screens, battle and managers share: the player's identity, clocks, the rules of the game in numbers, files,
// random numbers, texts and the calls to the platform. Static members only, one source file for each section.
class QNCommon {
public:
    // Identity: who the game server takes this device for. Kept encrypted in the user-key file.

    struct UserKeyData {
        std::string userId; // empty before the sign-up
        std::string uuid;
        std::string formerUuid; // during a renewal: the one that the server may still have. setUUID() drops it.
    };
    static inline UserKeyData m_userKeyData;

    static const std::string& getUserId() { return m_userKeyData.userId; }
    static void setUserId(const std::string& id) { m_userKeyData.userId = id; }
    static const std::string& getUUID() { return m_userKeyData.uuid; }
    static void setUUID(const std::string& uuid);
    static std::string copyUUID(); // on any thread
    static void clearUserId()
    {
        setUserId({});
        setUUID({});
    }
    static std::string generateUUID(); // empty when the platform has none
    static void calcUUID();            // a new one in place of the old, which stays when there is none
    static void loadUserKeyData();
    static void saveUserKeyData();
    static void deleteUserId();

    // Light scrambling for headers that carry the UUID.
    static std::string encode(std::string_view text);
    static std::string decode(std::string_view text);
    static std::array<uint8_t, 16> generateIv();
    static std::string generateIvString();
    // Done by the platform; empty when it fails.
    static std::string AES128Encode(std::string_view bytes, const std::string& key, const std::string& iv);
    static std::string AES128Decode(std::string_view bytes, const std::string& key, const std::string& iv);

    static std::string getVersionString();
    static std::string getAppliVersionString();
    static std::string getOSVersionString();
    static std::string getDeviceString();
    static std::string getDeviceId();
    static std::string getMacAddress();
    static std::string getSensor();
    static std::string getFingerprint();
    static std::string getUseragent();

    // Clocks, in seconds since 1970. The server's clock counts; the device only measures the time since its last
    // reply, none when somebody has set it back. -1 until the first one.

    struct ServerClock {
        int64_t time, arrival; // as the server told it, and the device's own time then

        void set(int64_t told) { *this = {told, getUnixTime()}; }
        int64_t now() const { return time > 0 ? time + std::max<int64_t>(getUnixTime() - arrival, 0) : getUnixTime(); }
    };
    static inline ServerClock m_serverClock{-1, -1}, m_staminaHealClock{-1, -1}, m_battlePointHealClock{-1, -1},
        m_orbHealClock{-1, -1};

    static int64_t getUnixTime();
    static double getTimeMilliSeconds();
    static void setServerClock(int64_t time) { m_serverClock.set(time); }
    static int64_t getServerClock() { return m_serverClock.now(); }
    static void setStaminaHealClock(int64_t time) { m_staminaHealClock.set(time); }
    static int64_t getStaminaHealClock() { return m_staminaHealClock.now(); }
    static void setBattlePointHealClock(int64_t time) { m_battlePointHealClock.set(time); }
    static int64_t getBattlePointHealClock() { return m_battlePointHealClock.now(); }
    static void setOrbHealClock(int64_t time) { m_orbHealClock.set(time); }
    static int64_t getOrbHealClock() { return m_orbHealClock.now(); }
    static int64_t getlastDate(int64_t time, int days); // the last second of the day before `days` days later
    // "2014/01/01 12:00:00" in Japan, as master data and schedules write it. Nothing for other texts, such as "null".
    static std::optional<int64_t> parseJapanTime(const std::string& text);

    enum QuestRelease { QUEST_CLOSED = 0, QUEST_OPEN = 1, QUEST_NEEDS_TICKET = 2 };
    // Whether the quest is open now. `end` receives its closing time when one is known.
    static int releaseQuestId(const std::string& questId, int64_t* end = nullptr);
    // "最終プレイ 3時間前", with "3" and "時間前" also on their own.
    static std::string getLastPlayTimeStr(int64_t from, int64_t to, std::string& number, std::string& unit);

    // Cards in numbers

    enum StatusKind { STATUS_HP = 0, STATUS_ATK = 1, STATUS_HEAL = 2 };
    static int calcStatusParameter(const std::string& serialId, int level, int limitBreakCount, int kind);
    static int getPlusHpValue(int points) { return points * 10; }
    static int getPlusAtkValue(int points) { return points * 5; }
    static int getPlusHealValue(int points) { return points * 3; }

    // Experience. "Next" is the total that the next level needs, "now" the total at which this level begins. The
    // limit-break count is the card's maximum, not the breaks done.
    static int calcNextLvNeedTotalExp(int level, int maxLevel, int rarity, int growType, int limitBreakCount);
    static int calcNowLvNeedTotalExp(int level, int maxLevel, int rarity, int growType, int limitBreakCount);
    static int calcNextLvNeedExp(int level, int maxLevel, int rarity, int growType, int limitBreakCount);
    static int calcNextSkillLvNeedTotalExp(int skillLevel, int skillMaxLevel, int skillGrowType);
    static int calcNowSkillLvNeedTotalExp(int skillLevel, int skillMaxLevel, int skillGrowType);
    static int calcNextSkillLvNeedExp(int skillLevel, int skillMaxLevel, int skillGrowType);

    static int calcNeedPowerUpCoin(int baseLevel, int basePlusTotal, int materialCount);
    static int calcPowerUpMaterialExp(int materialExp, int materialLevel, int materialRegion, int baseRegion);
    static int calcPowerUpMaterialSkillExp(int skillExp, int level, int materialRegion, int baseRegion);
    static int calcNeedEvolveCoin(int materialCount, int maxLevel);
    static int calcSellValue(int price, int level, int plusTotal);
    static int calcGetRing(int rarity);
    static int getLimitBreakCount(const std::string& serialId);
    static bool getLimitBreakFlag(const std::string& serialId);

    // Prices and rewards in gems

    static int getStoneValueContinue() { return CONTINUE_PRICE; }
    static int getStoneValueStamina() { return REFILL_PRICE; }
    static int getStoneValueOrb() { return REFILL_PRICE; }
    static int getStoneValueBp() { return REFILL_PRICE; }
    static int getStoneValueRareGacha() { return 5; }
    static int getStoneValueExpansionBox() { return BOX_EXTENSION_PRICE; }
    static int getStoneValueExpansionTeam() { return TEAM_EXTENSION_PRICE; }
    static int getStoneValueNewClearReward() { return FIRST_CLEAR_GEMS; }
    static int getStoneValueStoryOpenReward() { return 5; }
    static int getStoneValueTutorialReward() { return TUTORIAL_GEMS; }

    // User ranks

    static std::string getRankSerialIdFromRank(int rank);
    static int getUserMaxRank();
    static int getPreUserRankAccumulateExpFormRank(int rank);
    static int getNextUserRankAccumulateExpFormRank(int rank);
    static int getNextRank(int rank, int exp); // the rank that this much experience reaches

    // Attributes. A region is a mask: bits 0x01 to 0x10 for the main, 0x20 to 0x200 for the sub-attribute. An attribute
    // number counts from 1, a drop colour from 0; colour 5 is recovery.

    static int getMainAttribute(int region) { return region & 0x1F; }
    static int getSubAttribute(int region) { return region & 0x3E0; }
    static int getRegionIdFromRegion(int region); // the attribute number; the highest wins, 0 for none
    static int getUnitRegionIDFromRegionID(int attribute) { return attribute > 0 ? attribute - 1 : -1; }
    static int getRegionFromDropColor(int colour);
    static bool isContainAttribute(int a, int b) { return (a & b) != 0; }
    static int getMixRegion(int main, int sub);
    static std::string getAttributeString(int region); // "水/火"
    static engine::Colour getPuzzleFontColorDropId(int colour);
    static engine::Colour getPuzzleFontColorFromRegion(int region);
    static std::array<bool, 6> getUnitRegionLimitArray(int kind); // the drop colours that a quest's restriction allows

    // Kinds of quests, areas and skills, told by their ids

    static bool isSpecialQuestId(std::string_view id) { return id.starts_with("SQ"); }  // event quests
    static bool isAdvancedQuestId(std::string_view id) { return id.starts_with("AQ"); } // character quests
    static bool isSpecialAreaId(std::string_view id) { return id.starts_with("SA"); }
    static bool isAdvancedAreaId(std::string_view id) { return id.starts_with("AA"); }
    static bool isEventQuest(const std::string& id);
    static bool isNotContinueQuest(const std::string& id);
    static bool isMatchLessQuest(const std::string& id); // three teams in turn
    static bool isTowerQuest(const std::string& id);
    static bool isNormalSkill(std::string_view id) { return id != NO_ID; }
    static bool isLeaderSkill(std::string_view id) { return id != NO_ID; }
    static bool isSkill(std::string_view id) { return isNormalSkill(id) || isLeaderSkill(id); }
    static bool isLeaderSkillSerialID(std::string_view id) { return id.starts_with("LS"); }
    static bool isTutorial();

    // Small tables

    static engine::Size getShadowSize(int sizeClass); // factors for the shadow's picture
    static int getHpGaugeWigth(int index);
    // The target that decides at a tie-break rank; 0 is the target itself, SortTarget::none ends the list.
    static SortTarget getSortTargetPriority(SortTarget target, int rank);

    // Files. "ByFullPath" takes absolute paths, the others paths below the private directory.

    static const std::string& getCachePath();                       // the private directory, ending in "/"
    static bool createDirectoryByFullPath(const std::string& path); // one level
    static bool createDirectory(const std::string& path);
    static void removeFileByFullPath(const std::string& path); // the folder "division" goes with its contents
    static void removeFile(const std::string& path);
    static bool renameFileByFullPath(const std::string& from, const std::string& to);
    static bool renameFile(const std::string& from, const std::string& to);
    static void moveFileByFullPath(const std::string& from, const std::string& to) {} // for other platforms
    static void moveFile(const std::string& from, const std::string& to) {}
    static void getFileList(std::vector<std::string>& list, const std::string& path) {}
    static bool isFileExistByFullPath(const std::string& path);
    static bool isFileExist(const std::string& path);
    static bool writeFile(const std::string& path, std::string_view bytes);
    static void deleteTmpFile(const std::string& name); // "data/" + name + ".tmp"
    static uint32_t crc32(std::string_view bytes);
    static void writeLog(const std::string& text); // a line for "log.bin"

    // The versions of downloaded assets, in "list.bin". Setters change memory only.
    static void loadAssetsVersion();
    static void flushAssetsVersion();
    static int getAssetsVersion(const std::string& name); // -1 when unknown
    static void setAssetsVersion(const std::string& name, int version);
    static std::string getAssetsTag(const std::string& name);
    static void setAssetsTag(const std::string& name, const std::string& text);

    // Archives. The worker extracts one at a time, records its version and deletes it.
    enum UnzipState { UNZIP_TAKEN = 0, UNZIP_RUNNING = 1, UNZIP_DONE = 2, UNZIP_FAILED = 3 };
    static bool uncompress(const std::string& folder, const std::string& archive); // in the calling thread
    static bool uncompressThread(
        const std::string& folder, const std::string& archive, int version, const std::string& name);
    static bool isThreadAlive(); // a job's result has not been taken
    static void waitThread();    // until the job has ended; takes its result
    static void removeThreadFile();
    static int getThreadState();
    static bool isThreadData();
    static void removeThreadData();

    // Pictures

    static engine::Texture* getTextureFromZip(const std::string& archive, const std::string& name);
    static engine::Sprite* reloadSpritePixelFormat(
        engine::Sprite* sprite, const std::string& file, engine::PixelFormat format);
    static engine::Sprite* createSprite(const std::string& file, const std::string& fallback);
    static engine::Texture* createTexture(const std::string& file, const std::string& fallback);

    // The platform

    static void launchViewWithBGM(const std::string& movie, const std::string& music);
    static bool closeMoviePlayer();
    static void restartMoviePlayer();
    static void showAchievements();
    static void showLeaderboards();
    static void unlockAchievementSkill(const std::string& id);
    static void showHideGoogleButton(bool show);
    static bool isLogin(); // to the game services
    static void setIdleTimer(bool on) {}
    static engine::Rect getUIScreenFrame();
    static engine::Rect getUIScreenBounds();

    // Timed moves: the value at `now` of a move from `from` to `to` that began at `start`. Past its duration it is
    // `to`.

    static float getPosToPosMoveNormal(float start, float now, float duration, float from, float to);
    static float getPosToPosMoveHigh(float start, float now, float duration, float from, float to);
    static float getPosToPosMoveEaseIn(float start, float now, float duration, float from, float to);
    static float getPosToPosMoveEaseOut(float start, float now, float duration, float from, float to);
    static float getPosToPosMoveEaseInOut(float start, float now, float duration, float from, float to);
    // Moves between progress reports at the pace of the reports. With a cap it creeps to the cap until `last`.
    static float getPosToPosMoveFirst(float previous, float now, float last, float from, float to, float cap);

    // Random numbers from a to b, both included. Three sources that stay apart: battles are replayed from their seeds.

    static int getRandValue(int a, int b);     // QNRandom, the shared sequence
    static int getRandValueArc4(int a, int b); // the system's, never seeded
    static void setRandomSeed(int64_t seed);   // for getRandom()
    static int getRandom(int a, int b);        // the 48-bit sequence that deals the board

    // Texts

    static std::string stringThousandsSeparator(int number, bool yen = false);
    static std::string stringThousandsSeparator(const std::string& text, bool yen = false);
    static std::string stringThousandsSeparatorUserId(const std::string& userId);
    static void strReplace(std::string& text, const std::string& from, const std::string& to);
    static std::string getEndLineCode(const std::string& text);
    static void strReplaceEndLineCode(std::string& text, const std::string& to);
    static void removeTopOfEndLineCode(std::string& text);
    // A separator that follows another one is a piece of its own: "a,,b" gives "a", "," and "b".
    static std::vector<std::string> split(std::string text, const std::string& separators);
    static int countString(std::string text, int start, const std::string& pattern);
    static int mblenWord(std::string_view text); // in characters
    static std::string mbSubstr(std::string_view text, int start, int length);

    // Paths of pictures and voices. Files carry a serial id without the two letters of its kind.

    static std::string withoutKind(const std::string& serialId); // empty when there is no more to it
    static std::string getThumbnailFileNameFormSerialId(const std::string& id);
    static std::string getCharactorFileNameFormSerialId(const std::string& id);
    static std::string getCharactorWFileNameFormSerialId(const std::string& id);
    static std::string getItemFileNameFormSerialId(const std::string& id);
    static std::string getItemLFileNameFormSerialId(const std::string& id);
    static std::string getGachaGiftFileNameFormSerialId(const std::string& id);
    static std::string getVoiceFileName(const std::string& name);
    static engine::Sprite* getQuestAttentionSprite(int number);
    static engine::Texture* createAreaBgTexture(const std::string& name, bool& usedDummy);
    // The icon of a reward kind: 1 coins, 4 a card, 5 an item … Unknown ones get the dummy.
    static engine::Sprite* getGoodIdThumbnailImg(
        int kind, const std::string& serialId, bool grey, const std::string& fileName);
    static std::string getQuestAreaName(const std::string& areaId, const std::string& name);

    // Friends and mails of server replies

    static void parseGuestUserData(std::vector<GuestUserData>& list, const picojson::object& users);
    static void parseMailData(std::vector<MailData>& list, const picojson::array& mails);
    static engine::Dictionary* convertGuestUserData(const GuestUserData& user);
    static SaveCharacterData leaderCard(const engine::Dictionary& leader); // of such a user
    static engine::Dictionary* convertMailData(const MailData& mail);

    // Others

    static void openSystemErrorDialog(engine::Node* parent, const std::string& title, const std::string& text);
    static void openSystemErrorDialog(const std::string& title, const std::string& text); // in a scene of its own
    static bool getStatusBar() { return g_bStatusBarVisible; }
    static inline bool g_bStatusBarVisible = false;

    // A tally of live objects for debugging.
    static void cntAddInstanceClass(const std::string& name);
    static void cntDelInstanceClass(const std::string& name);
    static void showCntInstanceClass() {}

private:
    static inline std::vector<std::string> m_countInstance;
};
