#pragma once
#include "game/player/library/LibrariesData.h"

namespace Quillmont::Game::Save {
struct QuestData;
}

/// Which bundles a device needs. That depends on how far the player has come.
namespace Quillmont::Game::LibrariesDataUtil {

using Bundles = std::vector<Core::BundleLibItem*>; ///< in the order of the document
using Chapters = std::vector<const QuestChapterLibItem*>;

/// What came with the program, and what stands or is worn already.
Bundles GetBundlesForStart(LibrariesData& document);
/// And so many chapters from the current one on.
Bundles GetBundlesForStartPlusNextChapters(LibrariesData& document, int chapterCount);
/// The first chapters, for a player who is yet to come.
Bundles GetBundlesForEmbedding(LibrariesData& document, int chapterCount);
/// Those of the first document that the second does not have, or has with another file.
Bundles GetDifferentBundles(LibrariesData& first, LibrariesData& second);

/// Chapters, ranges, quests, places and bundles must find each other, no id may mean two things, and what the game
/// itself sells must be there, or there is no home to come to. What is wrong, or nothing.
std::string FindBrokenLink(LibrariesData& document);

/// Completed chapters in the order in which they were completed, the current one, then the others by priority. Without
/// progress all by priority.
Chapters SortQuestChaptersByPriority(const std::vector<QuestChapterLibItem>& chapters, const Save::QuestData* progress);

} // namespace Quillmont::Game::LibrariesDataUtil
