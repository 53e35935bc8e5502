#include "MahLogicEx.h"

void CCMahLogicEx::PlayMahSound(int16_t local, MahCode mah) {}
void CCMahLogicEx::PlayActSound(int16_t local, uint8_t action) {}
void CCMahLogicEx::PlayActAni(int16_t local, uint8_t action) {}
void CCMahLogicEx::playActAniParticle(int16_t local, ParticleKind kind) {}
bool CCMahLogicEx::CloseHuAni(const std::string& key)
{
    return {};
}
void CCMahLogicEx::OnInit() {}
