/*
 * Checks where rows, columns, grids and fitters put their children, inside a root of 400 by 300.
 * Tests build a small tree, let the layout run through App::Step or at once through Layout::Force,
 * and compare rectangles counted from the parent's upper left corner. Changes to the tree or to a
 * layout's fields are compared only after such a run.
 */
#include "engine/ui/Layout.h"

#include <gtest/gtest.h>

#include "engine/app/App.h"
#include "engine/ui/Image.h"

namespace {

class SizeWatcher : public Component {
 public:
  static void Describe(Members<SizeWatcher>& members);
  std::string seen;

 private:
  // Writes down each reported width, so that a report too many shows up in the text as well as a
  // missing one.
  void OnRectResized() override { seen += std::to_string(static_cast<int>(gameObject->Width())) + " "; }
};

COMPONENT(SizeWatcher, Component) {}

class LayoutTest : public testing::Test {
 protected:
  void SetUp() override {
    App::Start({});
    root = GameObject::Create("Root");
    root->SetSize({400, 300});
  }
  void TearDown() override { App::Quit(); }

  GameObject* Item(Vector2 size, GameObject* parent = nullptr) {
    GameObject* item = GameObject::Create("Item", parent ? parent : root);
    item->SetSize(size);
    return item;
  }
  // The rectangle counted from the upper left corner of the parent.
  static Rect Place(const GameObject* item) {
    // Positions have y pointing up and count from pivots, so the pivot's share is taken out and y
    // turned round. For a centred item of 50 by 40 in the root, x is 0 - 25 + 200 = 175 and y is
    // 150 - 0 - 20 = 130.
    const Rect above = item->Parent()->OwnRect();
    const Rect own = item->OwnRect();
    const Vector3 at = item->LocalPosition();
    return {at.x + own.x - above.x, above.Top() - at.y - own.Top(), own.width, own.height};
  }

  GameObject* root;
};

TEST_F(LayoutTest, ARowPlacesWhatIsActiveAndNotIgnored) {
  auto* row = root->Add<RowLayout>();
  row->spacing = 10;
  row->padding = {20, 5, 0, 0};
  GameObject* first = Item({50, 40});
  GameObject* hidden = Item({50, 40});
  GameObject* ignored = Item({50, 40});
  GameObject* last = Item({60, 20});
  // Another pivot than the others have, since the place of the rectangle must not depend on it.
  last->SetPivot({0, 1});
  hidden->SetActive(false);
  ignored->Add<LayoutItem>()->ignoreLayout = true;
  App::Step();
  EXPECT_EQ(Place(first), (Rect{20, 5, 50, 40}));
  // 20 of padding, 50 for the first and 10 of spacing: the hidden and the ignored item take no
  // room, not even a gap.
  EXPECT_EQ(Place(last), (Rect{80, 5, 60, 20}));
  EXPECT_EQ(Place(ignored), (Rect{175, 130, 50, 40}));

  row->reverse = true;
  row->childAlignment = TextAlign::BottomRight;
  Layout::Force();
  // The content is 60 + 10 + 50 = 120 wide and ends at the right edge, so it begins at 280. Each
  // item stands on the bottom by its own height.
  EXPECT_EQ(Place(last), (Rect{280, 280, 60, 20}));
  EXPECT_EQ(Place(first), (Rect{350, 260, 50, 40}));
}

TEST_F(LayoutTest, AColumnGrowsWithItsRowsAndTheirContent) {
  auto* column = root->Add<ColumnLayout>();
  column->spacing = 4;
  column->controlWidth = column->expandWidth = column->controlHeight = true;
  root->Add<ContentSizeFitter>()->fitHeight = true;
  for (const float height : {30.0f, 50.0f}) {
    // The size is a dummy; the column has to replace it.
    GameObject* line = Item({1, 1});
    auto* row = line->Add<RowLayout>();
    row->padding.top = 2;
    row->expandWidth = row->controlWidth = true;
    Item({10, height}, line);
    Item({10, 20}, line);
  }
  Layout::Force();
  // The lines need 30 + 2 and 50 + 2, and with the gap of 4 that makes 88.
  EXPECT_EQ(root->Size(), (Vector2{400, 88}));
  EXPECT_EQ(Place(root->Child(1)), (Rect{0, 36, 400, 52}));
  EXPECT_EQ(Place(root->Child(1)->Child(1)), (Rect{200, 2, 200, 20}));
  Item({10, 12})->Add<LayoutItem>()->preferredHeight = 60;
  root->Child(0)->SetActive(false);
  Layout::Force();
  // The line that is left, the gap and the preferred height: 52 + 4 + 60.
  EXPECT_EQ(root->Height(), 116);
}

TEST_F(LayoutTest, AGridFillsItsWidth) {
  auto* grid = root->Add<GridLayout>();
  grid->cellSize = {90, 50};
  grid->spacing = {20, 10};
  grid->childAlignment = TextAlign::Top;
  root->Add<ContentSizeFitter>()->fitHeight = true;
  for (int i = 0; i < 5; i++) Item({1, 1});
  Layout::Force();
  // Three cells need 310 of the 400, a fourth would need 420, so five cells make two rows.
  EXPECT_EQ(root->Height(), 110);
  // The 90 left over are halved, so columns begin at 45, 155 and 265; the short second row keeps
  // to these columns.
  EXPECT_EQ(Place(root->Child(2)), (Rect{265, 0, 90, 50}));
  EXPECT_EQ(Place(root->Child(4)), (Rect{155, 60, 90, 50}));
}

TEST_F(LayoutTest, ComponentsHearOfNewSizes) {
  GameObject* line = Item({100, 20});
  line->SetAnchors({0, 0}, {1, 0});
  line->SetSizeDelta({-20, 20});
  auto* watcher = line->Add<SizeWatcher>();
  App::Step();
  // A second step without a change must not bring a second report.
  App::Step();
  root->SetSize({500, 300});
  App::Step();
  App::Step();
  root->Add<ContentSizeFitter>()->fitWidth = true;
  root->Add<LayoutItem>()->preferredWidth = 220;
  App::Step();
  EXPECT_EQ(watcher->seen, "380 480 200 ");
}

TEST_F(LayoutTest, AspectRatiosAreKept) {
  using Mode = AspectRatioFitter::Mode;
  const struct {
    Mode mode;
    Vector2 size;
  } cases[] = {{Mode::None, {80, 80}},
               {Mode::WidthControlsHeight, {80, 40}},
               {Mode::HeightControlsWidth, {160, 80}},
               {Mode::FitInParent, {400, 200}},
               {Mode::EnvelopeParent, {600, 300}}};
  for (const auto& one : cases) {
    GameObject* item = Item({80, 80});
    auto* fitter = item->Add<AspectRatioFitter>();
    fitter->mode = one.mode;
    fitter->aspectRatio = 2;
    Layout::Force();
    // With a ratio of 2, fitting into 400 by 300 is bound by the width, and covering it by the
    // height.
    EXPECT_EQ(item->Size(), one.size) << EnumName(one.mode);
  }
}

}  // namespace
