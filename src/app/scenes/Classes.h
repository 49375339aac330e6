#pragma once

void RegisterScenesClasses();
