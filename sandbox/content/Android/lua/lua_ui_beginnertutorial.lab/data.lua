-- The tables that tutorials, talks and cut scenes make for their screens.

function lua_UT_Helper.CreateTutorialForceData(forceType) return {forceType = forceType} end
function lua_UT_Helper.CreateTutorialSectionTable(section, onTap) return {section = section, onTap = onTap} end
function lua_UT_Helper.CreateTutorialData(kind, tutorial) return {kind = kind, tutorial = tutorial} end
function lua_UT_Helper.CreateTransformOffsetTable(screen, path) return {screen = screen, path = path} end
function lua_UT_Helper.CreateBeginnerMissionChapterData(chapter) return {chapter = chapter} end
function lua_UT_Helper.CreateCutSceneInfoTable(subject) return {subject = subject} end

function lua_UT_Helper.CreateStoryTalkTable(lines, onContinue, onSkip)
  return {lines = lines, onContinue = onContinue, onSkip = onSkip}
end
