#pragma once

void RegisterStoryClasses();
