namespace Tests.Game.Core.Ui.Scroll;

/// <summary>Tests scrolling lists and grids that reuse their cells. The visible part is 200 units high, and each cell 50.</summary>
public sealed class FancyScrollTests : UiTest
{
    static int fillCount;

    NumberList AddList(int count, Action<NumberList>? configure = null)
    {
        var list = Screen.AddCellList(200, configure);
        list.Rect.SizeDelta = new(120, 200);
        list.ShowNumbers(count);
        StepWorld();
        return list;
    }

    /// <summary>Returns the visible items, each with its distance from the upper edge of the list.</summary>
    static List<(int Item, float Distance)> GetVisibleItems(NumberList list) =>
    [
        .. list.Object.GetAllInBranch<NumberCell>()
            .Select(cell => (cell.ShownItem, MathF.Round(list.Rect.WorldBounds.Max.Y - cell.Rect.WorldBounds.Max.Y, 2)))
            .Where(static cell => cell.Item2 is > -50 and < 200).Order(),
    ];

    [Theory]
    [InlineData(0, 0.5f, 0)]
    [InlineData(0, 1, 0)]
    [InlineData(500, 0, 500)]
    [InlineData(500, 0.5f, 498.5f)]
    [InlineData(500, 1, 497)]
    [InlineData(9999, 0, 9996)]
    [InlineData(12000, 0.5f, 9996)]
    [InlineData(-5, 0, 0)]
    public void Jumping_to_a_list_item_places_it_at_the_requested_position(int item, float alignment, float expectedFirst)
    {
        var list = AddList(10_000);
        list.JumpToItem(item, alignment);
        StepWorld(30);
        var visibleItems = GetVisibleItems(list);
        Assert.Equal((float)Math.Floor(expectedFirst), visibleItems[0].Item);
        Assert.Equal((MathF.Floor(expectedFirst) - expectedFirst) * 50, visibleItems[0].Distance, 0.1f);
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
        list.JumpToItem(count + 3, 0.5f);
        Drag(list.Rect.WorldBounds.Centre, list.Rect.WorldBounds.Centre + new Vector2(0, 80));
        StepWorld(60);
        Assert.Equal(canScroll, list.CanScroll);
        Assert.Equal(canScroll ? 4f : 0, list.ScrollPosition);
        Assert.Equal(canScroll, Screen.Find("scrollbar")!.IsActiveSelf);
        Assert.Equal(Enumerable.Range(canScroll ? 1 : 0, Math.Min(count, 4)).Select((item, index) => (item, index * 50f)), GetVisibleItems(list));
    }

    [Theory]
    [InlineData(6, 0)]
    [InlineData(13, 0)]
    [InlineData(4, 10)]
    public void List_exactly_as_long_as_its_view_has_no_scrollbar(int count, float spacing)
    {
        var list = AddList(count, list => list.spacing = spacing);
        list.Rect.SizeDelta = new(120, count * (50 + spacing) - spacing);
        StepWorld(2);
        Assert.False(list.CanScroll);
        Assert.False(Screen.Find("scrollbar")!.IsActiveSelf);
    }

    [Fact]
    public void List_keeps_its_padding_at_both_ends()
    {
        var list = AddList(100, static list => (list.paddingHead, list.paddingTail, list.spacing, list.reuseCellMarginCount) = (12, 20, 10, 1));
        Assert.Equal((0, 12f), GetVisibleItems(list)[0]);
        Tap(Screen.Find("scrollbar")!.Rect!.WorldBounds.Min + Vector2.One);
        StepWorld(60);
        Assert.Equal((99, 200f - 20 - 50), GetVisibleItems(list)[^1]);
        list.ResetScroll();
        Assert.Equal((0, 12f), GetVisibleItems(list)[0]);
    }

    [Fact]
    public void Dragged_list_keeps_gliding_and_springs_back_at_its_ends()
    {
        var list = AddList(10_000);
        var middle = list.Rect.WorldBounds.Centre;
        fillCount = 0;
        Drag(middle, middle + new Vector2(0, 90));
        var dragged = GetVisibleItems(list)[0].Item;
        StepWorld(120);
        var glided = GetVisibleItems(list)[0].Item;
        Assert.True(dragged >= 1 && glided > dragged, $"first item {dragged} after the drag, {glided} after gliding");
        Assert.InRange(fillCount, glided, glided + 2);

        list.ResetScroll();
        Drag(middle, middle - new Vector2(0, 90));
        Assert.InRange(GetVisibleItems(list)[0].Distance, 10, 80);
        Assert.InRange(Screen.Find("scrollbar")!.Get<Scrollbar>()!.VisibleFraction, 0, 4 / 10_000f);
        StepWorld(90);
        Assert.Equal((0, 0f), GetVisibleItems(list)[0]);

        var arrived = 0;
        list.ScrollToItem(5000, 0.5f, () => arrived++);
        StepWorld(31);
        Assert.Equal(1, arrived);
        Assert.Equal((5000, 0f), GetVisibleItems(list)[0]);
        Tap(Screen.Find("scrollbar")!.Rect!.WorldBounds.Min + Vector2.One);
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

        Assert.Equal((1, -40f), GetVisibleItems(list)[0]);
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, middle + new Vector2(0, 100)));
        StepWorld(2);
        list.ShowNumbers(100);
        StepWorld(60);
        Assert.InRange(GetVisibleItems(list)[0].Item, 3, 20);

        // scrolls to the end of a long list and makes the list shorter; it must then scroll to its new end
        list.JumpToItem(99, 1);
        list.ShowNumbers(10);
        StepWorld(60);
        Assert.Equal((9, 150f), GetVisibleItems(list)[^1]);
        list.ShowNumbers(3);
        StepWorld(60);
        Assert.Equal([(0, 0f), (1, 50f), (2, 100f)], GetVisibleItems(list));
    }

    [Fact]
    public void Scrolling_between_two_items_allocates_no_memory()
    {
        var list = AddList(10_000);
        var scroller = list.Object.Get<Scroller>()!;
        Run();
        Assert.Equal(0, MeasureAllocatedBytes(Run));

        void Run()
        {
            for (var index = 0; index < 20; index++)
            {
                scroller.Position = 700 + index * 0.01f;
                World.Step();
            }
        }
    }

    [Fact]
    public void List_keeps_its_scroll_position_after_reactivation_or_resizing()
    {
        var list = AddList(100);
        list.JumpToItem(50, 0);
        var visibleItems = GetVisibleItems(list);
        list.Object.SetActive(false);
        StepWorld();
        list.Object.SetActive(true);
        StepWorld();
        Assert.Equal(visibleItems, GetVisibleItems(list));
        list.Rect.SizeDelta = new(120, 100);
        StepWorld(2);
        Assert.Equal((50, 0f), GetVisibleItems(list)[0]);
    }

    [Theory]
    [InlineData(true, 0, "34012")]
    [InlineData(true, -6, "23401")]
    [InlineData(true, 14, "23401")]
    [InlineData(false, 0, "012")]
    public void Looping_list_continues_with_the_first_item_after_the_last(bool isEndless, float position, string expectedItems)
    {
        var ring = Screen.AddCellList<LoopingList>(100, ring => ring.loop = isEndless, hasScrollbar: false);
        ring.ShowNumbers(5, position);
        Assert.Equal(expectedItems,
            string.Concat(ring.Object.GetAllInBranch<LoopingCell>().Select(static bead => bead.ItemAtPosition).Order().Select(static place => place.Shown)));
    }

    [Fact]
    public void Grid_fills_its_rows_and_hides_unused_cells_in_the_last_row()
    {
        var grid = Screen.AddCellList<NumberGrid>(200, static grid => (grid.cellSize, grid.startAxisSpacing) = (new(40), 10));
        grid.Rect.SizeDelta = new(300, 200);
        grid.UpdateContents((IReadOnlyList<int>)[.. Enumerable.Range(0, 42)]);
        grid.JumpToItem(9);
        StepWorld();
        var cards = grid.Object.GetAllInBranch<NumberCard>();
        var eighth = cards.Single(static card => card.ShownItem == 8);
        var ninth = cards.Single(static card => card.ShownItem == 9);
        Assert.Equal(grid.Rect.WorldBounds.Max.Y, ninth.Rect.WorldBounds.Max.Y, 0.1f);
        Assert.Equal(50, ninth.Rect.WorldBounds.Min.X - eighth.Rect.WorldBounds.Min.X, 0.1f);
        grid.JumpToItem(41);
        StepWorld();
        Assert.Equal([24, .. Enumerable.Range(25, 17)], grid.Object.GetAllInBranch<NumberCard>()
            .Where(card => card.Rect.WorldBounds.Max.Y <= grid.Rect.WorldBounds.Max.Y + 1)
            .Select(static card => card.ShownItem).Order()
            .SkipWhile(static item => item < 24));
    }

    sealed class NumberList : CustomFancyScrollRect<int>
    {
        static readonly PooledTemplate<ReusableCell<int, ScrollListSharedData>> cell = new("cell", static parent =>
        {
            var body = AddBox(parent, "cell", new(100, 50));
            return body.Add<NumberCell>();
        });

        protected override PooledTemplate<ReusableCell<int, ScrollListSharedData>> CellPrefab => cell;
        protected override float CellSize => 50;
        public float ScrollPosition => Scroller.Position;
        public bool CanScroll => Scrollable;

        public void ShowNumbers(int count) => UpdateContents([.. Enumerable.Range(0, count)]);

        public void JumpToItem(int item, float alignment) => JumpTo(item, alignment);

        public void ScrollToItem(int item, float seconds, Action onArrived) => ScrollTo(item, seconds, 0, onArrived);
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

        public void JumpToItem(int item) => JumpTo(item, 0);

        sealed class Row : DefaultCellGroup;
    }

    sealed class NumberCard : FancyGridViewCell<int, FancyGridContext>
    {
        public int ShownItem;

        public override void UpdateContent(int item) => ShownItem = item;
    }

    sealed class LoopingList : CustomFancyScrollView<int>
    {
        static readonly PooledTemplate<ReusableCell<int, NullContext>> bead = new("bead", static parent => AddBox(parent, "bead", new(10)).Add<LoopingCell>());

        protected override PooledTemplate<ReusableCell<int, NullContext>> CellPrefab => bead;

        public void ShowNumbers(int count, float position)
        {
            UpdateContents([.. Enumerable.Range(0, count)]);
            UpdatePosition(position);
        }
    }

    sealed class LoopingCell : ReusableCell<int, NullContext>
    {
        public (float Position, int Shown) ItemAtPosition;

        public override void UpdateContent(int item) => ItemAtPosition.Shown = item;

        public override void UpdatePosition(float position) => ItemAtPosition.Position = position;
    }
}
