#pragma once

class ByteReader;

// The player's learned skills. Ids that nobody knows are left out.
void readSkillList(ByteReader& in);
void learnSkill(ByteReader& in);
void updateSkill(ByteReader& in);
void readSkillLayout(ByteReader& in);  // one of the stored skill bars
