#include "app/lua/ScriptsFixture.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "ui/ScreenStage.h"
#include "ui/widgets/InlineText.h"

namespace {

using engine::SceneObject;

// A screen of the content whose script listens to its widgets.
constexpr const char* letter = R"({
  "rect": {"SizeDelta": [800, 600]},
  "components": [
    {"$class": "LC_LuaComponent", "m_kLuaFileName": "ui/letter"},
    {"$class": "InlineManager"}],
  "children": [
    {"name": "Faces", "rect": {}, "components": [
      {"$class": "SpriteGraphic", "m_spriteAsset": {"$asset": "Faces"}}]},
    {"name": "Text", "rect": {"AnchoredPosition": [0, 100], "SizeDelta": [600, 50]}, "components": [
      {"$class": "InlineText", "FontSize": 30, "Content": "[-1#<&tileid=5>Go] [#smile]",
       "m_kHreColor": [0.79, 0.64, 0.36]}]},
    {"name": "Terms", "rect": {"AnchoredPosition": [0, -100]},
     "components": [
       {"$class": "UnderLineBtn", "TheBtnText": {"$ref": "Terms/Label"}, "TheUnderLine": {"$ref": "Terms/Line"}},
       {"$class": "UI_PointerEventListener"}],
     "children": [
       {"name": "Label", "rect": {"AnchorMin": [0, 0], "AnchorMax": [1, 1]}, "components": [{"$class": "Text"}]},
       {"name": "Line", "rect": {"AnchorMin": [0, 0], "AnchorMax": [1, 0]}, "components": [{"$class": "Image"}]}]}]
})";

constexpr const char* faces = R"({"$class": "SpriteAsset", "ID": 0, "listSpriteGroup": [
  {"tag": "smile", "size": 30, "listSpriteInfor": [{"uv": [[0, 1], [1, 1], [1, 0], [0, 0]]}]}]})";

struct WidgetTemplates : ScriptsFixture {
  void Tap(engine::Vector2 point) {
    input.Press(point);
    app.Step(0.1f);
    input.Release();
    app.Step(0.1f);
    app.Step(0.1f);
  }

  engine::Screen screen{engine::Screen::Kind::OffScreen, 800, 600};
  engine::Input input;
  engine::Ui ui{0};  // taps count at once
};

TEST_F(WidgetTemplates, TellTheirScriptsWhatHappens) {
  Open("lua/lua.lab", {{"lua_Global.lua", "told = ''"}});
  Open("lua/lua_ui.lab", {{"letter.lua", R"(
    local Letter = {}
    function Letter:Start(root)
      local function listen(object, event, data)
        told = told .. event .. ":" .. tostring(data.hrefStr or object.Name) .. " "
        if data.HreInfoData then told = told .. data.HreInfoData.name .. " " end
        if data.PointerEventData then told = told .. data.PointerEventData.position.x .. " " end
      end
      for _, name in ipairs{"Text", "Terms"} do
        root:Get("LC_LuaComponent"):AddEventListener(root:GetTransform():Child(name).Owner, listen)
      end
      root:GetTransform():Child("Terms").Owner:Get("UnderLineBtn").BtnText = "Terms of use"
    end
    return Letter)"}});
  engine::BundleWriter("letter.bd")
      .Add("Faces", "data", faces)
      .Add("Letter", "template", letter)
      .Save(folder / "letter.bd");
  const auto bundle = engine::Bundle::Open(folder / "letter.bd");
  SceneObject& made = SceneObject::Copy(*bundle->Load<SceneObject>("Letter"),
                                        &ScreenStage::NewCanvas("canvas", 0).GetTransform());
  app.Step(0.1f);
  app.Step(0.1f);
  EXPECT_THAT(log, testing::IsEmpty());

  const auto text = made.GetBelow<InlineText>();
  ASSERT_EQ(text->pro_HrefInfoList().size(), 1u);
  const engine::Rect link = text->pro_HrefInfoList()[0]->boxes.at(0);
  Tap(engine::Vector2{400, 400} + link.Center());
  EXPECT_EQ(made.GetBelow<SpriteGraphic>()->Mesh().vertices.size(), 4u);
  Tap({400, 200});
  EXPECT_EQ(LC_LuaManager::Instance()->LuaState()->Globals().Get<std::string>("told"),
            "HrefText_onClick:tileid=5 Go UI_PointerEventListener_Enter:Terms 400 Button_onClick:Terms ");
}

}  // namespace
