#pragma once

#include "Animate.h"
#include "GuiTypes.h"

#include "Files.h"
#include "Texture.h"

#include <map>
#include <memory>
#include <string>

class TiXmlElement;

// Turns resource keys ("Group.Name") into pictures, animations and sounds. The keys come from
// resource files; what they declare stays for the whole run.
class CResMgr
{
public:
    static CResMgr& instance();
    virtual ~CResMgr() = default;

    // Always true; a broken file declares nothing.
    bool parseXML(const std::string& file);
    // Null for no element.
    std::unique_ptr<Animate> parseAnimate(const TiXmlElement* element);
    bool parseAnimate(const std::string& key, const std::string& file);
    bool parseAllAnimate();
    bool releaseAnimate(const std::string& key);

    // "x,y", "w,h" and "x,y,w,h". False leaves the value alone.
    static bool convertToPoint(const char* text, tagPOINT& point);
    static bool convertToSize(const char* text, tagSIZE& size);
    static bool convertToRect(const char* text, tagRECT& rect);

    // Null for an unknown key, here and below.
    const char* getTexPath(const std::string& key) const;
    const char* getSndPath(const std::string& key) const;
    const char* getAniPath(const std::string& key) const;
    Animate* getAnimate(const std::string& key) const;
    AniFrame* getAniFrame(const std::string& key, UINT index) const;
    const char* getAniFrameTexPath(const std::string& key, UINT index) const;
    engine::Texture* getTexture(const std::string& key) const;
    // Relative to the writable folder.
    engine::Texture* getTextureFromPath(const std::string& path) const;
    bool preloadSound();

private:
    CResMgr() = default;

    using Names = std::map<std::string, std::string>;
    struct Picture
    {
        std::string file;
        mutable std::string path; // searched for once: an animation asks at every frame
    };
    Names m_mapPending; // animations of the file that is being read
    std::map<std::string, Picture> m_mapTextures;
    Names m_mapAniPaths;
    Names m_mapSounds;
    std::map<std::string, std::unique_ptr<Animate>> m_mapAnimates;
};

// While an object of this class exists, missing files aren't logged.
class MissingFilesExpected
{
public:
    MissingFilesExpected() : m_before(engine::Files::missingFileNotice())
    {
        engine::Files::setMissingFileNotice(false);
    }
    MissingFilesExpected(const MissingFilesExpected&) = delete;
    MissingFilesExpected& operator=(const MissingFilesExpected&) = delete;
    ~MissingFilesExpected() { engine::Files::setMissingFileNotice(m_before); }

private:
    bool m_before;
};

// Full path of a data file, in one text that the next call overwrites. The other two arguments
// are not used.
const std::string& GetFullPath(const std::string& name, char* buffer = nullptr, UINT size = 0);
