/*
 * Computes the value of a short arithmetic text while reading it, without building a tree.
 * evaluate makes a Parser for one text and calls whole, which goes down through sum, product and
 * factor, where deeper levels bind tighter. They share m_at, the position reached, which moves
 * forward as tokens are taken. Names are handed to the caller's function, and errors leave as
 * std::runtime_error.
 */
#include "content/compiler/Expression.h"

#include <cctype>
#include <charconv>
#include <cmath>
#include <stdexcept>
#include <string>

namespace content {

namespace {
    bool isLetter(char c)
    {
        // isalpha is undefined for negative values, which a plain char can hold.
        return std::isalpha(static_cast<unsigned char>(c)) || c == '_';
    }

    class Parser {
    public:
        Parser(std::string_view text, const std::function<double(std::string_view)>& valueOf)
            : m_text(text),
              m_valueOf(valueOf)
        {}

        double whole()
        {
            const double value = sum();
            if (!atEnd())
                fail("does not end here");
            return value;
        }

    private:
        double sum()
        {
            // Adding up from the left makes 10 - 4 - 3 go 10, 6, 3.
            double value = product();
            while (true) {
                if (take("+"))
                    value += product();
                else if (take("-"))
                    value -= product();
                else
                    return value;
            }
        }

        double product()
        {
            // div rounds down, not towards zero: -7 div 2 is floor(-3.5), so -4.
            double value = factor();
            while (true) {
                if (take("*"))
                    value *= factor();
                else if (take("/"))
                    value /= divisor();
                else if (take("div"))
                    value = std::floor(value / divisor());
                else if (take("mod"))
                    value = remainder(value, divisor());
                else
                    return value;
            }
        }

        double factor()
        {
            // The sign belongs to the factor alone, so -7 div 2 negates the 7 before it divides.
            if (take("-"))
                return -factor();
            if (take("(")) {
                const double value = sum();
                if (!take(")"))
                    fail("lacks a ')'");
                return value;
            }
            if (!atEnd() && isLetter(m_text[m_at]))
                return m_valueOf(word());
            return number();
        }

        double divisor()
        {
            const double value = factor();
            if (value == 0)
                fail("divides by zero");
            return value;
        }

        // The result takes the sign of the divisor, unlike std::fmod: -1 mod 3 is -1 - 3 * -1, so
        // 2.
        static double remainder(double value, double by) { return value - by * std::floor(value / by); }

        double number()
        {
            // Called to skip blanks, which from_chars does not do. At the end of the text
            // from_chars gets an empty range and reports an error.
            atEnd();
            double value = 0;
            const auto [end, error] = std::from_chars(m_text.data() + m_at, m_text.data() + m_text.size(), value);
            if (error != std::errc())
                fail("is no number");
            m_at = end - m_text.data();
            return value;
        }

        std::string_view word()
        {
            const size_t begin = m_at;
            while (m_at < m_text.size()
                   && (isLetter(m_text[m_at]) || std::isdigit(static_cast<unsigned char>(m_text[m_at]))))
                m_at++;
            return m_text.substr(begin, m_at - begin);
        }

        bool take(std::string_view token)
        {
            if (atEnd() || m_text.substr(m_at, token.size()) != token)
                return false;
            const size_t end = m_at + token.size();
            // "div" must not match the start of a longer word such as "divide"; a digit may follow
            // directly.
            if (isLetter(token[0]) && end < m_text.size() && isLetter(m_text[end]))
                return false;
            m_at = end;
            return true;
        }

        bool atEnd()
        {
            while (m_at < m_text.size() && m_text[m_at] == ' ')
                m_at++;
            return m_at == m_text.size();
        }

        [[noreturn]] void fail(const char* what) const
        {
            throw std::runtime_error("'" + std::string(m_text) + "' " + what);
        }

        std::string_view m_text;
        const std::function<double(std::string_view)>& m_valueOf;
        size_t m_at = 0;
    };
}

double evaluate(std::string_view expression, const std::function<double(std::string_view)>& valueOf)
{
    // Arithmetic such as 1e308 * 10 overflows to infinity without an error from the parser, so the
    // result is tested here.
    const double value = Parser(expression, valueOf).whole();
    if (!std::isfinite(value))
        throw std::runtime_error("'" + std::string(expression) + "' leaves the range of numbers");
    return value;
}

}
