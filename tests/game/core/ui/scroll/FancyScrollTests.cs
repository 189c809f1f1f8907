namespace Tests.Game.Core.Ui.Scroll;

/// <summary>Tests scrolling lists and grids that reuse their cells. Four cells of a list are visible at the same time.</summary>
public sealed class FancyScrollTests : UiTest
{
    const float ViewHeight = 200, CellHeight = 50;

    /// <summary>How often any cell was given an item.</summary>
    static int fillCount;

    NumberList AddList(int count, Action<NumberList>? configure = null)
    {
        var list = Screen.AddCellList(ViewHeight, configure);
        list.Rect.SizeDelta = new(120, ViewHeight);
        list.ShowNumbers(count);
        StepWorld();
        return list;
    }

    /// <summary>Returns the visible items, and how far the upper edge of each lies below that of the list. An item that is cut off there has a negative
    /// distance.</summary>
    static List<(int Item, float Distance)> GetVisibleItems(NumberList list)
    {
        List<(int Item, float Distance)> visibleItems = [];
        var upperEdgeOfList = list.Rect.WorldBounds.Max.Y;
        foreach (var cell in list.Object.GetAllInBranch<NumberCell>())
        {
            // other cells are kept ready above and below the visible part of the list
            var distance = MathF.Round(upperEdgeOfList - cell.Rect.WorldBounds.Max.Y, 2);
            if (distance is > -CellHeight and < ViewHeight)
                visibleItems.Add((cell.ShownItem, distance));
        }

        visibleItems.Sort();
        return visibleItems;
    }

    static void AssertShows((int Item, float Distance) visibleItem, int expectedItem, float expectedDistance)
    {
        Assert.Equal(expectedItem, visibleItem.Item);
        Assert.Equal(expectedDistance, visibleItem.Distance);
    }

    /// <param name="alignment">0 places the item at the upper edge of the view, 0.5 in its middle, and 1 at its lower edge.</param>
    /// <param name="expectedFirstItem">The first visible item. The view is as high as four items.</param>
    /// <param name="hiddenHeight">How much of the first visible item is cut off at the upper edge of the view.</param>
    [Theory]
    [InlineData(0, 0.5f, 0, 0)]
    [InlineData(0, 1, 0, 0)]
    [InlineData(500, 0, 500, 0)]
    [InlineData(500, 0.5f, 498, CellHeight / 2)] // one and a half items are visible above the item in the middle
    [InlineData(500, 1, 497, 0)]
    [InlineData(9999, 0, 9996, 0)] // the last item can't move any higher than to the lower edge
    [InlineData(12000, 0.5f, 9996, 0)]
    [InlineData(-5, 0, 0, 0)]
    public void Jumping_to_a_list_item_places_it_at_the_requested_position(int item, float alignment, int expectedFirstItem, float hiddenHeight)
    {
        var list = AddList(10_000);
        list.JumpToItem(item, alignment);
        StepWorld(30);
        var firstItem = GetVisibleItems(list)[0];
        Assert.Equal(expectedFirstItem, firstItem.Item);
        Assert.Equal(-hiddenHeight, firstItem.Distance, 0.1f);

        // the list needs only a few cells, although it has 10,000 items
        Assert.InRange(list.Object.GetAllInBranch<NumberCell>(withInactive: true).Count, 4, 7);
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(1, false)]
    [InlineData(4, false)]
    [InlineData(5, true)]
    public void List_scrolls_only_if_it_is_longer_than_its_view(int count, bool canScroll)
    {
        var list = AddList(count);

        // tries to scroll beyond the end, first by a jump and then with a finger
        var middle = list.Rect.WorldBounds.Centre;
        list.JumpToItem(count + 3, alignment: 0.5f);
        Drag(middle, middle + new Vector2(0, 80));
        StepWorld(60);
        Assert.Equal(canScroll, list.CanScroll);
        Assert.Equal(canScroll, Screen.Find("scrollbar")!.IsActiveSelf);

        // four items fit into the view, so the list of five items must have moved by one item, and the others must not have moved
        AssertShowsItemsInOrder(list, firstItem: canScroll ? 1 : 0, itemCount: Math.Min(count, 4));

        // at its start, a list has the scroll position 0, and at its end the index of its last item
        var indexOfLastItem = count - 1;
        Assert.Equal(canScroll ? indexOfLastItem : 0f, list.ScrollPosition);
    }

    /// <summary>Checks that exactly these items are visible, one below the other, and that the first one is at the upper edge of the list.</summary>
    static void AssertShowsItemsInOrder(NumberList list, int firstItem, int itemCount)
    {
        var visibleItems = GetVisibleItems(list);
        Assert.Equal(itemCount, visibleItems.Count);
        for (var index = 0; index < itemCount; index++)
            AssertShows(visibleItems[index], expectedItem: firstItem + index, expectedDistance: index * CellHeight);
    }

    /// <param name="spacing">The space between two items. There is none after the last one.</param>
    [Theory]
    [InlineData(6, 0)]
    [InlineData(13, 0)]
    [InlineData(4, 10)]
    public void List_exactly_as_long_as_its_view_has_no_scrollbar(int count, float spacing)
    {
        var list = AddList(count, list => list.spacing = spacing);
        var contentHeight = count * CellHeight + (count - 1) * spacing;
        list.Rect.SizeDelta = new(120, contentHeight);
        StepWorld(2);
        Assert.False(list.CanScroll);
        Assert.False(Screen.Find("scrollbar")!.IsActiveSelf);
    }

    void TapLowerEndOfScrollbar() => Tap(Screen.Find("scrollbar")!.Rect!.WorldBounds.Min + Vector2.One);

    [Fact]
    public void List_keeps_its_padding_at_both_ends()
    {
        const float upperPadding = 12, lowerPadding = 20;
        var list = AddList(100, static list =>
        {
            list.paddingHead = upperPadding;
            list.paddingTail = lowerPadding;
            list.spacing = 10;
            list.reuseCellMarginCount = 1; // keeps one more cell ready beyond each end of the view
        });
        AssertShows(GetVisibleItems(list)[0], expectedItem: 0, expectedDistance: upperPadding);

        // scrolls to the end of the list, where the last item must end above the padding at the lower edge
        TapLowerEndOfScrollbar();
        StepWorld(60);
        AssertShows(GetVisibleItems(list)[^1], expectedItem: 99, expectedDistance: ViewHeight - lowerPadding - CellHeight);

        // returns to the start
        list.ResetScroll();
        AssertShows(GetVisibleItems(list)[0], expectedItem: 0, expectedDistance: upperPadding);
    }

    [Fact]
    public void Dragged_list_keeps_gliding_and_springs_back_at_its_ends()
    {
        var list = AddList(10_000);
        var middle = list.Rect.WorldBounds.Centre;
        fillCount = 0;

        // after its release, the list must glide on to later items
        Drag(middle, middle + new Vector2(0, 90));
        var firstAfterDrag = GetVisibleItems(list)[0].Item;
        StepWorld(120);
        var firstAfterGlide = GetVisibleItems(list)[0].Item;
        Assert.True(firstAfterDrag >= 1 && firstAfterGlide > firstAfterDrag,
            $"first item {firstAfterDrag} after the drag, {firstAfterGlide} after gliding");

        // each item that has come into view meanwhile was given a cell once, with a tolerance of two items
        Assert.InRange(fillCount, firstAfterGlide, firstAfterGlide + 2);

        AssertSpringsBackToStart(list);
    }

    /// <summary>Pulls the list downwards at its start. An empty space must appear above the first item, and disappear after the release.</summary>
    void AssertSpringsBackToStart(NumberList list)
    {
        var middle = list.Rect.WorldBounds.Centre;
        list.ResetScroll();
        Drag(middle, middle - new Vector2(0, 90));
        Assert.InRange(GetVisibleItems(list)[0].Distance, 10, 80);

        // the scrollbar shows which part of the list is visible: because of the empty space, less than four of 10,000 items
        Assert.InRange(Screen.Find("scrollbar")!.Get<Scrollbar>()!.VisibleFraction, 0, 4 / 10_000f);

        StepWorld(90);
        AssertShows(GetVisibleItems(list)[0], expectedItem: 0, expectedDistance: 0);
    }

    [Fact]
    public void List_scrolls_by_itself_to_an_item_or_after_a_tap_on_the_scrollbar()
    {
        // the list must arrive at this item after half a second, which has 30 steps
        var list = AddList(10_000);
        var arrivals = 0;
        list.ScrollToItem(5000, seconds: 0.5f, onArrived: () => arrivals++);
        StepWorld(31);
        Assert.Equal(1, arrivals);
        AssertShows(GetVisibleItems(list)[0], expectedItem: 5000, expectedDistance: 0);

        // at the end of the list, the last four items are visible
        TapLowerEndOfScrollbar();
        Assert.Equal(9996, GetVisibleItems(list)[0].Item);
    }

    [Fact]
    public void Dragging_a_list_continues_when_its_items_are_replaced()
    {
        var list = AddList(100);
        var middle = list.Rect.WorldBounds.Centre;
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, middle));
        for (var distance = 0; distance <= 100; distance += 10)
        {
            World.Input.AddEvent(new InputEvent(InputKind.PointerMove, middle + new Vector2(0, distance)));
            StepWorld();

            // fills the list again while the finger drags it, each time with one more item
            list.ShowNumbers(20 + distance / 10);
        }

        // the first 10 units of the movement only begin the drag; the other 90 have moved item 0 and the larger part of item 1 out of the view
        const float listMovement = 100 - 10;
        AssertShows(GetVisibleItems(list)[0], expectedItem: 1, expectedDistance: CellHeight - listMovement);

        // after its release, the list must glide on, although its items are replaced once more
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, middle + new Vector2(0, 100)));
        StepWorld(2);
        list.ShowNumbers(100);
        StepWorld(60);
        Assert.InRange(GetVisibleItems(list)[0].Item, 3, 20);
    }

    [Fact]
    public void List_scrolls_to_its_new_end_when_it_becomes_shorter()
    {
        var list = AddList(100);
        list.JumpToItem(99, alignment: 1);

        // the last of the ten items must be at the lower edge of the view
        list.ShowNumbers(10);
        StepWorld(60);
        AssertShows(GetVisibleItems(list)[^1], expectedItem: 9, expectedDistance: ViewHeight - CellHeight);

        // three items are shorter than the view, so they must begin at its upper edge
        list.ShowNumbers(3);
        StepWorld(60);
        Assert.Equal([(0, 0f), (1, 50f), (2, 100f)], GetVisibleItems(list));
    }

    [Fact]
    public void Scrolling_between_two_items_allocates_no_memory()
    {
        var list = AddList(10_000);
        var scroller = list.Object.Get<Scroller>()!;

        // the first time may still allocate memory, for example for new cells
        ScrollInSmallSteps();
        Assert.Equal(0, MeasureAllocatedBytes(ScrollInSmallSteps));

        void ScrollInSmallSteps()
        {
            for (var index = 0; index < 20; index++)
            {
                // all these positions lie between items 700 and 701
                scroller.Position = 700 + index * 0.01f;
                World.Step();
            }
        }
    }

    [Fact]
    public void List_keeps_its_scroll_position_after_reactivation_or_resizing()
    {
        var list = AddList(100);
        list.JumpToItem(50, alignment: 0);
        var visibleItems = GetVisibleItems(list);

        // the list is hidden and shown again
        list.Object.SetActive(false);
        StepWorld();
        list.Object.SetActive(true);
        StepWorld();
        Assert.Equal(visibleItems, GetVisibleItems(list));

        // the list becomes half as high
        list.Rect.SizeDelta = new(120, 100);
        StepWorld(2);
        AssertShows(GetVisibleItems(list)[0], expectedItem: 50, expectedDistance: 0);
    }

    /// <param name="position">The item in the middle. The list has the items 0 to 4, so -6 and 14 both lead to item 4.</param>
    [Theory]
    [InlineData(true, 0, "34012")]
    [InlineData(true, -6, "23401")]
    [InlineData(true, 14, "23401")]
    [InlineData(false, 0, "012")]
    public void Looping_list_continues_with_the_first_item_after_the_last(bool isEndless, float position, string expectedItems)
    {
        var list = Screen.AddCellList<LoopingList>(100, list => list.loop = isEndless, hasScrollbar: false);
        list.ShowNumbers(5, position);
        var shownItems = list.Object.GetAllInBranch<LoopingCell>().OrderBy(static cell => cell.Position).Select(static cell => cell.ShownItem);
        Assert.Equal(expectedItems, string.Concat(shownItems));
    }

    [Fact]
    public void Grid_fills_its_rows_and_hides_unused_cells_in_the_last_row()
    {
        // the items fill ten rows, and half of the eleventh one; five rows are visible at the same time
        const int columnCount = 4, itemCount = 10 * columnCount + 2;
        const float cardSize = ViewHeight / 5, columnGap = 10;
        var grid = Screen.AddCellList<NumberGrid>(ViewHeight, static grid =>
        {
            grid.startAxisCellCount = columnCount;
            grid.cellSize = new(cardSize);
            grid.startAxisSpacing = columnGap;
        });
        grid.Rect.SizeDelta = new(300, ViewHeight);
        grid.UpdateContents((IReadOnlyList<int>)[.. Enumerable.Range(0, itemCount)]);

        // items 8 and 9 are neighbours in the third row, which must move to the upper edge of the grid
        grid.JumpToItem(9);
        StepWorld();
        var upperEdge = grid.Rect.WorldBounds.Max.Y;
        var card8 = FindCard(8).Rect.WorldBounds;
        var card9 = FindCard(9).Rect.WorldBounds;
        Assert.Equal(upperEdge, card9.Max.Y, 0.1f);
        Assert.Equal(cardSize + columnGap, card9.Min.X - card8.Min.X, 0.1f);

        // at the end, each item of the last five rows must be shown exactly once
        grid.JumpToItem(itemCount - 1);
        StepWorld();
        const int firstVisibleItem = 6 * columnCount;
        var cardsBelowUpperEdge = grid.Object.GetAllInBranch<NumberCard>().Where(card => card.Rect.WorldBounds.Max.Y <= upperEdge + 1);
        var shownItems = cardsBelowUpperEdge.Select(static card => card.ShownItem).Where(static item => item >= firstVisibleItem);
        Assert.Equal(Enumerable.Range(firstVisibleItem, itemCount - firstVisibleItem), shownItems.Order());

        NumberCard FindCard(int item) => grid.Object.GetAllInBranch<NumberCard>().Single(card => card.ShownItem == item);
    }

    sealed class NumberList : CustomFancyScrollRect<int>
    {
        static readonly PooledTemplate<ReusableCell<int, ScrollListSharedData>> cell = new("cell", static parent =>
        {
            var body = AddBox(parent, "cell", new(100, CellHeight));
            return body.Add<NumberCell>();
        });

        protected override PooledTemplate<ReusableCell<int, ScrollListSharedData>> CellPrefab => cell;
        protected override float CellSize => CellHeight;
        public float ScrollPosition => Scroller.Position;
        public bool CanScroll => Scrollable;

        public void ShowNumbers(int count) => UpdateContents([.. Enumerable.Range(0, count)]);

        public void JumpToItem(int item, float alignment) => JumpTo(item, alignment);

        public void ScrollToItem(int item, float seconds, Action onArrived) => ScrollTo(item, seconds, alignment: 0, onArrived);
    }

    sealed class NumberCell : FancyScrollRectCell<int, ScrollListSharedData>
    {
        public int ShownItem;

        public override void UpdateContent(int item)
        {
            ShownItem = item;
            fillCount++;
        }
    }

    sealed class NumberGrid : FancyGridView<int>
    {
        static readonly PooledTemplate<ReusableCell<int, FancyGridContext>> card = new("card",
            static parent => AddBox(parent, "card", new(40)).Add<NumberCard>());

        protected override void SetupCellTemplate() => Setup<Row>(card);

        public void JumpToItem(int item) => JumpTo(item, alignment: 0);

        sealed class Row : DefaultCellGroup;
    }

    sealed class NumberCard : FancyGridViewCell<int, FancyGridContext>
    {
        public int ShownItem;

        public override void UpdateContent(int item) => ShownItem = item;
    }

    sealed class LoopingList : CustomFancyScrollView<int>
    {
        static readonly PooledTemplate<ReusableCell<int, NullContext>> cell = new("cell", static parent => AddBox(parent, "cell", new(10)).Add<LoopingCell>());

        protected override PooledTemplate<ReusableCell<int, NullContext>> CellPrefab => cell;

        public void ShowNumbers(int count, float position)
        {
            UpdateContents([.. Enumerable.Range(0, count)]);
            UpdatePosition(position);
        }
    }

    sealed class LoopingCell : ReusableCell<int, NullContext>
    {
        public float Position;
        public int ShownItem;

        public override void UpdateContent(int item) => ShownItem = item;

        public override void UpdatePosition(float position) => Position = position;
    }
}
