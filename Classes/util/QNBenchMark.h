#pragma once

#include <map>
#include <string>

// Named stopwatches for a debugger.
class QNBenchMark {
public:
    static void start(const std::string& name);
    static double end(const std::string& name); // seconds since the start; 0 for a name that was not started
    static void clear(const std::string& name) { m_startTimeTbl.erase(name); }
    static void allclear() { m_startTimeTbl.clear(); }

private:
    static std::map<std::string, double> m_startTimeTbl;
};
