#pragma once
#include "game/player/passes/BattlePass.h"
#include "platform/scene/Template.h"
#include "platform/ui/Image.h"

/// What the two bundles of a pass hold: its season has pictures of its own, its windows come from templates that all
/// passes share.
namespace Quillmont::Game::PassArt {

using Picture = std::shared_ptr<const Platform::Sprite>;

// Pictures of the season. Null for what is missing, and until the bundles are there.

inline constexpr std::string_view FULL_BG = "bpWindowFullBg", FULL_BG_WIDE = "bpWindowFullBgWide",
                                  SIGNS = "bpWindowDecor", CARD_BG = "bpCardBg", DECORS = "decorsPreview",
                                  CHARACTER = "character", GLAD_CHARACTER = "characterGlad", ICON = "icon",
                                  RIBBON = "bpRibbon", RIBBON_TAIL = "bpRibbonTail";
Picture Find(const BattlePass& pass, std::string_view name);
Picture Ticket(const BattlePass& pass);
/// Leaves the image as it is when the picture is missing.
void Show(Platform::Image* image, const Picture& picture);

/// Out of the templates that all passes share; null when there is none of that name.
std::shared_ptr<Platform::Template> FindTemplate(const BattlePass& pass, std::string_view name);
inline constexpr std::string_view HEADER = "header"; ///< with a text of the pass in it
/// Of the season's own; null when it has none of that name.
std::shared_ptr<Platform::Template> FindOwnTemplate(const BattlePass& pass, std::string_view name);

} // namespace Quillmont::Game::PassArt
