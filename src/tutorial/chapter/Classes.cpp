#include "tutorial/chapter/Classes.h"

#include "tutorial/chapter/CA_Controller_Chapter.h"
#include "tutorial/chapter/Lc_Scene_Chapter.h"

void Describe(engine::Class<CA_Controller_Chapter>& type) {
  type.Base<CA_Controller_Base>().Method<&CA_Controller_Chapter::CameraMoveTo>("CameraMoveTo");
}

void Describe(engine::Class<Lc_Scene_Chapter>& type) {
  using T = Lc_Scene_Chapter;
  type.Base<LC_SceneBase>()
      .Field<&T::m_kChapterIndexUIList>("m_kChapterIndexUIList")
      .Field<&T::m_kClickFunc>("m_kClickFunc")
      .Method<&T::SetDefaultIndex>("SetDefaultIndex")
      .Method<&T::SetDifficulty>("SetDifficulty")
      .Method<&T::SelectChapter>("SelectChapter");
}

void RegisterChapterClasses() {
  engine::Register<CA_Controller_Chapter>("CA_Controller_Chapter");
  engine::Register<Lc_Scene_Chapter>("Lc_Scene_Chapter");
}
