#pragma once

int countAffordableSkillLevels();  // how many skill points the setting "Cộng Kỹ Năng" would spend now
