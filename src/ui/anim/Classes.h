#pragma once

void RegisterUiAnimClasses();
