#pragma once

#include <string>
#include <string_view>

// Reads a story's file as a stream of cells. A comma ends a cell; a line feed does unless the cell is still empty, so
// that empty lines and a comma at the end of a row mean nothing. Past the end all cells are empty.
class ScenarioCsv {
public:
    enum class Quotes { plain, group }; // in messages, double quotes hold commas and line feeds

    // The bytes must outlive it.
    explicit ScenarioCsv(std::string_view bytes, Quotes quotes = Quotes::plain) : m_rest(bytes), m_quotes(quotes) {}

    bool isAtEnd() const { return m_rest.empty(); }
    std::string getCellString();
    // What is no number reads as 0.
    int getParamInt();
    float getParamFloat();

private:
    std::string_view m_rest;
    Quotes m_quotes;
};
