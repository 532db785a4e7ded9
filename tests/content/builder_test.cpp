/*
 * Builds object trees from XML that the tests write and checks their names, fields, wiring and the
 * exact text of mistakes. Build stores the text as templates/Tested.xml, gathers the mistakes made
 * while it is built and returns a copy, so a test sees what has also passed through World::Copy.
 * Caption, Knob, Store and Nest give the XML something to fill: plain values, references, assets,
 * calls and records. Store adds to heard whatever is called on it, which shows both the order of
 * calls and the constants they came with.
 */
#include <gtest/gtest.h>

#include "engine/app/engine.h"
#include "engine/assets/picture.h"
#include "engine/content/builder.h"
#include "engine/content/mistakes.h"
#include "engine/scene/call.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "tests/content/folder.h"

namespace {

class Caption : public Component {
 public:
  std::string text = "none";
  Color color;

  static void Fields(FieldList& f) {
    f.Content("text", &Caption::text);
    f.Content("color", &Caption::color);
  }
};
const ComponentClass<Caption> registeredCaption("Caption");

class Knob : public Component {
 public:
  std::vector<Call> click;
  Ref<Caption> label;
  Asset<Sprite> icon;

  static void Fields(FieldList& f) {
    // Not marked optional, yet a Knob without click is no mistake: an empty list of calls goes
    // unreported, unlike an empty reference such as Store.Door.
    f.Content("click", &Knob::click);
    // Without an attribute the label is wired to an object called label, if there is one. Optional
    // lets a Knob without such an object pass.
    f.Content("label", &Knob::label).Optional();
    f.Content("icon", &Knob::icon).Optional();
  }
};
const ComponentClass<Knob> registeredKnob("Knob");

enum class Side { Left, Right };

}  // namespace

// A specialization has to stand in a namespace that encloses its template, so the unnamed
// namespace closes before it and opens again after. It also has to come before Store, where Turn
// is registered with a Side: the text "right" in content becomes Side::Right.
template <>
struct EnumNames<Side> {
  static constexpr std::pair<const char*, Side> values[] = {{"left", Side::Left}, {"right", Side::Right}};
};

namespace {

class Store : public Component {
 public:
  // A record lists its fields as a component does, and is filled from a wares element inside the
  // Store element. A price left out stays 0 without a mistake, but an empty shelf is reported.
  struct Ware {
    std::string id;
    int price = 0;
    Ref<Object> shelf;

    static void Fields(FieldList& f) {
      f.Content("id", &Ware::id);
      f.Content("price", &Ware::price);
      f.Content("shelf", &Ware::shelf);
    }
  };

  // An empty reference looks for objects by the name of its field, so Door and Row are spelt like
  // the objects in the trees below. Renaming a field here breaks that wiring.
  Ref<Object> Door;
  List<Ref<Caption>> Row;
  List<Ware> wares;
  int amount = 0;
  std::string heard;

  static void Fields(FieldList& f) {
    f.Content("Door", &Store::Door);
    f.Content("Row", &Store::Row).Optional();
    f.Content("wares", &Store::wares);
    // Declared as the game's own: a template that writes amount gets a mistake instead of a value.
    f.Game("amount", &Store::amount);
    // An operation takes at most one constant here, and its text is read by the type of the
    // parameter: 3 as a number, right as a Side, #Door as an object.
    f.Operation("Take", &Store::Take);
    f.Operation("Turn", &Store::Turn);
    f.Operation("Say", &Store::Say);
    f.Operation("Enter", &Store::Enter);
    f.Operation("Leave", &Store::Leave);
  }
  void Take(int count) { heard += "took " + ToText(count) + " "; }
  void Turn(Side side) { heard += side == Side::Right ? "right " : "left "; }
  void Say(const std::string& text) { heard += text + " "; }
  void Enter(Ref<Object> door) { heard += door->Name() + " "; }
  void Leave() { heard += "left "; }
};
const ComponentClass<Store> registeredStore("Store");

class Nest : public Component {
 public:
  Asset<Template> egg;

  static void Fields(FieldList& f) { f.Content("egg", &Nest::egg); }
};
const ComponentClass<Nest> registeredNest("Nest");

class BuilderTest : public testing::Test {
 protected:
  // This body runs before the members are destroyed, so the engine is reset while the folder and
  // the asset root are still there.
  ~BuilderTest() override { Engine::Reset(); }

  // One copy of the template that this text is; with the mistakes in it.
  Ref<Object> Build(const std::string& xml, Empties empties = Empties::Report) {
    folder.Write("templates/Tested.xml", xml);
    Object* root = nullptr;
    // Mistakes are gathered just around the building, so a mistake in a test's XML ends up in the
    // list and the tree is still returned.
    mistakes = Mistakes::Gather([&] { root = BuildTemplate(*Source::OfTemplate("Tested"), empties); });
    // This template lasts for the one call. The test gets a copy of it, hence the name
    // Tested(Clone).
    Template made("Tested", root);
    return World::Copy(made);
  }
  // Gives the first mistake, so an empty result means that the list was empty.
  std::string Mistake() const { return mistakes.empty() ? "" : mistakes.front(); }

  ContentFolder folder;
  std::vector<std::string> mistakes;
};

}  // namespace

TEST_F(BuilderTest, TagsAreComponentsTemplatesAndObjects) {
  // The file name becomes the element name round-knob. Its layer 5 is what a user gets who sets
  // none, as Fire does; Sail writes 7 over it.
  folder.Write("ui/round-knob.xml", R"(
    <object layer="5">
      <Knob/>
      <object name="label"><Caption text="old"/></object>
    </object>)");
  Ref<Object> panel = Build(R"(
    <object position="1 2 3" rotation="0 90 0" scale="2 2 2" tag="panel">
      <Caption text="title" color="red" enabled="false"/>
      <round-knob name="Fire" label.text="fire" active="false"/>
      <round-knob name="Sail" layer="7">
        <label text="sail"/>
        <object name="Icon"/>
      </round-knob>
    </object>)");
  EXPECT_EQ(Mistake(), "");
  EXPECT_EQ(panel->Name(), "Tested(Clone)") << "called like its file";
  EXPECT_EQ(panel->Tag(), "panel");
  EXPECT_EQ(panel->LocalPosition(), Vec3(1, 2, 3));
  // A turn of 90 degrees around y brings the forward axis from z onto x.
  EXPECT_NEAR(panel->ForwardAxis().x, 1, 1e-6);
  EXPECT_EQ(panel->Get<Caption>()->text, "title");
  EXPECT_FALSE(panel->Get<Caption>()->IsEnabled());

  Ref<Object> fire = panel->Child("Fire"), sail = panel->Child("Sail");
  EXPECT_FALSE(fire->IsActive());
  EXPECT_EQ(fire->Layer(), 5);
  EXPECT_EQ(fire->Get<Knob>()->label->text, "fire") << "wired by its name";
  EXPECT_EQ(sail->Layer(), 7);
  // One child is the template's own label with its text changed, the other the added Icon. Had the
  // label element made a new object, there would be 3.
  EXPECT_EQ(sail->ChildCount(), 2) << "an element that names a child changes it";
  EXPECT_EQ(sail->Get<Knob>()->label->text, "sail");
}

TEST_F(BuilderTest, TemplatesAreAssetsThatMayNameThemselves) {
  // The egg is a reference to the template and not an element inside it, so Hen can name itself
  // without being built inside itself without end.
  folder.Write("templates/Birds/Hen.xml", "<object><Nest egg='Birds/Hen'/></object>");
  Ref<Object> hen = World::Copy(*Assets::Load<Template>("Birds/Hen"));
  EXPECT_EQ(World::Copy(*hen->Get<Nest>()->egg, hen)->FullName(), "Hen(Clone)/Hen(Clone)");
  EXPECT_FALSE(Assets::Find<Template>("Birds/Goose"));
}

TEST_F(BuilderTest, ATemplateSaysWhatItsAttributesMean) {
  // The attributes element gives users of knob a short name: text stands for label.text. It
  // reaches through red-knob too, which is itself built from knob.
  folder.Write("ui/knob.xml", R"(
    <object>
      <Knob/>
      <object name="label" active="false"><Caption/></object>
      <attributes text="label.text"/>
    </object>)");
  folder.Write("ui/red-knob.xml", "<knob label.color='red'/>");
  Ref<Object> panel = Build(R"(
    <object>
      <red-knob name="Fire" text="fire"><object name="label" tag="hot"/></red-knob>
      <knob name="Plain" text=""/>
    </object>)");
  EXPECT_EQ(Mistake(), "");
  Ref<Object> label = panel->Child("Fire/label");
  EXPECT_EQ(label->Get<Caption>()->text, "fire");
  EXPECT_EQ(label->Get<Caption>()->color, (Color{1, 0, 0, 1}));
  // The template switches its label off. Fire's text turns it on, while the empty text of Plain
  // leaves it off.
  EXPECT_TRUE(label->IsActive()) << "what is filled is shown";
  EXPECT_FALSE(panel->Child("Plain/label")->IsActive());
}

TEST_F(BuilderTest, CountMakesARowWithNumbersInItsValues) {
  // In a row n runs from 0 to count - 1. The third Tab has n = 2, so {n+1} gives 3 and {n-1} gives
  // 1, while {0} and {name} stay as they are. A name without a number gets one added, as in Tab_2;
  // a name that places the number itself, as Cell does, gets no second one.
  Ref<Object> panel = Build(R"(
    <object>
      <object name="Tab" count="3">
        <Caption text="tab_{n} {n+1} {n-1} {0} {name}"/>
        <object name="Cell {n+1}" count="2"/>
      </object>
    </object>)");
  EXPECT_EQ(Mistake(), "");
  ASSERT_EQ(panel->ChildCount(), 3);
  EXPECT_EQ(panel->Child(2)->Name(), "Tab_2");
  EXPECT_EQ(panel->Child(2)->Get<Caption>()->text, "tab_2 3 1 {0} {name}");
  EXPECT_TRUE(panel->Child("Tab_1/Cell 2"));
}

TEST_F(BuilderTest, NamesMeanWhatIsNearest) {
  // The boat has a Crew of its own but no Store, so its label has to be found inside the template
  // and its click outside, in the tree that uses it.
  folder.Write("templates/Ships/Boat.xml", R"(
    <object>
      <Knob label="#Crew/Name" click="Store.Leave"/>
      <object name="Crew"><object name="Name"><Caption text="boat"/></object></object>
    </object>)");
  // Crew/Name stands in both the boat and the inn, and Store, Row and Door's namesakes are spread
  // over two levels. Without the rule of the nearest, these names would be ambiguous.
  Ref<Object> port = Build(R"(
    <object>
      <Store Row=""/>
      <Ships.Boat/>
      <object name="Inn">
        <object name="Crew"><object name="Name"><Caption text="inn"/></object></object>
        <object name="Bar"><Knob label="#Crew/Name"/></object>
      </object>
      <object name="Yard">
        <Store Door="#Inn"/>
        <object name="Row" count="2"><Caption text="{n}"/></object>
        <Ships.Boat name="New"/>
      </object>
      <object name="Door"/>
      <object name="Row" count="3"><Caption/></object>
    </object>)");
  EXPECT_EQ(Mistake(), "");
  EXPECT_EQ(port->Child("Boat")->Get<Knob>()->label->text, "boat");
  EXPECT_EQ(port->Child("Inn/Bar")->Get<Knob>()->label->text, "inn");
  EXPECT_EQ(port->Get<Store>()->Door, port->Child("Door")) << "an empty field asks for its own name";
  EXPECT_TRUE(port->Get<Store>()->Row.empty()) << "unless content says that it stays empty";

  Ref<Store> yard = port->Child("Yard")->Get<Store>();
  EXPECT_EQ(yard->Door, port->Child("Inn"));
  // The Yard has 2 objects called Row and the port around it has 3 more. The nearest row alone is
  // taken, so the count is 2 and not 5.
  ASSERT_EQ(yard->Row.Count(), 2) << "a row ends where its first one has its neighbours";
  EXPECT_EQ(yard->Row[1]->text, "1");
  port->Child("Yard/New")->Get<Knob>()->click[0]();
  EXPECT_EQ(yard->heard, "left ") << "a template calls what the tree around it has";
}

TEST_F(BuilderTest, ControlsCallOperationsWithOneConstant) {
  // The raw string needs the delimiter xml because the click text ends in )", which would close a
  // plain one. The semicolon inside Say(a; b) belongs to its constant and does not part two calls.
  Ref<Object> shop = Build(R"xml(
    <object>
      <Store/>
      <object name="Door"/>
      <object name="All">
        <Knob click="Store.Take(3); Store.Turn(right); Store.Say(a; b); Store.Enter(#Door); Store.Leave()"/>
      </object>
      <object name="Slider"><Knob click="Store.Take"/></object>
    </object>)xml");
  EXPECT_EQ(Mistake(), "");
  // What content binds goes with the copies of live objects.
  Ref<Object> copy = World::Copy(*shop);
  // The new name appears in heard only if Enter was bound to the copy's door; a call still tied to
  // the original would say Door.
  copy->Child("Door")->SetName("copied");
  for (const Call& call : copy->Child("All")->Get<Knob>()->click) call();
  // The Slider's click has no constant, so the value given by the control is passed on: 7.0
  // reaches Take as the whole number 7.
  copy->Child("Slider")->Get<Knob>()->click[0](7.0);
  EXPECT_EQ(copy->Get<Store>()->heard, "took 3 right a; b copied left took 7 ");
}

TEST_F(BuilderTest, RecordsAreElementsInsideAComponent) {
  // The second record asks for a shelf that does not exist. It causes no mistake below, because
  // the user's records replace the list before its names are looked up.
  folder.Write("templates/Shop.xml", R"(
    <object>
      <Store Door="#Low">
        <wares id="rum" price="5" shelf="#Low"/>
        <wares id="cloth" shelf="#Missing"/>
      </Store>
      <object name="Low"/>
      <object name="High"/>
    </object>)");
  Ref<Object> shop = Build(R"(
    <Shop>
      <Store><wares id="tea" price="3" shelf="#High"/><wares id="silk" shelf="#Low"/></Store>
    </Shop>)");
  EXPECT_EQ(Mistake(), "");
  Ref<Store> store = shop->Get<Store>();
  ASSERT_EQ(store->wares.Count(), 2) << "the user's list takes the place of the template's";
  EXPECT_EQ(store->wares[0].id, "tea");
  EXPECT_EQ(store->wares[0].price, 3);
  EXPECT_EQ(store->wares[0].shelf, shop->Child("High"));
}

TEST_F(BuilderTest, AMistakeIsOneLineAndTheRestIsThere) {
  folder.Write("templates/Loop.xml", "<object><object><Loop/></object></object>");
  folder.Write("templates/Torn.xml", "<object>\n<object></Torn>");
  folder.Write("ui/wrong.xml", "<object>\n  <Caption size='3'/>\n</object>");
  const std::string start = "content/templates/Tested.xml:2: ", here = start + "Tested: ";
  // Two rows of copies matter here: B is ambiguous because A_0 and A_1 each hold one at the same
  // distance, and the wrong template is reported once, for wrong_0, although three are asked for.
  struct {
    const char* inside;
    std::string line;
  } cases[] = {
      {"<attributes text='Rest'/>",
       start + "Tested: text: a part and its field, such as Title.text was expected instead of \"Rest\""},
      {"<Captain/>", here + "<Captain> is neither a component class nor a template"},
      {"<Caption txt='a'/>", here + "txt: there is no such field"},
      {"<Caption color='reddish'/>",
       here + "color: a colour such as #RRGGBB, #RRGGBBAA or red was expected instead of \"reddish\""},
      {"<object layer='40'/>", start + "Tested/object: layer: index 40 is outside of 0..31"},
      {"<object text='a'/>", start + "Tested/object: text: no component here has such a field"},
      {"<object name='A'><Caption/></object><object name='B'><Knob label='#A/B'/></object>",
       start + "Tested/B: label: there is no #A/B"},
      {"<object name='A' count='2'><object name='B'/></object><Knob label='#B'/>",
       here + "label: \"B\" may be Tested/A_0/B or Tested/A_1/B"},
      {"<object name='A'/><Knob label='#A'/>", here + "label: Tested/A has no Caption"},
      {"<Knob icon='icons/none'/>", here + "icon: there is no Sprite \"icons/none\""},
      {"<Knob click='Store.Take(1)'/>", here + "click: there is no Store near"},
      {"<Store Door='#A' amount='3'/><object name='A'/>",
       here + "amount: the game sets this field, not content"},
      {"<Store Door='#A'/><object name='A'/><Knob click='Store.Take(many)'/>",
       here + "click: a whole number was expected instead of \"many\""},
      {"<Store/>", here + "Store.Door is empty"},
      {"<Store Door='#A'><wares id='rum'/></Store><object name='A'/>",
       here + "Store.wares[0].shelf is empty"},
      {"<Loop/>",
       "content/templates/Loop.xml:1: Tested/Loop/object: the template Loop is used inside itself"},
      {"<Torn/>", "content/templates/Torn.xml:2: Start-end tags mismatch"},
      {"<wrong count='3'/>", "content/ui/wrong.xml:2: Tested/wrong_0: size: there is no such field"},
  };
  for (auto& [inside, line] : cases) {
    // Tested.xml is written anew for each case, so what was loaded for the last one has to go
    // first.
    Assets::Release();
    Ref<Object> root = Build("<object>\n" + std::string(inside) + "\n<object name='Rest'/></object>");
    // The whole list is compared: a mistake that drew a second line after it would fail. Rest
    // comes after the faulty element and shows that building went on.
    EXPECT_EQ(mistakes, std::vector<std::string>{line}) << inside;
    EXPECT_TRUE(root->Child("Rest")) << inside;
  }
}
