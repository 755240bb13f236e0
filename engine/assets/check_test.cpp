/*
 * Plants faults in a small folder of content and expects one reading to log them with file and
 * line. The styles, words and view are written and the catalogue is opened there; the expected
 * logs are announced before the check runs.
 */
#include "engine/assets/check.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/assets/catalogue.h"
#include "engine/core/testing.h"
#include "engine/device/testing.h"

using namespace engine;

TEST(ContentChecks, NameEachFaultWithItsPlace) {
  TempFolder folder;
  std::ofstream(folder.path / "index.txt") << "record\tStyles/text\ttext.json\nwords\tWords\twords.csv\n"
                                              "view\tPage\tpage.xml\nrecord\tBroken\tbroken.json\n";
  std::ofstream(folder.path / "text.json") << R"({"Styles": {"Text": {"Colour": "#FFFFFF"}, "Big": {"Font": "None"}}})";
  std::ofstream(folder.path / "broken.json") << "{";
  std::ofstream(folder.path / "words.csv") << "Key,English\nui.buy,Buy\n";
  std::ofstream(folder.path / "page.xml") << R"xml(<Object Name="Page" Rect="fill">
    <Image Sprite="Icons/none"/>
    <Text Style="Huge" Value="ui.bye"/>
    <Text Style="Big" Value="ui.buy"/>
    <SoundSource Sound="Sounds/none"/>
    <ClipPlayer Default="Go"> <Clip Name="Stay">
      <Track Target="Panel" Field="Scale" Keys="0,1"/> <Track Field="Image.Colour" Keys="0,1"/>
      <Event Time="1" Call="ClipPlayer.Fly()"/>
    </Clip> </ClipPlayer>
    <Button OnClick="ClipPlayer.Start()"/>
  </Object>)xml";
  Catalogue::Open(folder.path);
  for (auto part :
       {"broken.json: ", "text.json: Text: TextStyle has no field Colour", "text.json: Big: there is no font None",
        "page.xml:2: Sprite: ", "page.xml:3: there is no text style Huge", "page.xml:3: Value: there is no text ui.bye",
        "page.xml:5: Sound: ", "page.xml:6: there is no clip Go", "page.xml:6: clip Stay: there is no object \"Panel\"",
        "page.xml:6: clip Stay: ", "page.xml:6: clip Stay: ", "page.xml:10: OnClick: "})
    ExpectLog(part);
  CheckContent();
  // The catalogue is shared by the process, so later tests must not find this folder in it.
  Catalogue::Open("build/content");
}
