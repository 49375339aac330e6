#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/lua/LuaTable.h"
#include "engine/scene/SceneObject.h"
#include "ui/helpers/UI_TextThousandsSeparator.h"

namespace engine {
class Button;
class Camera;
class Canvas;
class GridGroup;
class HorizontalGroup;
class Image;
class InputField;
class Material;
class ScrollView;
class Sequence;
class Text;
class Texture;
class TextureImage;
class VerticalGroup;
}  // namespace engine
namespace Protocol {
enum class ActionType : int32_t;
struct ST_CharSimpleInfo;
struct ST_Vector4Int_PB;
}  // namespace Protocol
class RD_Gfx;

// What screens share. A missing object or component is passed over. "Below" an object means the object itself
// and all active ones under it.
struct UI_Helper {
  using Reward = Protocol::ST_Vector4Int_PB;  // X: its kind, a VectorType; Y: the id within the kind

  // ---- Currencies, rewards and attributes by their ids; empty texts and 0 for unknown ones
  // (UI_Helper_Lookups.cpp)

  // Reads what is shown of them out of the game tables.
  static void InitStatic();
  static std::string GetCashIconName(int32_t cashType);
  static std::string GetCashName(int32_t cashType);
  static int32_t GetCashQuality(int32_t iCashType);
  static bool ContainsBuildingFuncTitle(const std::string& kKey);
  static int32_t GetBuildingFuncKeyID(const std::string& kKey);
  static std::optional<std::string> GetBuildingFuncDesc(const std::string& kKey);
  static std::string GetIconByVector4(const Reward& kVector4);
  static std::string GetNameByVector4(const Reward& kVector4);
  // In the colour of a rank from 1 to 6.
  static std::string FomartQualityColorText(const std::string& kText, int32_t iRank);

  static inline std::string m_kInvalidString = "xx";
  static inline std::string m_kInvalidInfo = "unKnown";
  static inline std::string m_kInvalidIconName = "2-action-help";
  static inline std::string m_kInvalidTextureName = "icon_Set up_noicon";

  // ---- The main city's screen, whose script knows where things are (UI_Helper_MainScreen.cpp)

  // Where gained things fly to. The zero point while the screen isn't open.
  static engine::Vector3 GetMainUIIconPosition(int32_t cashType);
  static engine::Vector3 GetMainUIIconPosition(const Reward& tar);
  static engine::Ref<engine::SceneObject> GetMainUIIconGameObject(const Reward& tar);
  // None when there is no such function.
  static engine::LuaFunction CallMainUIFunc(const std::string& funcName);

  // ---- Times and amounts as texts (UI_Helper_Numbers.cpp)

  // "01:01:01", "01d 01:01:01"; empty for no time or less.
  static std::string GetTimeString(float leftTime);
  // Days, hours and minutes in the player's language.
  static std::string GetTimeStringLanguage(float leftTime);
  // In the largest unit that is full: "2h".
  static std::string GetServerProtectionTime(float leftTime);
  // "1.234K"
  static std::string GetItemDesCount(float iAssetCount);
  // With one decimal at most, cut: "1.9M".
  static std::string GetAssetCount(uint64_t iAssetCount);
  static std::string GetAssetCount(double fAssetCount);  // what is below 0 counts as 0
  static std::string ParseValueToString(float fValue);
  // A text that is no number, or is abbreviated already, stays as it is.
  static std::string FormatText(const std::string& kContent, UI_TextThousandsSeparator::ShowType eType);
  static std::string FormatText(const std::string& kContent, int32_t iType);
  static std::string FormatText(int64_t iContent, int32_t iType);

  // Scripts put texts of times together here: a number has two digits at least.
  static void AppendTimeInt(int32_t value);
  static void AppendTimeChar(char16_t ch);
  static inline std::string sStringBuilder;
  static inline std::vector<char16_t> m_buffer = std::vector<char16_t>(64);  // the last number
  static inline int32_t m_bufferPos = 0;                                     // and its length

  // ---- Values out of texts (UI_Helper_Values.cpp)

  // "FF8800", "#FF8800" or "0xFF8800"; black for a text of another length or beginning. Throws
  // std::invalid_argument for digits that are none.
  static engine::Color StringToColor(std::string_view colorStr);
  // (1, 1, 1) for anything but three numbers, and zeros for anything but four.
  static engine::Vector3 StringToVec3(std::string_view str, char spl);
  static engine::Vector4 StringToVec4(std::string_view str, char spl);
  static float StringToFloat(std::string_view str);  // 0 for anything else

  // ---- Texts that must fit their widgets; lengths count 16-bit units (UI_Helper_Texts.cpp)

  static std::string GetColorHexStr(engine::Text* text);
  static int32_t GetStrLength(std::string_view str);
  // As much of the text as fits the width, and how wide that is.
  static std::string GetStringWidthAdvance(engine::Text* text, const std::string& str, int32_t maxAdvance,
                                           int32_t& curAdvance);
  // Shows what fits, with the suffix where something was cut. The result always ends with the suffix.
  static std::string CutOffText(engine::Text* text, const std::string& str, const std::string& suffix);
  // A coloured run of a text, and what it colours.
  static constexpr const char* ColorHtmlRegex = R"(<color=.{1,2}[a-zA-Z\d]{6,8}>.*?</color>)";
  static constexpr const char* ColorHtmlCutOffRegex = R"((?<=<color=.{1,2}[a-zA-Z\d]{6,8}>).*?(?=</color>))";

  // ---- Sizes of what holds a varying number of things (UI_Helper_Layout.cpp)

  // Plays the cells' tweens one after the other, and sizes the grid for the active ones.
  static void ResetGridSize(engine::GridGroup* targetGrid, bool bHorizontal);
  // For so many cells, and moves it to its beginning.
  static void ResetGridSize(engine::GridGroup* targetGrid, bool bHorizontal, int32_t itemCount,
                            float sizeOffset);
  // By its constraint, for the active cells.
  static void ResetGridLayoutSize(engine::GridGroup* targetGrid);
  static void ResetGridLayoutSize(engine::GridGroup* targetGrid, bool bSetX, bool bSetY);
  // Around its active children.
  static void ResetRectTransformSize(engine::RectTransform* rectTran, bool bSetX, bool bSetY);
  // As long as its active children, and moved to the beginning of its parent if wanted.
  static void ResetVerticalLayoutSize(engine::VerticalGroup* targetLayout, bool resetPosY);
  static void ResetHorizontalLayoutSize(engine::HorizontalGroup* targetLayout, bool resetPosX);
  static void ResetVerticalContentSizeFilter(engine::SceneObject* go);
  // No parent: the one that the child has.
  static void ResetParentSizeByChild(engine::SceneObject* child, float padding, bool isHorizontal,
                                     engine::SceneObject* parent);
  static void ResizeFitter(engine::RectTransform* kTarget);

  // ---- Places on the screen, and scrolling to them (UI_Helper_Places.cpp)

  // So that the child of that index is the first one seen.
  static void SetVerticalLayoutPos(engine::VerticalGroup* layout, int32_t index);
  static void SetHorizontalLayoutPos(engine::HorizontalGroup* layout, int32_t index);
  // Scrolls smoothly until the item is in the centre.
  static void CenterOnItem(engine::ScrollView* scrollRect, engine::RectTransform* target);
  static float JumpToScrollRectChild(engine::RectTransform* kContent, engine::Transform* kChild);
  static engine::Vector3 GetItemPosition(bool bHorizontalOrVertical, int32_t iIndex, int32_t iRowNumber,
                                         int32_t iColumnNumber, engine::Vector2 kStartPos,
                                         engine::Vector2 kGap);
  static engine::Vector3 GetWidgetWorldPoint(engine::RectTransform* target);  // of its middle
  static engine::Vector3 GetWorldPointInWidget(engine::RectTransform* target,
                                               const engine::Vector3& worldPoint);
  static engine::Rect RectTransformToScreenSpace(engine::RectTransform* transform);
  static engine::Rect GetScreenCoordinates(engine::RectTransform* uiElement);  // in pixels
  // The camera "2DUICamera" that shows the screens, or none.
  static engine::Ref<engine::Camera> Camera2D();
  static inline engine::Vector2 ScreenCenter;  // in pixels, as the game started

  // ---- Effects (UI_Helper_Effects.cpp). Those that attach one give its id, -1 when there is no such effect.

  // Plays for that many seconds, or until it is given back when they are less than 0.001. None, with an error
  // in the log, when there is no such effect.
  static engine::Ref<RD_Gfx> AllocGFX(const std::string& prefabName, engine::Transform* parentTran,
                                      float playTime, bool resetTransform);
  static void DeallocGFX(RD_Gfx* gfx);
  // For so long as the process time is below the given one, if it ends by itself.
  static int32_t AttachGfx(const std::string& kGfxName, engine::Transform* kParent,
                           const engine::Vector3& kPosition, const engine::Vector3& kScale,
                           const engine::Vector3& kRotation, bool bAutoDesctory, double fDesctoryTime,
                           int32_t eLayer, float fPlaySpeed);
  static int32_t AttachGfxInUI(const std::string& kGfxName, engine::Transform* kParent,
                               const engine::Vector3& kPosition, const engine::Vector3& kScale,
                               const engine::Vector3& kRotation, bool bAutoDesctory, double fDesctoryTime,
                               bool IsAboveUI, float fPlaySpeed);
  // A number in the world, for a second.
  static int32_t AllocGfxUE(const std::string& kResName, const engine::Vector3& kWorldPos,
                            int32_t nEventParam, const engine::Vector3& Scale);
  static void UnAttachGfx(int32_t iGfxID);
  // Draws it right above the canvas on which the parent lies.
  static void SetAboveUI(RD_Gfx* kGfx, engine::Transform* kParent) { SetAboveUI(kGfx, kParent, 0); }
  static void SetAboveUI(RD_Gfx* kGfx, engine::Transform* kParent, int32_t kLayerDelta);
  static void SetCanvasSortingOrderDelta(engine::Canvas* tarCanvas, engine::SceneObject* parentNode,
                                         int32_t delta);

  // ---- Textures out of their pool, and players' pictures (UI_Helper_Textures.cpp)

  // The texture itself, shared by all who take it.
  static engine::Ref<engine::Texture> AllocTexture(const std::string& kName);
  static void DeallocTexture(engine::Texture* kTexture);
  static void SetTexture(engine::TextureImage* tar, const std::string& kName, bool isForce);
  static void DownLoadPlayerHeadTexture(engine::TextureImage* kTexture, const std::string& kHeadURL);
  static void SetPlayerInfo(const Protocol::ST_CharSimpleInfo* playerData, engine::Text* nameText,
                            engine::TextureImage* headIcon, engine::TextureImage* headBox);
  static engine::Ref<engine::Texture> LoadCityTex(const std::string& kTexName);
  static engine::Ref<engine::Material> LoadCityMat(const std::string& kMatName);

  // ---- Looks of widgets (UI_Helper_Looks.cpp)

  enum class ButtonType {
    BT_NORMAL_BLUE = 1,
    BT_NORMAL_GREEN = 2,
    BT_NORMAL_RED = 3,
    BT_NORMAL_VIOLET = 4,
    BT_NORMAL_YELLOW = 5,
    BT_OTHER = 10  // keeps its sprite
  };

  static void SetActive(engine::SceneObject* go, bool state);
  static bool GetActive(engine::SceneObject* go);
  static engine::Ref<engine::SceneObject> FindRecursiveUI(engine::Transform* kParent,
                                                          const std::string& kPath);
  // "HorizontalScrollSnap" or "HorizontalLayoutGroup".
  static void AddComponent(engine::SceneObject* obj, const std::string& compStr);
  static void SetGrey(engine::SceneObject* go);
  static void SetColorFul(engine::SceneObject* go);
  static void SetImageColor(engine::Image* image, const std::string& colorStr);  // "#RRGGBB"
  // Whether it can be pressed. One that can't is grey, its texts have the colour.
  static void SetButtonState(engine::Button* kButton, bool bState);
  static void SetButtonState(engine::Button* kButton, bool bState, ButtonType eType);
  static void SetButtonState(engine::Button* kButton, const engine::Vector4& color);
  static void SetButtonState(engine::Button* kButton, bool bState, ButtonType eType,
                             const engine::Vector4& color);
  // Of the texts below with that name, or of all. The colour, if any, is for all of them.
  static void SetChildText(engine::SceneObject* go, std::optional<std::string> textName,
                           const std::string& text, std::optional<std::string> colorStr);
  static void SetInputFieldDefaultText(engine::InputField* kInput, const std::string& kDefaultText);

  // ---- Screens that scripts build, the world and the device (UI_Helper_Bridges.cpp)

  // Lets new players choose a name. False when they have done so, or can't now.
  static bool ShowChangeNameFirst();
  // What the player was given.
  static void ShowGetItemWindow(const std::vector<std::shared_ptr<Reward>>& itemList, bool bOnMianui);
  // Shows the title of an entry of the world map again.
  static void OnMapActionClose(uint64_t entryID);
  // What can be done with a march.
  static void OpenMapAction(uint64_t gActionID);
  static bool IsStatue();  // whether one is selected in the city
  static std::vector<Protocol::ActionType> ValideActionTypeList() { return {}; }
  static void ShowSceneLoaderBackGround();
  static bool IsInEditor() { return false; }
  static bool IsBangScreen() { return false; }
  // In pixels. Keyboards of desktops cover nothing of the screen.
  static int32_t GetSystemKeyboardHeight() { return 0; }

  // ---- Tweens that are set up in a layout, after so many seconds (UI_Helper_Tweens.cpp)
  static void PlayTween(engine::SceneObject* obj, float delay);       // the object's own
  static void PlayChildTween(engine::SceneObject* obj, float delay);  // the first one below
  static void KillTween(engine::SceneObject* obj);
  // Plays all tweens of that id below the object.
  static void PlayTweenByName(engine::SceneObject* obj, float delay, const std::string& name);
  static void PlayChildTweenByName(engine::SceneObject* obj, float delay, const std::string& name) {
    PlayTweenByName(obj, delay, name);
  }
  // The cells of a grid one after the other; the first one's delay is the time between two.
  static void PlayTweenForLoopScroll(engine::SceneObject* obj, float delay);
  static void TweenAnimationPlayLua(engine::SceneObject* go, bool bForward);

  // ---- Sequences that are set up in a layout
  static void SetColorForEvent(engine::SceneObject* obj, const engine::Color& from, const engine::Color& to);
  static void _PlaySequence(engine::SceneObject* obj);  // the object's own
  static void _PlayChildSequence(engine::SceneObject* obj);
  static engine::Task PlayerSequence(engine::Ref<engine::SceneObject> obj, float delay);
  static engine::Task PlayerChildSequence(engine::Ref<engine::SceneObject> obj, float delay);
  // The root of the game waits, so the object may be inactive meanwhile.
  static void PlaySequence(engine::SceneObject* obj, float delay);
  static void PlayChildSequence(engine::SceneObject* obj, float delay);
  static void PlaySequenceNoDelay(engine::SceneObject* obj);  // all below
  static void StopSequence(engine::SceneObject* obj);
  static void StopChildSequence(engine::SceneObject* obj);
  static void ClearSequenceSnapshots(engine::Sequence* sequence);

 private:
  static engine::Held<engine::Material> m_kUIGrey;
};
void Describe(engine::Class<UI_Helper>& type);
