#pragma once
#include "game/match3/screen/M3TweenManager.h"
#include "platform/draw/Renderer.h"

namespace Quillmont::Game::M3 {

/// Movements that several views share. Each is a sequence of the round, so it ends with it.
namespace TweenM3Animations {

/// To a place in the world.
Sequence DoMoveTo(Transform& target, Vec3 position, float duration, Action<> onDone = {});
/// The shadow of something that flies over panels: it parts from the thing, follows it, and meets it again.
Sequence DoShadow(Renderer& shadowImage, Transform& element, float duration);
/// To the middle of the cell, or beside it by parts of a cell.
Sequence DoTweenMoveToCell(Transform& target, GridCell targetPos, float duration, Action<> onDone = {},
                           float deltaRow = 0, float deltaCol = 0);
/// Out over the edge of one cell and in over that of the next, which need not be neighbours.
Sequence DoTweenElementBetweenConveyorEdges(Transform& target, GridCell currentPos, GridCell targetPos, GridDir fromDir,
                                            GridDir toDir, float duration, Action<> onDone = {});
Sequence DoTweenMoveToHalfCellDistance(Transform& target, GridCell targetPos, float duration, float atPosition = 0,
                                       Action<> onDone = {});
/// Counter-clockwise, in degrees.
Vec2 Rotate(Vec2 v, float angle);
/// Two boost tiles dance around each other before they become one effect.
void DoCombo(Transform& fromTile, Transform& toTile, GridDir direction, Action<> onDone = {});

} // namespace TweenM3Animations

/// The geometry of curved flights.
namespace AnimationCalculateHelper {

/// On the line through both points, `distance` from the first: towards the second, or away from it.
Vec3 CalculatePointOnLine(Vec3 p0, Vec3 p1, float distance, bool belongsSegment);
/// Where a flight bends to: beside the supporting point, to the right of the way.
Vec3 GetBezierSupportPoint(Vec3 p0, Vec3 p1, Vec3 pSupporting);
Vec3 CalculateBezierPoint(float t, Vec3 p0, Vec3 p1, Vec3 p2);

} // namespace AnimationCalculateHelper

} // namespace Quillmont::Game::M3
