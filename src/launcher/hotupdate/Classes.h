#pragma once

void RegisterHotUpdateClasses();
