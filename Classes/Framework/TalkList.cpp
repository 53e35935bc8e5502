/*
 * Reads the phrases of an XML file into a list, one for each talklist element below the root.
 */
#include "TalkList.h"

#include "Files.h"
#include "Log.h"

#include <tinyxml.h>

std::vector<Talk> readTalkList()
{
    TiXmlDocument document;
    if (!document.LoadFile(engine::Files::fullPath("TalkList.xml").c_str(), TIXML_ENCODING_UTF8)) {
        engine::logf("TalkList.xml can't be read (%s): there are no phrases to say",
                     document.ErrorDesc());
        return {};
    }
    std::vector<Talk> talks;
    // The handle passes a null along, so a missing root or first element just leaves the list
    // empty.
    const TiXmlHandle root(document.RootElement());
    for (const TiXmlElement* element = root.FirstChild("talklist").ToElement(); element;
         element = element->NextSiblingElement("talklist")) {
        Talk& talk = talks.emplace_back();
        // An attribute that is missing leaves the member at its default.
        element->QueryIntAttribute("indexid", &talk.indexId);
        element->QueryStringAttribute("ShortText", &talk.shortText);
        element->QueryStringAttribute("Text", &talk.text);
        element->QueryStringAttribute("talkm", &talk.maleSound);
        element->QueryStringAttribute("talkw", &talk.femaleSound);
    }
    return talks;
}
