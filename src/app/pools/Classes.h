#pragma once

void RegisterPoolsClasses();
