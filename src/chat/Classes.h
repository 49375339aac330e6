#pragma once

void RegisterChatClasses();
