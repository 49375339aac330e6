#pragma once

void RegisterBundlesClasses();
