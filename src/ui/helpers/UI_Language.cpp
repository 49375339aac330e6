#include "ui/helpers/UI_Language.h"

#include "app/lua/LC_LuaHelper.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

using engine::Concat;
using engine::Ref;
using engine::SceneObject;

template <class T>
static void FindLabels(const SceneObject& root, std::vector<Ref<T>>& labels, std::vector<int32_t>& ids) {
  labels.clear();
  ids.clear();
  for (const Ref<T>& label : root.GetAllBelow<T>(true)) {
    const std::string& text = label->Content();
    if (!text.starts_with("id:")) continue;
    const auto id = engine::ParseNumber<int32_t>(std::string_view(text).substr(3));
    if (id == 0) {
      engine::Log::Error(Concat("Language ID Error in ", label->Owner()->Name()));
      continue;
    }
    labels.push_back(label);
    ids.push_back(id);
  }
}

// Looking for labels while the game runs takes time; the layout should list them.
static void ReportMissingList(const SceneObject& object) {
  std::string names = object.Name();
  const engine::Transform* above = object.GetTransform().Parent();
  for (int i = 0; i < 2; ++i, above = above ? above->Parent() : nullptr)
    names += "-" + (above ? above->Owner()->Name() : std::string());
  engine::Log::Error("需要在游戏运行前调用 初始化 language-" + names);
}

template <class T>
static void Start(T& component) {
  if (component.m_LangeuageTextList.empty()) {
    ReportMissingList(*component.Owner());
    component.Refresh();
  }
  component.SetLanguage();
}

template <class T, class Set>
static void Translate(const std::vector<Ref<T>>& labels, const std::vector<int32_t>& ids, Set set) {
  for (size_t i = 0; i < labels.size() && i < ids.size(); ++i)
    if (labels[i]) set(ids[i], labels[i].Get());
}

void UI_Language::OnStarted() {
  Start(*this);
}
void UI_Language::Refresh() {
  FindLabels(*Owner(), m_LangeuageTextList, m_LanguageIntList);
}
void UI_Language::SetLanguage() {
  Translate(m_LangeuageTextList, m_LanguageIntList, LC_LuaHelper::SetLanguageText);
}

void UI_TextMeshLanguage::OnStarted() {
  Start(*this);
}
void UI_TextMeshLanguage::Refresh() {
  FindLabels(*Owner(), m_LangeuageTextList, m_LanguageIntList);
}
void UI_TextMeshLanguage::SetLanguage() {
  Translate(m_LangeuageTextList, m_LanguageIntList, LC_LuaHelper::SetLanguage3DText);
}

template <class T>
static void DescribeLabels(engine::Class<T>& type) {
  type.template Base<engine::Behaviour>()
      .template Field<&T::m_LangeuageTextList>("m_LangeuageTextList")
      .template Field<&T::m_LanguageIntList>("m_LanguageIntList")
      .template Method<&T::Refresh>("Refresh")
      .template Method<&T::SetLanguage>("SetLanguage");
}
void Describe(engine::Class<UI_Language>& type) {
  DescribeLabels(type);
}
void Describe(engine::Class<UI_TextMeshLanguage>& type) {
  DescribeLabels(type);
}
