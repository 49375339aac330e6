#pragma once

void RegisterWorldSceneClasses();
