// Sizes of what holds a varying number of things.
#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/ToInt.h"
#include "engine/ui/layout/Fitters.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "engine/ui/widgets/ScrollView.h"
#include "ui/core/UI_FitterByOther.h"
#include "ui/helpers/UI_Helper.h"

using engine::GridGroup;
using engine::RectTransform;
using engine::SceneObject;
using engine::Vector2;

// A list that still glides would leave the beginning, to which its content goes back.
static void StopList(const RectTransform& content) {
  const auto view = content.Owner()->GetAbove<engine::ScrollView>();
  if (view && view->Content() == &content) view->SetVelocity({});
}

// ---------------------------------------------------------------- grids

// One at least.
static int32_t CellsIn(float room, float cell) {
  return cell > 0 ? std::max(engine::ToInt(room / cell, 1'000'000), 1) : 1;
}
static int32_t LinesFor(int32_t cells, int32_t ofLine) {
  return (std::clamp(cells, 0, 1'000'000) + ofLine - 1) / ofLine;
}
static int32_t CountActive(const GridGroup& grid) {
  return static_cast<int32_t>(std::ranges::count_if(grid.GetRect().Children(),
                                                    [](auto* cell) { return cell->Owner()->ActiveSelf(); }));
}

void UI_Helper::ResetGridSize(GridGroup* targetGrid, bool bHorizontal) {
  if (!targetGrid) return;
  PlayTweenForLoopScroll(targetGrid->Owner(), 0);
  ResetGridSize(targetGrid, bHorizontal, CountActive(*targetGrid), 0);
}

void UI_Helper::ResetGridSize(GridGroup* targetGrid, bool bHorizontal, int32_t itemCount, float sizeOffset) {
  if (!targetGrid) return;
  RectTransform& rect = targetGrid->GetRect();
  const Vector2 cell = targetGrid->CellSize(), spacing = targetGrid->Spacing();
  const engine::Vector4& padding = targetGrid->Padding();
  Vector2 size = rect.SizeDelta(), position = rect.AnchoredPosition();
  if (bHorizontal) {
    if (cell.y == 0) return;
    const auto columns = static_cast<float>(LinesFor(itemCount, CellsIn(rect.Size().y, cell.y)));
    size.x = cell.x * columns + spacing.x * (columns - 1) + sizeOffset + padding.x + padding.z;
    position.x = 0;
  } else {
    if (cell.x == 0) return;
    const auto rows = static_cast<float>(LinesFor(itemCount, CellsIn(rect.Size().x, cell.x)));
    size.y = cell.y * rows + spacing.y * (rows - 1) + sizeOffset + padding.y + padding.w;
    position.y = 0;
  }
  rect.SetSizeDelta(size);
  rect.SetAnchoredPosition(position);
  StopList(rect);
}

void UI_Helper::ResetGridLayoutSize(GridGroup* targetGrid) {
  ResetGridLayoutSize(targetGrid, true, true);
}

void UI_Helper::ResetGridLayoutSize(GridGroup* targetGrid, bool bSetX, bool bSetY) {
  if (!targetGrid) return;
  const Vector2 cell = targetGrid->CellSize(), spacing = targetGrid->Spacing();
  if (cell.x == 0 || cell.y == 0) return engine::Log::Warning("targetGrid.cellSize.x or .y should not be 0!");
  RectTransform& rect = targetGrid->GetRect();
  const engine::Vector4& padding = targetGrid->Padding();
  const int32_t count = CountActive(*targetGrid);

  int32_t columns = targetGrid->ConstraintCount(), rows = columns;
  if (targetGrid->GetConstraint() == GridGroup::Constraint::Rows) {
    columns = LinesFor(count, rows);
  } else {
    if (targetGrid->GetConstraint() == GridGroup::Constraint::Flexible)
      columns = CellsIn(rect.Size().x - padding.x - padding.z + spacing.x, cell.x + spacing.x);
    rows = LinesFor(count, columns);
  }

  // A side that stretches with the parent keeps doing so.
  const Vector2 stretch = rect.AnchorMax() - rect.AnchorMin();
  Vector2 size = rect.SizeDelta();
  if (bSetX)
    size.x = stretch.x != 0
                 ? 0
                 : (cell.x + spacing.x) * static_cast<float>(columns) - spacing.x + padding.x + padding.z;
  if (bSetY)
    size.y = stretch.y != 0
                 ? 0
                 : (cell.y + spacing.y) * static_cast<float>(rows) - spacing.y + padding.y + padding.w;
  rect.SetSizeDelta(size);
}

// ---------------------------------------------------------------- rows and columns

static float LengthOf(engine::LineGroup& layout, float Vector2::* side) {
  float length = 0;
  const auto& children = layout.GetRect().Children();
  for (const engine::Transform* child : children) {
    if (!child->Owner()->ActiveInHierarchy()) continue;
    if (const RectTransform* area = child->Owner()->GetRect()) length += area->SizeDelta().*side;
    if (child != children.back()) length += layout.Spacing();
  }
  return length;
}

void UI_Helper::ResetVerticalLayoutSize(engine::VerticalGroup* targetLayout, bool resetPosY) {
  if (!targetLayout) return;
  RectTransform& rect = targetLayout->GetRect();
  const float padding = targetLayout->Padding().y + targetLayout->Padding().w;
  rect.SetSizeDelta({rect.SizeDelta().x, padding + LengthOf(*targetLayout, &Vector2::y)});
  const engine::Vector3 position = rect.LocalPosition();
  if (!resetPosY) return;
  rect.SetLocalPosition({position.x, 0, position.z});
  StopList(rect);
}

void UI_Helper::ResetHorizontalLayoutSize(engine::HorizontalGroup* targetLayout, bool resetPosX) {
  if (!targetLayout) return;
  RectTransform& rect = targetLayout->GetRect();
  const float padding = targetLayout->Padding().x + targetLayout->Padding().z;
  rect.SetSizeDelta({padding + LengthOf(*targetLayout, &Vector2::x), rect.SizeDelta().y});
  const engine::Vector3 position = rect.LocalPosition();
  if (!resetPosX) return;
  rect.SetLocalPosition({0, position.y, position.z});
  StopList(rect);
}

// ---------------------------------------------------------------- other rectangles

void UI_Helper::ResetRectTransformSize(RectTransform* rectTran, bool bSetX, bool bSetY) {
  if (!rectTran) return;
  const Vector2 size = rectTran->SizeDelta();
  Vector2 needed;
  for (const engine::Transform* child : rectTran->Children()) {
    const RectTransform* area = child->Owner()->GetRect();
    if (!area || !child->Owner()->ActiveSelf()) continue;
    needed.x = std::max(needed.x, size.x * area->AnchorMax().x + area->OffsetMax().x);
    needed.y = std::max(needed.y, -area->OffsetMin().y - size.y * (area->AnchorMin().y - 1));
  }
  rectTran->SetSizeDelta({bSetX ? needed.x : size.x, bSetY ? needed.y : size.y});
}

void UI_Helper::ResetVerticalContentSizeFilter(SceneObject* go) {
  if (const auto fitter = go ? go->Get<engine::ContentFitter>() : nullptr) fitter->FitVertically();
}

void UI_Helper::ResetParentSizeByChild(SceneObject* child, float padding, bool isHorizontal,
                                       SceneObject* parent) {
  const RectTransform* area = child ? child->GetRect() : nullptr;
  if (!area) return;
  if (!parent && area->Parent()) parent = area->Parent()->Owner();
  RectTransform* around = parent ? parent->GetRect() : nullptr;
  if (!around) return;
  if (isHorizontal)
    around->SetWidth(area->Size().x + padding);
  else
    around->SetHeight(area->Size().y + padding);
}

void UI_Helper::ResizeFitter(RectTransform* kTarget) {
  if (const auto fitter = kTarget ? kTarget->Get<UI_FitterByOther>() : nullptr) fitter->Fitter();
}
