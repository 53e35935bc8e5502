/*
 * Turns XML resource lists into tables keyed by group and resource name, and answers look-ups from
 * them. parseXML fills the tables; the animations it lists wait in m_mapPending until their
 * element turns up in the same file or parseAllAnimate loads their own files. Textures and sounds
 * are kept as file names, and a texture is loaded only when asked for. Look-ups by key give null
 * for an unknown key; the animations, frames and names they return still belong to the tables.
 */
#include "ResMgr.h"

#include "Audio.h"
#include "Decimal.h"

#include <tinyxml.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <utility>

namespace {

// Cut to what can still be added up.
LONG toNumber(const char* text)
{
    // Two such values add up to at most 2,000,000,000, which a 32-bit LONG still holds. Reading
    // stops at the first character that doesn't belong to the number, so "12,34" gives 12, and
    // text without a number gives 0.
    constexpr long long kMost = 1'000'000'000;
    return static_cast<LONG>(std::clamp(std::strtoll(text, nullptr, 10), -kMost, kMost));
}

// Null when the text has no such part.
const char* partAfter(const char* text, int commas)
{
    // "10,20,30" with one comma to pass gives "20,30".
    for (; text && commas > 0; --commas) {
        text = std::strchr(text, ',');
        if (text)
            ++text;
    }
    return text;
}

bool toPair(const char* text, LONG& first, LONG& second)
{
    const char* rest = partAfter(text, 1);
    // Without a comma both outputs stay as they were, so callers keep their defaults.
    if (!rest)
        return false;
    first = toNumber(text);
    second = toNumber(rest);
    return true;
}

template <class Value>
const Value* find(const std::map<std::string, Value>& table, const std::string& key)
{
    const auto entry = table.find(key);
    return entry == table.end() ? nullptr : &entry->second;
}

std::string attribute(const TiXmlElement& element, const char* name)
{
    const char* value = element.Attribute(name);
    return value ? value : "";
}

bool load(TiXmlDocument& document, const std::string& file)
{
    return document.LoadFile(GetFullPath(file).c_str());
}

AniFrame readFrame(const TiXmlElement& element, tagPOINT shift)
{
    AniFrame frame;
    frame.m_strTexture = attribute(element, "texresname");
    frame.m_strEffect = attribute(element, "effect");
    CResMgr::convertToRect(element.Attribute("texrange"), frame.m_rcTexture);
    CResMgr::convertToPoint(element.Attribute("offset"), frame.m_ptOffset);
    // An offset of 3,4 with a shift of 10,20 becomes 13,24: the stored offset already includes the
    // animation's shift.
    frame.m_ptOffset = {frame.m_ptOffset.x + shift.x, frame.m_ptOffset.y + shift.y};
    // Here and below, a missing attribute leaves the value AniFrame starts with.
    if (const char* alpha = element.Attribute("alpha"))
        frame.m_nAlpha = toNumber(alpha);
    if (const char* updates = element.Attribute("waittime"))
        frame.m_nWaitTime = toNumber(updates);
    if (const char* scale = element.Attribute("scalex"))
        frame.m_fScaleX = static_cast<float>(engine::decimal(scale));
    if (const char* scale = element.Attribute("scaley"))
        frame.m_fScaleY = static_cast<float>(engine::decimal(scale));
    return frame;
}

} // namespace

// Never destroyed: nodes may still look things up while the program ends.
CResMgr& CResMgr::instance()
{
    static CResMgr& manager = *new CResMgr;
    return manager;
}

// ---- Reading

bool CResMgr::parseXML(const std::string& file)
{
    TiXmlDocument document;
    const TiXmlElement* top = load(document, file) ? document.FirstChildElement() : nullptr;
    for (; top; top = top->NextSiblingElement()) {
        const char* name = top->Attribute("name");
        if (!name)
            continue;
        // An element named like a waiting key, such as "ui.ok", is the animation itself. Taking
        // the key out of m_mapPending keeps parseAllAnimate from loading its file as well. The
        // element has to come after the group that lists it; before that it would be read as a
        // group.
        if (const auto animation = m_mapPending.extract(name)) {
            m_mapAnimates[name] = parseAnimate(top);
            m_mapAniPaths.insert({name, animation.mapped()});
            continue;
        }
        for (const TiXmlElement* entry = top->FirstChildElement(); entry;
             entry = entry->NextSiblingElement()) {
            const char* resName = entry->Attribute("resname");
            const char* fileName = entry->Attribute("filename");
            if (!resName || !fileName)
                continue;
            const std::string kind = entry->Value();
            const std::string key = std::string(name) + "." + resName;
            // insert keeps the first file when a key is listed twice. The empty second field is
            // the full path, which getTexture fills in.
            if (kind == "texture")
                m_mapTextures.insert({key, {fileName, ""}});
            else if (kind == "animate")
                m_mapPending.insert({key, fileName});
            else if (kind == "effect")
                m_mapSounds.insert({key, fileName});
        }
    }
    return parseAllAnimate();
}

bool CResMgr::parseAllAnimate()
{
    // m_mapPending is emptied before the first file is read; the loop runs over the entries taken
    // out of it.
    for (const auto& [key, file] : std::exchange(m_mapPending, {})) {
        parseAnimate(key, file);
        m_mapAniPaths.insert({key, file});
    }
    return true;
}

bool CResMgr::parseAnimate(const std::string& key, const std::string& file)
{
    TiXmlDocument document;
    // A file that can't be loaded leaves the table untouched. One without elements stores null, so
    // getAnimate answers as for an unknown key.
    if (load(document, file))
        m_mapAnimates[key] = parseAnimate(document.FirstChildElement());
    return true;
}

std::unique_ptr<Animate> CResMgr::parseAnimate(const TiXmlElement* element)
{
    if (!element)
        return nullptr;
    auto animate = std::make_unique<Animate>();
    convertToSize(element->Attribute("size"), animate->m_szSize);
    // The shift has to be read before the frames, since readFrame adds it to each offset.
    convertToPoint(element->Attribute("shift"), animate->m_ptShift);
    for (const TiXmlElement* child = element->FirstChildElement(); child;
         child = child->NextSiblingElement())
        animate->m_vctFrames.push_back(readFrame(*child, animate->m_ptShift));
    if (!animate->m_vctFrames.empty()) {
        // Each side that is missing or zero comes from the first frame's picture: texrange
        // "0,0,64,32" and no size give 64 by 32.
        const tagRECT& picture = animate->m_vctFrames.front().m_rcTexture;
        tagSIZE& size = animate->m_szSize;
        size.cx = size.cx != 0 ? size.cx : picture.right - picture.left;
        size.cy = size.cy != 0 ? size.cy : picture.bottom - picture.top;
    }
    return animate;
}

bool CResMgr::releaseAnimate(const std::string& key)
{
    // Frees the animation, so pointers from getAnimate and getAniFrame die with it. Its path stays
    // known to getAniPath.
    return m_mapAnimates.erase(key) > 0;
}

// ---- Values

bool CResMgr::convertToPoint(const char* text, tagPOINT& point)
{
    return toPair(text, point.x, point.y);
}

bool CResMgr::convertToSize(const char* text, tagSIZE& size)
{
    return toPair(text, size.cx, size.cy);
}

// Width and height count only when both are there.
bool CResMgr::convertToRect(const char* text, tagRECT& rect)
{
    const char* y = partAfter(text, 1);
    const char* size = partAfter(y, 1);
    // When size is found, both commas were there, so text and y aren't null either. An empty x or
    // y is refused, and rect stays unchanged.
    if (!size || *text == ',' || *y == ',')
        return false;
    LONG w = 0, h = 0;
    // "10,20,64,32" gives the edges 10, 20, 74, 52. "10,20,64" leaves w and h at 0, which makes an
    // empty rectangle at 10,20.
    toPair(size, w, h);
    rect = {toNumber(text), toNumber(y), 0, 0};
    rect.right = rect.left + w;
    rect.bottom = rect.top + h;
    return true;
}

// ---- Look-ups

const char* CResMgr::getTexPath(const std::string& key) const
{
    const Picture* picture = find(m_mapTextures, key);
    return picture ? picture->file.c_str() : nullptr;
}

const char* CResMgr::getSndPath(const std::string& key) const
{
    const std::string* file = find(m_mapSounds, key);
    return file ? file->c_str() : nullptr;
}

const char* CResMgr::getAniPath(const std::string& key) const
{
    const std::string* file = find(m_mapAniPaths, key);
    return file ? file->c_str() : nullptr;
}

Animate* CResMgr::getAnimate(const std::string& key) const
{
    const auto* animate = find(m_mapAnimates, key);
    return animate ? animate->get() : nullptr;
}

AniFrame* CResMgr::getAniFrame(const std::string& key, UINT index) const
{
    Animate* animate = getAnimate(key);
    return animate && index < animate->m_vctFrames.size() ? &animate->m_vctFrames[index] : nullptr;
}

const char* CResMgr::getAniFrameTexPath(const std::string& key, UINT index) const
{
    const AniFrame* frame = getAniFrame(key, index);
    return frame ? frame->m_strTexture.c_str() : nullptr;
}

engine::Texture* CResMgr::getTexture(const std::string& key) const
{
    const Picture* picture = find(m_mapTextures, key);
    if (!picture)
        return nullptr;
    // Worked out on the first request and kept in the table, so later requests skip the file
    // search.
    if (picture->path.empty())
        picture->path = engine::Files::fullPath(picture->file);
    return engine::TextureCache::load(picture->path);
}

engine::Texture* CResMgr::getTextureFromPath(const std::string& path) const
{
    // path is relative to the writable folder and isn't a key of the tables.
    return engine::TextureCache::load(engine::Files::writablePath() + path);
}

bool CResMgr::preloadSound()
{
    for (const auto& [key, file] : m_mapSounds)
        engine::Audio::preloadEffect(file);
    // False means that no sounds are listed; it doesn't tell whether loading them worked.
    return !m_mapSounds.empty();
}

const std::string& GetFullPath(const std::string& name, char* /*buffer*/, UINT /*size*/)
{
    static std::string path;
    // The next call overwrites the text behind the returned reference, so a caller that needs it
    // longer has to copy it.
    path = engine::Files::fullPath(name);
    return path;
}
