/*
 * Bakes templates and small libraries, then checks that the finders name what would be missing in
 * the game: broken contracts, side items without a proper template and offers that never show.
 * Templates go through PutDocuments and Pack, and the finished bundle is opened again, so the
 * finders see what is stored and not the recipes. The expected lists are compared whole, which
 * makes the wording and the order of the messages part of the test.
 */
#include "baker/BakerFixture.h"
#include "baker/library/OfferRules.h"
#include "baker/library/SideItemRules.h"
#include "baker/templates/Contracts.h"
#include "baker/templates/Documents.h"
#include "game/ui/hud/SideItems.h"
#include "platform/assets/Bundle.h"
#include "platform/files/Files.h"

namespace Quillmont::Bake {

using TemplateTests = BakerFixture;

TEST_F(TemplateTests, WhatBreaksAContractIsNamed) {
    // Good adds the node Lid, which the clip Show moves, while Bad only takes over the element and
    // so lacks it. Both share the states idle and show.
    Write("a.json", R"({"about": "for people", "bundle": "B",
        "parts": {"element": {"components": {"Animator": {"controller": "Moves"}}, "children": [{"name": "Body", "components": {"SpriteRenderer": {}}}]}},
        "clips": {"Stay": {"tracks": {"Body:x": [[0, 0]]}}, "Show": {"tracks": {"Body:x": [[0, 0]], "Lid:x": [[0, 0]]}, "events": [[0, "OnStart"]]}},
        "animators": {"Moves": {"states": {"idle": "Stay", "show": "Show"}}},
        "templates": {"Good": {"like": "element", "about": "in {templates}", "children": [{"name": "Body", "components": {"SpriteRenderer": {}}}, {"name": "Lid"}]}, "Bad": {"like": "element"}}})");
    // The first contract is filled in for Good and Bad, and both keep it. The second entry for Bad
    // is checked as well and breaks each of its rules, and None names a template that does not
    // exist. A kind applies to any template with such a component, here an Animator.
    Write(
        "b.json",
        R"({"contracts": {"{name}": {"each": {"name": ["Good", "Bad"]}, "states": ["idle"], "nodes": {"0": "SpriteRenderer", "Body": ""}, "events": {"show": ["OnStart"]}, "inside": ["SpriteRenderer"]},
        "Bad": {"states": ["fly"], "nodes": {"0": "Animator", "1": "", "0/0": ""}, "events": {"show": ["OnEnd"]}, "inside": ["Canvas"], "off": true}, "None": {}},
        "kinds": {"Animator": {"of": {"SpriteRenderer": {"nodes": {"": "Mask"}}, "Camera": {}}}}})");
    Tray tray(_folder);
    EXPECT_THROW(PutDocuments(tray, {_folder / "recipes"}), Base::Error); // there is no value {templates}

    // The old text is read before Write replaces the file, as arguments are evaluated before the
    // call. The 11 is the length of {templates} with its braces, so the note becomes "in
    // templates". The lambda returns a copy, though replace gives a reference to the local string.
    Write("a.json", [&] {
        std::string text = Platform::Files::Read(_folder / "recipes/a.json");
        return text.replace(text.find("{templates}"), 11, "templates");
    }());
    // A new tray is used because the first one was left in the middle of a bake that threw.
    Tray other(_folder);
    PutDocuments(other, {_folder / "recipes"});
    other.Pack();
    const auto bundle = Platform::Bundle::Open(other.FileOf("B"));
    // Numbers in a node path count children from 0. Bad has the single child Body, so 0 exists but
    // is no Animator, while 1 and 0/0 are not there. The empty path means the node itself, and for
    // a kind that is each node carrying the inner component, which is why Body appears in the
    // message.
    EXPECT_EQ(
        FindBreaches(_folder / "recipes", {"Good", "Bad"}, *bundle),
        (std::vector<std::string>{"Bad: the clip Show moves Lid, which is not there", "Bad: has no state \"fly\"",
                                  "Bad: the node \"0\" is no Animator", "Bad: has no node 1", "Bad: has no node 0/0",
                                  "Bad: the state \"show\" never calls OnEnd", "Bad: nothing below it is a Canvas",
                                  "Bad: must be stored switched off", "None: is missing",
                                  "Good/Body: the node \"\" is no Mask", "Good: nothing below it is a Camera",
                                  "Bad/Body: the node \"\" is no Mask", "Bad: nothing below it is a Camera"}));
}

TEST_F(TemplateTests, AButtonBesideTheHomeThatNobodyWouldSeeIsNamed) {
    // Stands in for the game's own list and names two kinds: one that has a template below and one
    // that has none.
    class List final : public Game::ISideItems {
        Kinds Right() const override { return {&Game::MailPanelItem::StaticType(), &Game::AskIDFAItem::StaticType()}; }
    };
    for (const auto* type : {&Game::MailPanelItem::StaticType(), &Game::FacebookItem::StaticType()})
        Platform::ComponentTypes::Add(*type);
    // Three templates come from one family, with the name and the component set apart, so that
    // Letters can carry a MailPanelItem under a name that is not its class.
    Write("a.json", R"({"bundle": "B", "templates": {"{name}": {"each": [
        {"name": "MailPanelItem", "item": "MailPanelItem"}, {"name": "Letters", "item": "MailPanelItem"},
        {"name": "FacebookItem", "item": "FacebookItem"}], "components": {"{item}": {}}}}})");
    Tray tray(_folder);
    PutDocuments(tray, {_folder / "recipes"});
    tray.Pack();
    const auto bundle = Platform::Bundle::Open(tray.FileOf("B"));
    EXPECT_EQ(FindLostSideItems({"MailPanelItem", "Letters", "FacebookItem"}, *bundle, List()),
              (std::vector<std::string>{"AskIDFAItem: stands beside the home, but has no template",
                                        "Letters: is made by the name of its class, MailPanelItem",
                                        "FacebookItem: is on no list of what stands beside the home"}));
}

TEST_F(TemplateTests, AnOfferThatNobodyWouldSeeIsNamed) {
    // The smallest sheet that will do: one page and one sprite, called icon, which is the name the
    // finder looks for.
    constexpr std::string_view SHEET =
        R"({"pages": ["A-0.png"], "sprites": {"icon": {"page": 0, "rect": [0, 0, 4, 4], "size": [4, 4]}}})";
    Platform::BundleWriter withIcon;
    withIcon.Add("A.atlas.json", {reinterpret_cast<const std::uint8_t*>(SHEET.data()), SHEET.size()});
    withIcon.Add("A-0.png", Platform::Pixels(4, 4).ToPng());
    withIcon.Write(_folder / "good.bundle");
    // A bundle without any entries, for the offer that has no picture to show.
    Platform::BundleWriter().Write(_folder / "bare.bundle");
    // An offer gives the id of its bundle, and the title of that bundle is the file name: faceless
    // leads to 2 and so to bare.bundle. Forgotten has a good bundle but a kind that is not
    // supported. The other three must not be named, not even the last, which has neither duration
    // nor bundle.
    const auto library = Base::Json::Parse(R"({
        "bundle": [{"id": 1, "title": "good"}, {"id": 2, "title": "bare"}],
        "bank": [{"identificator": "helpers", "type": 33, "duration": 60, "bundle": 1},
            {"identificator": "resting", "type": 9, "duration": 60, "bundle": 1},
            {"identificator": "forgotten", "type": 8, "duration": 60, "bundle": 1},
            {"identificator": "faceless", "type": 33, "duration": 60, "bundle": 2},
            {"identificator": "always there", "type": 35}]})");
    EXPECT_EQ(FindLostOffers(library, _folder),
              (std::vector<std::string>{"forgotten: SUPPORTED_OFFER_TYPES lacks its kind, so it never begins",
                                        "faceless: its bundle has no picture named icon, so it has no button"}));
}

} // namespace Quillmont::Bake
