/*
 * Writes a set of test pictures and one tile configuration, then gives derived tests the means to
 * create a view, fill it with tiles and print what it shows. The first SetUp of the process writes
 * the files, and later tests read the same ones. The configuration names each picture as "Test."
 * plus the name given to animate, so the two have to change together. Tests that expect places and
 * sizes repeat numbers from kGathers as literals.
 */
#pragma once

#include "PictureTest.h"

#include "HandMahUI.h"

#include "Files.h"

// Tile views with an appearance of their own, which all tests of the program share. Group 1 has the
// gathers that the game uses, in the sizes of kGathers. Group 2 has what else can be said: gathers
// 1 and 4 pictures of disabled tiles, 2 a mark on them, 3 a shadow.
class TileTest : public PictureTest
{
protected:
    struct Gather
    {
        // w and h become the size of the body picture. The other three go into the configuration
        // as MahDisWidth, MahDisHeight and MahDisOverlap, so the distance between tiles may be
        // less than their size: gather 4 is 40 high but has a distance of 34.
        int id, w, h, disWidth, disHeight, overlap;
    };
    static constexpr Gather kGathers[] = {
        {1, 40, 56, 40, 50, 0},   {2, 30, 40, 30, 36, 10}, {3, 20, 28, 20, 24, 6},
        {4, 30, 40, 30, 34, 6},   {5, 12, 30, 12, 14, 0},  {6, 28, 24, 28, 20, 8},
        {7, 40, 34, 40, 30, 6},   {8, 12, 30, 12, 14, 0},  {9, 28, 24, 28, 20, 8},
        {10, 40, 34, 40, 30, 6},  {11, 18, 26, 18, 26, 0}, {12, 20, 28, 20, 24, 6},
        {13, 30, 40, 30, 34, 6},  {14, 40, 56, 40, 50, 0}, {15, 40, 34, 40, 30, 10},
        {16, 40, 34, 40, 30, 10},
    };
    // The wall tests use this code for a tile that is there, and 0 for one that isn't.
    static constexpr BYTE kBack = 114;
    static constexpr BYTE kOwnBack = 115; // the back in the own hand

    void SetUp() override
    {
        engine::Files::setResourcePath(path(""));
        PictureTest::SetUp();
        // The static runs writeAppearance once in a process, however many tests there are. The
        // comma supplies the value, as the function returns none.
        [[maybe_unused]] static const bool written = (writeAppearance(), true);
    }

    template <class View = HandMahUI>
    View* addView(LONG x = 0, LONG y = 0, tagMahParam param = {1, 1})
    {
        auto* view = new View;
        view->Create("view", 0, 0, nullptr, nullptr);
        root->AppendChild(view, x, y);
        // The parameters are set last, when the view already hangs below root. A test may call
        // SetMahParam again to replace them.
        view->SetMahParam(param);
        return view;
    }
    static std::vector<TMAH_C> mahs(const std::vector<BYTE>& codes)
    {
        std::vector<TMAH_C> records;
        // Only the code is filled in; the other fields of a record stay zero.
        for (const BYTE code : codes)
            records.push_back({code, 0, 0, 0, {}});
        return records;
    }
    // The vector is spelled out because mahs({code}) would choose the overload that takes a count.
    static std::vector<TMAH_C> one(BYTE code) { return mahs(std::vector<BYTE>{code}); }
    // 1 to 9 of one suit, then the next.
    static std::vector<TMAH_C> mahs(int count)
    {
        std::vector<BYTE> codes;
        // The suit stands in the upper four bits and the rank in the lower: 0 gives 0x11, 9 gives
        // 0x21, 26 gives 0x39. From 27 on the codes start again at 0x11.
        for (int i = 0; i < count; ++i)
            codes.push_back(static_cast<BYTE>((i / 9 % 3 + 1) << 4 | (i % 9 + 1)));
        return mahs(codes);
    }

    // All that a player could see of a node and what lies in it, one line for each picture.
    static std::string picture(GUI* node, int depth = 0)
    {
        std::string text;
        for (GUI* child = node->GetNextChild(nullptr); child; child = node->GetNextChild(child)) {
            // A hidden node is skipped together with all that lies in it, even if its children are
            // visible themselves.
            if (!child->IsVisible())
                continue;
            // Each level is indented by two blanks, and the children follow right after their
            // parent, so the text shows the tree as well as the drawing order of the list.
            text +=
                std::string(2 * static_cast<size_t>(depth), ' ') + child->GetCaption() + " " +
                child->GetResName() + "[" + std::to_string(child->GetAniFrameFocus()) + "] " +
                std::to_string(child->GetStartPosX()) + "," +
                std::to_string(child->GetStartPosY()) + " " + std::to_string(child->GetGuiW()) +
                "x" + std::to_string(child->GetGuiH()) + " " + std::to_string(child->GetColor()) +
                " " + std::to_string(child->GetAlpha()) + " " + std::to_string(child->GetScaleX()) +
                (child->IsCapture() ? " takes touches" : "") +
                (child->IsDragDrop() ? " can be dragged" : "") + "\n" + picture(child, depth + 1);
        }
        return text;
    }

private:
    static std::string size(const Gather& gather)
    {
        return "size=\"" + std::to_string(gather.w) + "," + std::to_string(gather.h) + "\"";
    }
    static std::vector<std::string> frames(int count)
    {
        // All frames show the same part of the picture, so tests tell them apart by frame number
        // and not by their pixels.
        return std::vector<std::string>(static_cast<size_t>(count), R"(texrange="0,0,20,20")");
    }
    static void writeAppearance()
    {
        animate("Face", R"(size="20,20")", frames(80));
        animate("Joker", R"(size="10,10")", frames(3));
        animate("Mark", R"(size="16,16")", frames(1));
        animate("Shadow", "", frames(9));
        std::string xml = "<Mahjong><MahFaces>";
        int id = 0;
        // The IDs count up with each call, so the order of the calls decides them: the suits get 0
        // to 26, the two backs 27 and 28.
        const auto face = [&](int value, const std::string& key, const std::string& name) {
            xml += "<MahFace ID=\"" + std::to_string(id++) + "\" Key=\"" + key + "\" Val=\"" +
                   std::to_string(value) + "\" Name=\"" + name + "\"/>";
        };
        constexpr const char* kSuits[] = {"万", "条", "筒"};
        for (int suit = 1; suit <= 3; ++suit)
            for (int rank = 1; rank <= 9; ++rank)
                face(suit << 4 | rank, "", std::to_string(rank) + kSuits[suit - 1]);
        face(kBack, "MV_BACK", "牌背");
        face(kOwnBack, "MV_FACE", "牌背");
        xml += R"(</MahFaces><MahGroup GroupID="1" Keyword="table" ResCombListBack="Test.Mark")"
               R"( ResCombFrom="Test.Joker" ResShadowShowingMah="Test.Mark">)";
        // Each gather has a body picture of its own, Body1 to Body16, so the resource name in a
        // printed picture tells which gather was used.
        for (const Gather& gather : kGathers) {
            const std::string number = std::to_string(gather.id);
            animate("Body" + number, size(gather), frames(4));
            xml += "<Gather GatherID=\"" + number + "\" ResMahBlock=\"Test.Body" + number +
                   R"(" ResMahFace="Test.Face" ResJoker="Test.Joker" FaceOffset="2,4")" +
                   " SetCount=\"1\" PieceCount=\"40\" MahDisWidth=\"" +
                   std::to_string(gather.disWidth) + "\" MahDisHeight=\"" +
                   std::to_string(gather.disHeight) + "\" MahDisOverlap=\"" +
                   std::to_string(gather.overlap) + "\"/>";
        }
        // These gathers name no block or face picture, and the third has no SetCount either,
        // unlike those of group 1.
        xml += R"(</MahGroup><MahGroup GroupID="2" Keyword="others" ColorExist="0x00F0E0D0">
            <Gather GatherID="1" SetCount="2" MahDisWidth="40"/>
            <Gather GatherID="2" SetCount="1" MahDisWidth="40" ResMarkBack="Test.Mark" DisableOffset="5,6"/>
            <Gather GatherID="3" MahDisWidth="40" ResMarkBack="" ResShadow="Test.Shadow"
                    ShadowStartOffset="-4,10" ShadowEndOffset="6,8"/>
            <Gather GatherID="4" SetCount="2" MahDisWidth="40"/>
            </MahGroup></Mahjong>)";
        write("MahjongConfig.xml", xml);
    }
};
