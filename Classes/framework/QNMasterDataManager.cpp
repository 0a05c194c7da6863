/*
 * Holds the parsed master document as one set of tables and answers lookups by copying a row into
 * the caller's record. A load builds a complete new set and swaps it in, so lookups see either the
 * old data or the new. Each fill() overload names the JSON keys that go into one record type.
 */
#include "framework/QNMasterDataManager.h"

#include "engine/io/Files.h"
#include "engine/java/Java.h"
#include "framework/MasterTables.h"
#include "protocol/Ids.h"

QNMasterDataManager* QNMasterDataManager::m_SharedMasterDataManager = nullptr;

QNMasterDataManager::QNMasterDataManager() : m_tables(std::make_unique<Tables>()) {}

QNMasterDataManager::~QNMasterDataManager() = default;

QNMasterDataManager* QNMasterDataManager::sharedMasterDataManager()
{
    if (!m_SharedMasterDataManager)
        m_SharedMasterDataManager = new QNMasterDataManager();
    return m_SharedMasterDataManager;
}

void QNMasterDataManager::purgeSharedMasterDataManager()
{
    // The pointer is cleared before the delete, so a second purge does nothing and the next
    // sharedMasterDataManager() builds a manager that has to be loaded again.
    delete std::exchange(m_SharedMasterDataManager, nullptr);
}

bool QNMasterDataManager::loadMasterData(std::string_view json)
{
    auto document = json::parse(json);
    if (!document || !document->is<picojson::object>())
        return false;
    // The old tables end here, and with them the records and row maps that callers still hold by
    // pointer or reference.
    m_tables = std::make_unique<Tables>(std::move(*document));
    return true;
}

void QNMasterDataManager::loadMasterDataFromFile()
{
    if (const auto file = engine::files::read("data/master.json"))
        loadMasterData(*file);
}

void alertMissingRow(const std::string& id, const char* lookup)
{
    // NO_ID stands for "no row", so a lookup with it may miss without an alert.
    if (id != NO_ID)
        engine::java::alert("not found id : " + id, lookup);
}

void fill(const MasterRow& row, MasterUserRankExpData& rank)
{
    row("necessary_exp", rank.necessary_exp);
    row("diff_exp", rank.diff_exp);
    row("accumulate_exp", rank.accumulate_exp);
    row("max_friend_num", rank.max_friend_num);
    row("max_stamina_num", rank.max_stamina_num);
    row("max_teamcost_num", rank.max_teamcost_num);
}

void fill(const MasterRow& row, MasterProductData& product)
{
    row("name", product.name);
    row("store_product_id", product.store_product_id);
    row("volume", product.volume);
    row("free_volume", product.free_volume);
    row("price", product.price);
}

bool QNMasterDataManager::getMetaData(MasterMetaData* data) const
{
    data->version = json::text(m_tables->metadata, "version");
    data->build = json::text(m_tables->metadata, "build");
    data->update = json::text(m_tables->metadata, "update");
    return true;
}

bool QNMasterDataManager::getUserRankExpData(const std::string& id, MasterUserRankExpData* data) const
{
    return m_tables->ranks.get(id, data);
}

int QNMasterDataManager::getUserRankExpDataNum() const
{
    return m_tables->ranks.size();
}

bool QNMasterDataManager::getProductData(const std::string& id, MasterProductData* data) const
{
    return getOrAlert(m_tables->products, id, data, "getProductData");
}

int QNMasterDataManager::getProducts(std::vector<MasterProductData>& products) const
{
    // The ids come from the table itself, so find() is expected to have a record for each.
    for (const auto& [id, row] : m_tables->products.rows())
        products.push_back(*m_tables->products.find(id));
    // Counts what the vector held before, too: 2 old entries and 3 products give 5.
    return static_cast<int>(products.size());
}
