#include "ui/widgets/InlineText.h"

#include <algorithm>
#include <utility>

#include "chat/public/ChatMarkup.h"
#include "chat/public/LC_ChatController.h"
#include "engine/codecs/Text.h"
#include "engine/codecs/Unicode.h"
#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Ui.h"
#include "render/RD_Helper.h"

using engine::PaintVertex;
using engine::ToUtf16;
using engine::ToUtf8;
using engine::Vector2;

void InlineText::ActiveText() {
  SetIsRich(true);
  SetAlignsByGeometry(true);
  if (!_InlineManager) _InlineManager = Owner()->GetAbove<InlineManager>();
  MarkVertices();
  MarkLayout();
}

void InlineText::OnDisabled() {
  for (const auto& [id, sprites] : std::exchange(_DrawSpriteInfo, {}))
    if (_InlineManager) _InlineManager->RemoveTextInfo(id, *this);
}

void InlineText::SetHrefColor(bool /*bBattleReport*/, bool bLocation) {
  m_kHreColor = m_kHreLineColor =
      bLocation ? LC_ChatController::m_kLocationReportColor : LC_ChatController::m_kBattleReportColor;
}

// ---------------------------------------------------------------- tags

namespace {

std::u16string Without(std::u16string text, std::u16string_view part) {
  for (size_t at = 0; (at = text.find(part, at)) != std::u16string::npos;) text.erase(at, part.size());
  return text;
}

}  // namespace

void InlineText::MarkVertices() {
  Rewrite();  // first: who hears of it may ask for the size
  Text::MarkVertices();
}

void InlineText::Rewrite() {
  _SpriteInfo.clear();
  _ListHrefInfos.clear();
  _OutputText.clear();
  m_bNormalText = m_bExpression = false;
  const std::u16string_view text = Units();
  size_t copied = 0, inTags = 0;
  if (_InlineManager) {
    for (auto found = markup::FindInlineTag(text, 0); found;
         found = markup::FindInlineTag(text, found->end)) {
      const auto& tag = *found;
      inTags += tag.end - tag.start;
      const size_t length = _OutputText.size();
      _OutputText += text.substr(copied, tag.start - copied);
      if (tag.id < 0)
        AddLink(tag.id, tag.content);
      else if (!AddSprite(tag.id, tag.content)) {
        _OutputText.resize(length);  // it stays as it was typed
        continue;
      }
      copied = tag.end;
    }
    m_bNormalText = inTags < text.size();
    m_bExpression = !_SpriteInfo.empty();
  }
  _OutputText += text.substr(copied);
}

void InlineText::AddLink(int32_t id, std::u16string_view tag) {
  auto link = std::make_shared<HrefInfo>();
  std::u16string name(tag);
  if (const std::u16string_view block = markup::FindParameters(tag); !block.empty()) {
    name = Without(name, block);
    link->hreParams.push_back(ToUtf8(Without(Without(std::u16string(block), u"<&"), u">")));
    const size_t start = tag.find(u"<&") + 2, end = tag.find(u'>');
    if (end > start) link->m_kParamStr = ToUtf8(tag.substr(start, end - start));
  }
  _OutputText += u"<color=" + ToUtf16(RD_Helper::ConvertColorHx16(m_kHreColor)) + u">";
  link->startIndex = static_cast<int32_t>(_OutputText.size() * 4);
  _OutputText += u"[" + name + u"]";
  link->endIndex = static_cast<int32_t>(_OutputText.size() * 4) - 2;
  _OutputText += u"</color>";
  link->id = -id;
  link->name = ToUtf8(name);
  _ListHrefInfos.push_back(std::move(link));
}

bool InlineText::AddSprite(int32_t id, std::u16string_view tag) {
  SpriteTagInfo sprite{id, ToUtf8(tag), {}, {}};
  const SpriteInforGroup* group = _InlineManager->FindGroup(id, sprite._Tag);
  if (!group) return false;
  std::copy_n(group->listSpriteInfor.front().uv.begin(), 4, sprite._UV.begin());
  _SpriteInfo.emplace(_OutputText.size() * 4, std::move(sprite));
  _OutputText +=
      ToUtf16("<quad size=" + engine::ToText(group->size) + " width=" + engine::ToText(group->width) +
              " height=" + engine::ToText(group->height) + " />");
  return true;
}

// ---------------------------------------------------------------- geometry

float InlineText::PreferredWidth() const {
  return engine::TextGenerator::PreferredWidth(_OutputText, Settings({})) / PixelsPerUnit();
}

float InlineText::PreferredHeight() const {
  const float scale = PixelsPerUnit();
  return engine::TextGenerator::PreferredHeight(_OutputText, Settings({GetRect().Size().x * scale, 0})) /
         scale;
}

void InlineText::BuildMesh(engine::UiMesh& mesh) {
  const std::vector<PaintVertex>& vertices = Generate(_OutputText);
  AddQuads(vertices, mesh);
  const float unit = 1 / PixelsPerUnit();
  PlaceSprites(vertices, unit);
  for (const auto& link : _ListHrefInfos) MeasureLink(*link, vertices, unit);
  AddUnderlines(mesh);
}

void InlineText::PlaceSprites(const std::vector<PaintVertex>& vertices, float unit) {
  const auto former = std::exchange(_DrawSpriteInfo, {});
  for (auto& [first, sprite] : _SpriteInfo) {
    for (size_t corner = 0; corner < 4; ++corner)
      sprite._Pos[corner] = vertices[first + corner].position * unit;
    _DrawSpriteInfo[sprite._ID].push_back(sprite);
  }
  if (!_InlineManager) return;
  for (const auto& [id, sprites] : former)
    if (!_DrawSpriteInfo.contains(id)) _InlineManager->RemoveTextInfo(id, *this);
  for (const auto& [id, sprites] : _DrawSpriteInfo) _InlineManager->UpdateTextInfo(id, *this, sprites);
}

// One box for each line that it stands on.
void InlineText::MeasureLink(HrefInfo& link, const std::vector<PaintVertex>& vertices, float unit) const {
  link.boxes.clear();
  const auto& lines = Generator().Lines();
  int formerLine = -1;
  Vector2 low, high;
  const auto close = [&] {
    if (formerLine >= 0) link.boxes.push_back({low.x, low.y, high.x - low.x, high.y - low.y});
  };
  for (int i = link.startIndex; i < link.endIndex + 2; ++i) {
    const int line = Generator().LineOf(i / 4);
    if (lines[line].isHidden) break;
    const auto point = static_cast<Vector2>(vertices[i].position * unit);
    if (line != formerLine) {
      close();
      formerLine = line;
      low = high = point;
    }
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
  }
  close();
}

void InlineText::AddUnderlines(engine::UiMesh& mesh) {
  if (_ListHrefInfos.empty()) return;
  engine::TextGenerator line;
  line.Generate(u"_", Settings());
  const float height = 0.2f * static_cast<float>(FontSize());
  const std::vector<PaintVertex>& ink = line.Vertices();
  // Its ends are soft, and the clear pixel above it keeps the line off the letters.
  const float middle = (ink[0].uv.x + ink[1].uv.x) / 2;
  const float clear = (ink[0].uv.y - ink[3].uv.y) / (ink[0].position.y - ink[3].position.y);
  for (const auto& link : _ListHrefInfos)
    for (const engine::Rect& box : link->boxes) {
      const Vector2 places[] = {{box.Left(), box.y + height},
                                {box.Right(), box.y + height},
                                {box.Right(), box.y},
                                {box.Left(), box.y}};
      PaintVertex corners[4];
      for (size_t i = 0; i < 4; ++i)
        corners[i] = {
            places[i], {middle, ink[i].uv.y + (i < 2 ? clear : 0)}, engine::PaintColor(m_kHreLineColor)};
      mesh.AddQuad(corners);
    }
}

// ---------------------------------------------------------------- links

bool InlineText::HrefInfo::Contains(Vector2 point) const {
  return std::ranges::any_of(boxes, [&](const engine::Rect& box) { return box.Contains(point); });
}

std::vector<std::shared_ptr<InlineText::HrefInfo>> InlineText::LinksAt(
    const engine::PointerEvent& event) const {
  std::vector<std::shared_ptr<HrefInfo>> hit;
  Vector2 point;
  if (engine::ScreenToLocal(GetRect(), event.position, event.camera.Get(), point))
    std::ranges::copy_if(_ListHrefInfos, std::back_inserter(hit),
                         [&](const auto& link) { return link->Contains(point); });
  return hit;
}

void InlineText::OnPointerClick(engine::PointerEvent& event) {
  const auto links = LinksAt(event);
  if (!links.empty()) OnHrefClick.Raise(links.front());
}

void Describe(engine::Class<InlineText::HrefInfo>& type) {
  using T = InlineText::HrefInfo;
  type.Scriptable()
      .Field<&T::m_kParamStr>()
      .Field<&T::id>()
      .Field<&T::startIndex>()
      .Field<&T::endIndex>()
      .Field<&T::name>()
      .Field<&T::hreParams>()
      .Field<&T::boxes>();
}

void Describe(engine::Class<InlineText>& type) {
  using T = InlineText;
  type.Base<engine::Text>()
      .Scriptable()
      .Field<&T::m_kHreColor>()
      .Field<&T::m_kHreLineColor>()
      .Field<&T::OnHrefClick>()
      .Property<&T::pro_NormalText>()
      .Property<&T::pro_Expression>()
      .Property<&T::pro_HrefInfoList>()
      .Method<&T::ActiveText>()
      .Method<&T::SetHrefColor>()
      .Method<&T::OnPointerClick>();
}
