/*
 * Parses the body of one HTTP reply on construction, then answers lookups on the document it
 * keeps. A lookup goes by name through the json helpers, which give a default for a missing or
 * mistyped member, while whole arrays and objects are copied out when their type fits. After
 * construction, setResultCode() is the one method that changes the document.
 */
#include "framework/QNHttpResponseData.h"

#include "common/Json.h"
#include "common/QNCommon.h"
#include "engine/net/HttpClient.h"
#include "protocol/ResultCodes.h"

// How an empty reply reads: success, at the device's own time.
static picojson::value successWithoutBody()
{
    static constexpr int STAMINA = 20;
    return picojson::value(picojson::object{{"result_code", json::value(RESULT_SUCCESS)},
        {"servertime", json::value(QNCommon::getUnixTime())}, {"apiexecutedstamina", json::value(STAMINA)}});
}

QNHttpResponseData::QNHttpResponseData(engine::Object* response)
    : m_response(engine::as<engine::HttpResponse>(response))
{
    auto document = m_response->body.empty() ? successWithoutBody() : json::parse(m_response->body);
    // The substitute takes the type that json::parse returns, so an empty body counts as parsed;
    // after a failed parse m_document stays a JSON null.
    m_parsed = document.has_value();
    if (m_parsed)
        m_document = std::move(*document);
}

static const picojson::value& member(const picojson::value& document, const std::string& name)
{
    return json::find(json::object(document), name);
}

bool QNHttpResponseData::isKey(const std::string& name) const
{
    return json::has(json::object(m_document), name);
}

int QNHttpResponseData::getIntegerObject(const std::string& name, int missing) const
{
    return json::integer(member(m_document, name), missing);
}

int64_t QNHttpResponseData::getTimeObject(const std::string& name, int64_t missing) const
{
    return json::integer64(member(m_document, name), missing);
}

bool QNHttpResponseData::getBool(const std::string& name) const
{
    return json::boolean(member(m_document, name));
}

std::string QNHttpResponseData::getStringObject(const std::string& name) const
{
    return json::text(member(m_document, name));
}

template <class T>
static bool copy(T& target, const picojson::value& value)
{
    // picojson's get<T>() fails on a value of another type, so the type is tested before it is
    // called.
    if (!value.is<T>())
        return false;
    target = value.get<T>();
    return true;
}

bool QNHttpResponseData::getArrayObject(picojson::array& target, const std::string& name) const
{
    return copy(target, member(m_document, name));
}

bool QNHttpResponseData::getObject(picojson::object& target, const std::string& name) const
{
    return copy(target, member(m_document, name));
}

bool QNHttpResponseData::setResultCode(int code)
{
    // A null or an array has no place for a named member. In an object, an existing result_code is
    // overwritten and a missing one is added.
    if (!m_document.is<picojson::object>())
        return false;
    m_document.get<picojson::object>()["result_code"] = json::value(code);
    return true;
}

const picojson::object& QNHttpResponseData::getBody() const
{
    return json::object(m_document);
}
