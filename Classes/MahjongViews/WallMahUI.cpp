#include "WallMahUI.h"

void WallMahUI::SetLocal(int16_t) {}
void WallMahUI::SetMahs(const std::vector<TMAH_C>&) {}
void WallMahUI::DeleteAllMahjongs() {}
