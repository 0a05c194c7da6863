#include "server/Calls.h"

namespace server {

static Calls& collected()
{
    static Calls calls;
    return calls;
}

CallFamily::CallFamily(std::initializer_list<Calls::value_type> calls)
{
    collected().insert(calls);
}

const Calls& allCalls()
{
    return collected();
}

JsonObject refusal(int resultCode)
{
    return {{"result_code", Json(static_cast<double>(resultCode))}};
}

}
