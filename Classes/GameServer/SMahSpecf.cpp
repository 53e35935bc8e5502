/*
 * Lets seats pick tiles at two points of a hand. Start fills a pool from the wall and asks seat 0;
 * each accepted OnMsgSpecfEnd moves on to the next seat until the round is back at 0, and tiles
 * picked by one seat leave the pool. During play a request fills the pool again, and
 * OnMsgSpecfWall passes the chosen tiles on.
 */
#include "SMahSpecf.h"

#include "BaseLogic.h"
#include "SMahSender.h"

bool CSMahSpecf::isAt(int32_t step) const
{
    return m_data.canspecf() && m_data.get_game_step_id() == step;
}

void CSMahSpecf::refillPool()
{
    MahList wall;
    m_data.getwalls(wall);
    m_data.set_to_specfs(wall);
}

// False when not all of them are left.
bool CSMahSpecf::takeFromPool(const MahList& mahs)
{
    MahList pool;
    m_data.get_to_specfs(pool);
    // Works on a copy, so the stored pool stays as it was when a tile is missing.
    if (!CMahBaseFunc::delmahs(pool, mahs))
        return false;
    m_data.set_to_specfs(pool);
    return true;
}

// --- The hands, before the dice

bool CSMahSpecf::Start()
{
    refillPool();
    return offerTo(0);
}

bool CSMahSpecf::offerTo(int16_t seat)
{
    // Set before the robot's answer, because OnMsgSpecfEnd ignores a seat that is not the current
    // one. Robots in a row are passed by recursion, until a player is asked or the round ends.
    m_nowSeat = seat;
    if (m_table.isRobot(seat))
        return OnMsgSpecfEnd({.seat = static_cast<uint8_t>(seat)});
    SendOffer(seat);
    return false;
}

void CSMahSpecf::SendOffer(int16_t seat)
{
    m_sender.SendSpecfData(seat);
    m_sender.SendSpecfPower(seat, SPECF_HAND | SPECF_DANFANG);
}

bool CSMahSpecf::OnMsgSpecfEnd(const msgSpecfEnd& request)
{
    m_sender.SendSpecfEnd(request.seat);
    if (!isAt(STEP_SPECF_MAH) || request.seat != m_nowSeat)
        return false;
    const int16_t next = m_judge.nextseat(request.seat);
    return next == 0 || offerTo(next);
}

void CSMahSpecf::OnMsgSpecfHand(const msgSpecfHand& request)
{
    const MahList tiles = request.tiles.get();
    if (isAt(STEP_SPECF_MAH) && takeFromPool(tiles))
        m_data.setspecfs(request.seat, tiles);
}

void CSMahSpecf::OnMsgSpecfDanFang(const msgSpecfDanFang& request)
{
    const MahList tile = {request.tile};
    if (isAt(STEP_SPECF_MAH) && takeFromPool(tile))
        m_data.set_specf_danfang(request.seat, tile);
}

// --- The wall, during play

void CSMahSpecf::OnMsgSpecfReq(const msgSpecfReq& request)
{
    if (!isAt(STEP_PLAY_MAH))
        return;
    refillPool();
    m_sender.SendSpecfData(request.seat);
    m_sender.SendSpecfPower(request.seat, SPECF_WALL);
}

void CSMahSpecf::OnMsgSpecfWall(int16_t seat, const msgSpecfWall& request)
{
    if (isAt(STEP_PLAY_MAH))
        m_data.specify(request.tiles.get());
    m_sender.SendSpecfEnd(seat);
}
