#pragma once

void RegisterUtilClasses();
