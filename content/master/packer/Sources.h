#pragma once

#include "content/master/packer/Tables.h"

namespace content {

// What each source becomes. All throw SourceError.

// Tables as they are: {item_data: {name: {id: IT000001, …}}}. Without an id the name is one.
void addRows(Tables& tables, const Source& rows);
void addSkills(Tables& tables, const Source& kinds, const Source& skills, const Source& quests);
void addCards(Tables& tables, const Source& growth, const Source& lines);
void addRanks(Tables& tables, const Source& ranks);
void addQuests(Tables& tables, const Source& enemies, const Source& quests);

}
