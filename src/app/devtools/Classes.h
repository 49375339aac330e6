#pragma once

void RegisterDevtoolsClasses();
