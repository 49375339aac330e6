#pragma once

#include <string>

#include "engine/core/Callback.h"
#include "engine/scene/SceneObject.h"
#include "tutorial/recommended/LC_RecTutorialDefine.h"
#include "tutorial/story/LC_StoryTalkSection.h"
#include "ui/core/UI_Base.h"

namespace engine {
class Button;
class Image;
class Text;
class TextureImage;
}  // namespace engine
class LC_Building_Base;
class LC_RecTutorialBase;
class RD_Visible_Animator;
class UT_SimpleAnimation;

// The overlay on which guides draw. It shows one of three groups: the pointer, a talk, or an introduction,
// which is a talk beside a circle. The speaker stands before the camera for models.
class UI_System_RecommendTutorial : public UI_Base {
 public:
  using ClickDelegate = engine::Callback<void()>;
  enum class ArrowDirection { AD_DOWN = 1, AD_UP = 2, AD_LEFT = 3, AD_RIGHT = 4 };

  static constexpr const char* id = "UI_SYSTEM_RECOMMEND_TUTORIAL";
  static engine::Ref<UI_System_RecommendTutorial> Find();  // null while it isn't open

  void OnShow(const engine::Value::List& args) override;
  void OnClose() override;

  LC_RecTutorialBase* RecTutorial() const { return m_kRecTutorial; }
  void SetRecTutorial(LC_RecTutorialBase* kTutorial);
  // The pointer hides the other two.
  void SetMainNodeEnable(bool bEnable, bool bTalkNodeEnable, bool bIntroduceEnable);
  bool pro_NodeEnable() const { return m_bEnable; }
  bool pro_TalkEnable() const { return m_bTalkEnable; }

  // ---- The pointer

  void SetTargetUIObject(const engine::SceneObject& kTarget, engine::Vector2 kOffset, bool kShowBlock,
                         bool kShowArrow);
  void Set3DBuildingObject(const LC_Building_Base& kBuilding);
  void PlayAnimation(ArrowDirection eDirection);

  ClickDelegate m_kClickCallBack;  // a tap on the target

  // ---- Talks

  // In the talk's box, or else in the introduction's. The first callback gets the index of each further line;
  // the second one tells the end.
  void SetTalkTutorial(LC_StoryTalkSection::List kTalkList, engine::Callback<void(int32_t)> kContinue,
                       engine::Callback<void()> kSkip, bool bTalk, bool bLight, bool bModel);
  // Shows a copy of the target in a circle.
  void SetIntroduceCircle(const engine::SceneObject& kTarget, LC_RecTutorialDefine::CirclePositionType eType);
  void DestoryIntroduce();

  // ---- Bound in the layout

  void OnButtonFocus();
  void OnBgButtonClick();
  void OnTalkClick();    // the first tap shows the whole line, the next one goes on
  void TalkMaskClick();  // goes on

 private:
  friend void Describe(engine::Class<UI_System_RecommendTutorial>& type);

  void OnStep() override;
  bool _isTouchedBeside() const;
  void _placeFocus(const engine::Object& kTarget, const engine::Vector3& kPosition, engine::Vector2 kOffset,
                   engine::Vector2 kSize, bool bShowBlock) const;
  std::shared_ptr<LC_StoryTalkSection> _curSection() const;  // null after the last line
  void PlaySection();
  void _onModelLoaded(engine::Object* kObject);
  void _animate(AnimationName eAnimation);  // a plain model
  void SaveOldCameraParam();
  void ClearModel();

  // ---- Set by the layout
  engine::Ref<engine::SceneObject> m_kMainNode, m_kTalkNode, m_kIntroduceNode;
  engine::Ref<engine::SceneObject> m_kCover;  // over all but the guide; may be missing
  engine::Ref<engine::Transform> m_kFocusNode, m_kCopyNode;
  engine::Ref<engine::Button> m_kBlockButton;  // over the target; its image is the frame
  engine::Ref<engine::Image> m_kArrow, m_kEnCircle;
  engine::Ref<UT_SimpleAnimation> m_kTween;
  engine::Ref<engine::Text> m_kTalkName, m_kTalkContent, m_kIntroduceName, m_kIntroduceContent;
  engine::Ref<engine::TextureImage> m_kTalkHeroModel, m_kInHeroModel;

  engine::Ref<LC_RecTutorialBase> m_kRecTutorial;
  bool m_bEnable = false, m_bTalkEnable = false, m_bIntroduceEnable = false;
  double m_fCoveredUntil = 0;
  engine::Ref<engine::SceneObject> m_kTargetUIInstance;  // the copy in the circle

  LC_StoryTalkSection::List m_kTalkList;
  size_t m_CurSectionIndex = 0;
  engine::Callback<void(int32_t)> m_kContinueCallback;
  engine::Callback<void()> m_kSkipCallback;
  engine::Ref<engine::Text> m_kName, m_kContent;  // of the box in use
  engine::Ref<engine::TextureImage> m_kHeroModel;

  engine::Ref<engine::SceneObject> m_Model;
  int32_t m_AsyncTaskID = 0;  // while it is on its way
  std::string m_CurModelResName;
  bool m_bShowModel = true, m_bLight = false;
  engine::Ref<RD_Visible_Animator> m_Animator;
  double m_CreateTime = 0;      // of the line's animation
  float m_AnimationLength = 0;  // then the speaker idles
  const char* m_CurCameraCfg = "";
  // As they were before the first speaker.
  std::string m_SaveCameraCfg, m_SaveLightCfg;
  engine::Quaternion m_SaveRotation;  // of the node that holds the models
};
