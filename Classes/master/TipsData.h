#pragma once

#include <picojson.h>
#include <string>
#include <string_view>

// The game's help texts: numbered titles with numbered items. Made when a screen needs them and released after.
class TipsData {
public:
    static TipsData* createTipsData(); // loads the file when there is no instance
    static TipsData* getInstance();
    static void releaseTipsData();
    virtual ~TipsData() = default;

    void loadTipsDataFromFile();
    bool loadTipsData(std::string_view json);
    picojson::value getDataValue() const { return m_document; }

    virtual int getTitleMax() const { return title_max; }
    virtual void setTitleMax(int count) { title_max = count; }
    bool getTitle(int title, std::string& text) const;
    bool getSubTitle(int title, int item, std::string& subtitle, std::string& description) const;
    int getSubTitleMax(int title) const;

    // A random tip, not from titles of the ignored key; "null" ignores none.
    int getRandTitleIndexWithIgnoreKey(const std::string& key) const;
    bool getRandSelectSubTitle(std::string& subtitle, std::string& description, const std::string& ignoreKey) const;

private:
    TipsData() = default;

    static TipsData* m_SharedTipsData;

    picojson::value m_document;
    int title_max = 0;
};
