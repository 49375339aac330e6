#pragma once

void RegisterOverviewClasses();
