/*
 * Checks how templates written as JSON become scene objects: fields are filled, references bound
 * inside each copy, templates extended, and mistakes reported with their place. The fixture is
 * itself the asset source that parsing asks for other templates, so a template must be added
 * before one that names it. Sample has a field of each kind under test, and its text heard shows
 * whether it woke and which calls reached it.
 */
#include "platform/SceneFixture.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Platform {
namespace {
enum class EMood { Calm = -1, Wild = 200 };
}
// A specialisation has to stand in the template's own namespace, so the unnamed one is closed
// before it and opened again after. The range reaches from the lowest value of EMood to the
// highest.
template<>
inline constexpr EnumRange ENUM_RANGE<EMood> = {-1, 200};
namespace {

struct Row {
    Ref<SceneObject> node;
    int count = 0;
    // Names the record's fields; a key in the JSON that is not among them is a fault.
    void Fields(RecordFields& f) { f("node", node)("count", count); }
};

class Sample : public Component {
    COMPONENT(Sample)
public:
    int number = 1;
    EMood mood = EMood::Calm;
    std::string text = "default";
    Color color;
    std::vector<Row> rows;
    Ref<Sample> other;
    Ref<Transform> place;
    std::shared_ptr<const Template> made;
    BoundCall call;
    std::string heard;
    void Hear(const std::string& what) { heard += what; }
    // The letter shows that the component woke, and it stands before the text of any later call.
    void OnAwake() override { heard += 'w'; }
};
DECLARE_COMPONENT(Sample, Component) {
    type.Field("number", &Sample::number).Field("mood", &Sample::mood).Field("text", &Sample::text);
    type.Field("color", &Sample::color).Field("rows", &Sample::rows).Field("other", &Sample::other);
    type.Field("place", &Sample::place).Field("made", &Sample::made).Field("call", &Sample::call);
    // Makes Hear callable by name, as the "call" entries in the JSON do.
    type.Operation("Hear", &Sample::Hear);
}

class MoreSample final : public Sample {
    COMPONENT(MoreSample)
public:
    float extra = 0;
};
// Only the new field is named here; the fields of Sample are taken over from the base type.
DECLARE_COMPONENT(MoreSample, Sample) { type.Field("extra", &MoreSample::extra); }

class TemplateTests : public SceneTest, public IAssetSource {
protected:
    TemplateTests() {
        ComponentTypes::Add(Sample::StaticType());
        ComponentTypes::Add(MoreSample::StaticType());
    }
    // Looks by name alone, as only templates are kept here. Null means that there is none, which
    // parsing reports as a fault.
    std::shared_ptr<Asset> Find(EAssetKind, std::string_view name) override {
        const auto found = templates.find(name);
        return found == templates.end() ? nullptr : found->second;
    }
    const Template& Add(const std::string& name, std::string_view text) {
        // The right side runs first, so a text that fails to parse leaves no entry under the name.
        return *(templates[name] = Template::Parse(name, Base::Json::Parse(text), *this));
    }
    // Only parses and makes no copy, so the mistakes it returns are found before anything is
    // instantiated.
    std::string FaultOf(std::string_view text) {
        try {
            Add("Bad", text);
        } catch (const Base::Error& error) {
            return error.Message();
        }
        return {};
    }
    std::map<std::string, std::shared_ptr<Template>, std::less<>> templates;
};

TEST_F(TemplateTests, ReferencesPointIntoTheCopy) {
    // Paths start at the node that holds the component: "A/B" goes down from the root, "/A/B"
    // starts at the root outright, and "../.." climbs from B past A back to it.
    const Template& made = Add("Window", R"({
        "components": {"MoreSample": {"number": 5, "mood": "wild", "color": "#ff000080", "extra": 2.5, "other": "A/B",
            "place": "A", "rows": [{"node": "A"}, {"node": "/A/B", "count": 2}], "made": "",
            "call": {"node": "A/B", "call": "Hear", "arg": "hi"}}},
        "children": [{"name": "A", "position": [1, 2], "children": [
            {"name": "B", "active": false, "components": {"Sample": {"other": "../.."}}}]}]})");
    // The second copy must have references of its own; the addresses compared below would differ
    // if they still led into the first.
    for (int i = 0; i < 2; ++i) {
        SceneObject& copy = made.Instantiate<MoreSample>().Owner();
        const auto& sample = copy.Get<MoreSample>();
        SceneObject* b = copy.FindDescendant("B");
        EXPECT_EQ(copy.Name(), "Window");
        EXPECT_EQ(sample.number, 5);
        EXPECT_EQ(sample.mood, EMood::Wild);
        // The last two digits of "#ff000080" are the alpha: hexadecimal 80 is 128 of 255.
        EXPECT_EQ(sample.color.a, 128 / 255.0f);
        EXPECT_EQ(sample.extra, 2.5f);
        EXPECT_EQ(sample.text, "default");
        EXPECT_EQ(sample.place->LocalPosition(), Vec3(1, 2));
        ASSERT_EQ(sample.rows.size(), 2u);
        EXPECT_EQ(&sample.rows[1].node->GetTransform(), &b->GetTransform());
        EXPECT_EQ(&*sample.other, b->Find<Sample>());
        // B asks for a Sample and gets the root's MoreSample, which is derived from it.
        EXPECT_EQ(&*sample.other->other, &sample);
        // The call goes to B, so the root's own text holds nothing but the "w" from waking.
        sample.call();
        EXPECT_EQ(sample.heard, "w");
        EXPECT_EQ(sample.other->heard, "hi"); // switched off in the template, it has not woken
    }
}

TEST_F(TemplateTests, AMissingComponentLeavesNoCopyBehind) {
    // The template has no Sample, which shows only once the copy is made; that copy must be
    // removed again before the error gets out.
    EXPECT_THROW(Add("Plain", "{}").Instantiate<Sample>(), Base::Error);
    EXPECT_FALSE(Scenes::FindObject("Plain"));
}

TEST_F(TemplateTests, ExtendingChangesAddsAndRemoves) {
    Add("Frame", R"({"rect": {"size": [100, 200]}, "components": {"Sample": {"number": 7, "other": "Old"}},
        "children": [{"name": "Old", "components": {"Sample": {"text": "old"}}}, {"name": "Gone"}, {"name": "Last"}]})");
    // What Popup does not mention stays as in Frame. "Sample#2" names a second component of the
    // same class, and children are matched by their names.
    const Template& made = Add("Popup", R"({"extends": "Frame", "rect": {"pivot": [0, 0]},
        "components": {"Sample": {"text": "new"}, "Sample#2": {"number": 9}},
        "children": [{"name": "Old", "rect": {"anchors": "stretch"}, "components": {"Sample": {"number": 3}}},
                     {"name": "Gone", "remove": true},
                     {"name": "Inner", "template": "Frame", "rect": {"position": [1, 1]}}]})");
    SceneObject& copy = made.Instantiate();
    const auto samples = copy.FindAllInChildren<Sample>();
    EXPECT_EQ(copy.Name(), "Popup");
    // The text comes from Popup, the 7 from Frame.
    EXPECT_EQ(samples[0]->text + std::to_string(samples[0]->number), "new7");
    EXPECT_EQ(samples[1]->number, 9);
    // The list holds the root's two samples first, so index 2 is the one on Old. The reference
    // written in Frame must lead to the Old of this copy.
    EXPECT_EQ(samples[0]->other.TryGet(), samples[2]);
    EXPECT_EQ(samples[2]->text + std::to_string(samples[2]->number), "old3");
    // Stretched over its parent, Old takes the size that the root still has from Frame, although
    // Popup changed the pivot in the same "rect".
    EXPECT_EQ(samples[2]->Owner().GetRect().Size(), Vec2(100, 200));
    std::string children;
    for (const Transform* child : copy.GetTransform().Children()) children += child->Owner().Name() + ' ';
    // Inherited children keep their order, the removed one is missing, and the new one comes last.
    EXPECT_EQ(children, "Old Last Inner ");
    // Inner is a plain copy of Frame. The 3 that Popup gives its own Old must not show here, so
    // the default 1 remains.
    EXPECT_EQ(copy.FindChild("Inner/Old")->Get<Sample>().number, 1);
}

TEST_F(TemplateTests, FaultsNameTheirPlace) {
    // Each pair is a faulty template and the full message for it: template, path of the node, then
    // component and field or key, then the reason.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"children": [{"name": "A", "components": {"Sample": {"nmber": 1}}}]})",
         "template Bad, node Bad/A, Sample.nmber: there is no such field"},
        {R"({"components": {"Sample": {"other": "X"}}})",
         "template Bad, node Bad, Sample.other: there is no node \"X\""},
        {R"({"components": {"Sample": {"mood": "odd"}}})",
         "template Bad, node Bad, Sample.mood: unknown value \"odd\""},
        {R"({"components": {"Sample": {"made": "No"}}})",
         "template Bad, node Bad, Sample.made: there is no Template named \"No\""},
        {R"({"components": {"Simple": {}}})", "template Bad, node Bad, Simple: there is no such component class"},
        {R"({"components": {"Sample": {"call": {"node": "", "call": "Hera"}}}})",
         "template Bad, node Bad, Sample.call: no component of \"Bad\" has the operation \"Hera\""},
        {R"({"rect": {"anchor": "top"}})", "template Bad, node Bad, rect.anchor: unknown key"},
        {R"({"sise": 1})", "template Bad, node Bad, sise: unknown key"},
        {R"({"components": {"Sample": {"rows": [{"nod": ""}]}}})",
         "template Bad, node Bad, Sample.rows: unknown field in a record: {\"nod\":\"\"}"},
    };
    for (const auto& [text, fault] : cases) EXPECT_EQ(FaultOf(text), fault);
}

// A refers to a node below B, the root after it, so the reference can only be bound once both
// roots exist.
TEST_F(TemplateTests, ASceneWakesWhenAllItsRootsAreThere) {
    Add("Level", R"({"roots": [{"name": "A", "components": {"Sample": {"place": "/B/C"}}},
                               {"name": "B", "children": [{"name": "C", "position": [4, 0]}]}]})")
        .InstantiateInto(Scenes::Active());
    ASSERT_EQ(Scenes::Active().Roots().size(), 2u);
    // B stands at the origin, so the x of C in the scene is its own 4.
    EXPECT_EQ(Scenes::FindComponent<Sample>()->place->Position().x, 4);
}

} // namespace
} // namespace Quillmont::Platform
