#pragma once

class Rules;

void AddNewCityRules(Rules& rules);  // the town that a new player finds
void AddGroundRules(Rules& rules);   // moving and removing buildings, placing statues
void AddJobRules(Rules& rules);      // whatever takes time in a building
void AddEventRules(Rules& rules);    // plots and random events
void AddServiceRules(Rules& rules);  // what waits in buildings to be taken or switched on
