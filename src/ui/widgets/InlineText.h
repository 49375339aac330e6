#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/events/PointerEvents.h"
#include "engine/ui/events/WidgetEvent.h"
#include "engine/ui/text/Text.h"
#include "ui/widgets/InlineManager.h"

// A text with pictures and links, written as tags: "[2#smile]" is the picture "smile" of sheet 2, which the
// InlineManager above draws, and "[-1#<&id=5>Go]" a link named "Go" with a parameter. Without such a manager
// the tags show as they are.
class InlineText : public engine::Text, public engine::PointerClickHandler {
 public:
  struct HrefInfo {
    std::string m_kParamStr;  // "id=5"
    int32_t id = 0;
    // Among the vertices: four for each unit of the text that is laid out.
    int32_t startIndex = 0, endIndex = 0;
    std::string name;
    std::vector<std::string> hreParams;
    std::vector<engine::Rect> boxes;  // one for each line, in the text's space

    bool Contains(engine::Vector2 point) const;
    friend void Describe(engine::Class<HrefInfo>& type);
  };
  using HrefClickEvent = engine::WidgetEvent<std::shared_ptr<HrefInfo>>;

  // Looks for the manager if there was none, and lays the text out anew.
  void ActiveText();
  // For links to places, or to reports. Counts from the next change of the text on.
  void SetHrefColor(bool bBattleReport, bool bLocation);

  bool pro_NormalText() const { return m_bNormalText; }  // there is something besides tags
  bool pro_Expression() const { return m_bExpression; }  // there are pictures
  const std::vector<std::shared_ptr<HrefInfo>>& pro_HrefInfoList() const { return _ListHrefInfos; }
  const std::u16string& OutputText() const { return _OutputText; }  // what is laid out

  HrefClickEvent OnHrefClick;
  engine::Color m_kHreColor{0, 0, 1, 1}, m_kHreLineColor{0, 0, 1, 1};

  // The links under a point on the screen, which the camera shows.
  std::vector<std::shared_ptr<HrefInfo>> LinksAt(const engine::PointerEvent& event) const;

  void MarkVertices() override;
  float PreferredWidth() const override;
  float PreferredHeight() const override;
  void OnPointerClick(engine::PointerEvent& event) override;

 private:
  friend void Describe(engine::Class<InlineText>& type);

  void OnEnabled() override { MarkVertices(); }
  void OnStarted() override { ActiveText(); }
  void OnDisabled() override;  // its pictures go with it
  void BuildMesh(engine::UiMesh& mesh) override;

  void Rewrite();
  void AddLink(int32_t id, std::u16string_view tag);
  bool AddSprite(int32_t id, std::u16string_view tag);
  void PlaceSprites(const std::vector<engine::PaintVertex>& vertices, float unit);
  void MeasureLink(HrefInfo& link, const std::vector<engine::PaintVertex>& vertices, float unit) const;
  void AddUnderlines(engine::UiMesh& mesh);

  engine::Ref<InlineManager> _InlineManager;
  std::u16string _OutputText;
  std::map<size_t, SpriteTagInfo> _SpriteInfo;                    // by the first vertex of their places
  std::map<int32_t, std::vector<SpriteTagInfo>> _DrawSpriteInfo;  // by sheets, as the manager knows them
  std::vector<std::shared_ptr<HrefInfo>> _ListHrefInfos;
  bool m_bNormalText = false;
  bool m_bExpression = false;
};
