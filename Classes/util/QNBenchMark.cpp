#include "util/QNBenchMark.h"

#include "engine/core/Clock.h"

std::map<std::string, double> QNBenchMark::m_startTimeTbl;

void QNBenchMark::start(const std::string& name)
{
    m_startTimeTbl[name] = engine::clock().now();
}

double QNBenchMark::end(const std::string& name)
{
    const double now = engine::clock().now();
    return now - m_startTimeTbl.try_emplace(name, now).first->second;
}
