namespace Tests.Game.Core.Ui.Scroll;

/// <summary>Tests scrolling lists and grids that reuse their cells. The visible part is 200 units high, and each cell 50.</summary>
public sealed class FancyScrollTests : UiTest
{
    static int fills;

    sealed class List : CustomFancyScrollRect<int>
    {
        static readonly PooledTemplate<FancyCell<int, FancyScrollRectContext>> cell = new("cell", static parent =>
        {
            var body = Box(parent, "cell", new(100, 50));
            return body.Add<Cell>();
        });

        protected override PooledTemplate<FancyCell<int, FancyScrollRectContext>> CellPrefab => cell;
        protected override float CellSize => 50;
        public float Position => Scroller.Position;
        public bool CanScroll => Scrollable;

        public void Show(int count) => UpdateContents([.. Enumerable.Range(0, count)]);

        public void Jump(int item, float alignment) => JumpTo(item, alignment);

        public void Run(int item, float seconds, Action onArrived) => ScrollTo(item, seconds, 0, onArrived);
    }

    sealed class Cell : FancyScrollRectCell<int, FancyScrollRectContext>
    {
        public int Shown;

        public override void UpdateContent(int item)
        {
            Shown = item;
            fills++;
        }
    }

    sealed class Grid : FancyGridView<int>
    {
        static readonly PooledTemplate<FancyCell<int, FancyGridContext>> card = new("card", static parent => Box(parent, "card", new(40)).Add<Card>());

        protected override void SetupCellTemplate() => Setup<Row>(card);

        public void Jump(int item) => JumpTo(item, 0);

        sealed class Row : DefaultCellGroup;
    }

    sealed class Card : FancyGridViewCell<int, FancyGridContext>
    {
        public int Shown;

        public override void UpdateContent(int item) => Shown = item;
    }

    List Build(int count, Action<List>? configure = null)
    {
        var list = Screen.CellList(200, configure);
        list.Rect.SizeDelta = new(120, 200);
        list.Show(count);
        Step();
        return list;
    }

    /// <summary>Returns the visible items, each with its distance from the upper edge of the list.</summary>
    static List<(int Item, float Distance)> Seen(List list) =>
    [
        .. list.Object.GetAllInBranch<Cell>()
            .Select(cell => (cell.Shown, MathF.Round(list.Rect.WorldBounds.Max.Y - cell.Rect.WorldBounds.Max.Y, 2)))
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
    public void A_jump_puts_the_item_where_it_was_asked_for(int item, float alignment, float expectedFirst)
    {
        var list = Build(10_000);
        list.Jump(item, alignment);
        Step(30);
        var visibleItems = Seen(list);
        Assert.Equal((float)Math.Floor(expectedFirst), visibleItems[0].Item);
        Assert.Equal((MathF.Floor(expectedFirst) - expectedFirst) * 50, visibleItems[0].Distance, 0.1f);
        Assert.InRange(list.Object.GetAllInBranch<Cell>(withInactive: true).Count, 4, 7);
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(1, false)]
    [InlineData(4, false)]
    [InlineData(5, true)]
    public void A_list_that_fits_its_view_stays_at_its_head(int count, bool canScroll)
    {
        var list = Build(count);
        list.Jump(count + 3, 0.5f);
        Drag(list.Rect.WorldBounds.Centre, list.Rect.WorldBounds.Centre + new Vector2(0, 80));
        Step(60);
        Assert.Equal((canScroll, canScroll ? 4f : 0), (list.CanScroll, list.Position));
        Assert.Equal(canScroll, Screen.Find("scrollbar")!.ActiveSelf);
        Assert.Equal(Enumerable.Range(canScroll ? 1 : 0, Math.Min(count, 4)).Select((item, index) => (item, index * 50f)), Seen(list));
    }

    [Theory]
    [InlineData(6, 0)]
    [InlineData(13, 0)]
    [InlineData(4, 10)]
    public void A_list_exactly_as_long_as_its_view_is_none_to_scroll(int count, float spacing)
    {
        var list = Build(count, list => list.spacing = spacing);
        list.Rect.SizeDelta = new(120, count * (50 + spacing) - spacing);
        Step(2);
        Assert.Equal((false, false), (list.CanScroll, Screen.Find("scrollbar")!.ActiveSelf));
    }

    [Fact]
    public void Room_around_and_between_the_items_is_kept_at_both_ends()
    {
        var list = Build(100, static list => (list.paddingHead, list.paddingTail, list.spacing, list.reuseCellMarginCount) = (12, 20, 10, 1));
        Assert.Equal((0, 12f), Seen(list)[0]);
        Tap(Screen.Find("scrollbar")!.Rect!.WorldBounds.Min + Vector2.One);
        Step(60);
        Assert.Equal((99, 200f - 20 - 50), Seen(list)[^1]);
        list.ResetScroll();
        Assert.Equal((0, 12f), Seen(list)[0]);
    }

    [Fact]
    public void A_finger_drags_it_glides_comes_back_from_its_ends_and_fills_each_cell_once()
    {
        var list = Build(10_000);
        var middle = list.Rect.WorldBounds.Centre;
        fills = 0;
        Drag(middle, middle + new Vector2(0, 90));
        var dragged = Seen(list)[0].Item;
        Step(120);
        var glided = Seen(list)[0].Item;
        Assert.True(dragged >= 1 && glided > dragged, $"{dragged} {glided}");
        Assert.InRange(fills, glided, glided + 2);

        list.ResetScroll();
        Drag(middle, middle - new Vector2(0, 90));
        Assert.InRange(Seen(list)[0].Distance, 10, 80);
        Assert.InRange(Screen.Find("scrollbar")!.Get<Scrollbar>()!.Size, 0, 4 / 10_000f);
        Step(90);
        Assert.Equal((0, 0f), Seen(list)[0]);

        var arrived = 0;
        list.Run(5000, 0.5f, () => arrived++);
        Step(31);
        Assert.Equal((1, (5000, 0f)), (arrived, Seen(list)[0]));
        Tap(Screen.Find("scrollbar")!.Rect!.WorldBounds.Min + Vector2.One);
        Assert.Equal(9996, Seen(list)[0].Item);
    }

    [Fact]
    public void A_list_that_is_filled_anew_stays_in_the_players_hand()
    {
        var list = Build(100);
        var middle = list.Rect.WorldBounds.Centre;
        World.Input.Add(new InputEvent(InputKind.PointerDown, middle));
        for (var distance = 0; distance <= 100; distance += 10)
        {
            World.Input.Add(new InputEvent(InputKind.PointerMove, middle + new Vector2(0, distance)));
            Step();
            // fills the list again while the finger drags it, each time with one more item
            list.Show(20 + distance / 10);
        }
        Assert.Equal((1, -40f), Seen(list)[0]);
        World.Input.Add(new InputEvent(InputKind.PointerUp, middle + new Vector2(0, 100)));
        Step(2);
        list.Show(100);
        Step(60);
        Assert.InRange(Seen(list)[0].Item, 3, 20);
        // scrolls to the end of a long list and makes the list shorter; it must then scroll to its new end
        list.Jump(99, 1);
        list.Show(10);
        Step(60);
        Assert.Equal((9, 150f), Seen(list)[^1]);
        list.Show(3);
        Step(60);
        Assert.Equal([(0, 0f), (1, 50f), (2, 100f)], Seen(list));
    }

    [Fact]
    public void Moving_on_between_two_items_allocates_nothing()
    {
        var list = Build(10_000);
        var scroller = list.Object.Get<Scroller>()!;
        Run();
        Assert.Equal(0, MeasureAllocation(Run));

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
    public void A_view_that_was_off_or_changed_its_size_shows_the_same_items_again()
    {
        var list = Build(100);
        list.Jump(50, 0);
        var visibleItems = Seen(list);
        list.Object.SetActive(false);
        Step();
        list.Object.SetActive(true);
        Step();
        Assert.Equal(visibleItems, Seen(list));
        list.Rect.SizeDelta = new(120, 100);
        Step(2);
        Assert.Equal((50, 0f), Seen(list)[0]);
    }

    sealed class Ring : CustomFancyScrollView<int>
    {
        static readonly PooledTemplate<FancyCell<int, NullContext>> bead = new("bead", static parent => Box(parent, "bead", new(10)).Add<Bead>());

        protected override PooledTemplate<FancyCell<int, NullContext>> CellPrefab => bead;

        public void Show(int count, float position)
        {
            UpdateContents([.. Enumerable.Range(0, count)]);
            UpdatePosition(position);
        }
    }

    sealed class Bead : FancyCell<int, NullContext>
    {
        public (float Position, int Shown) Place;

        public override void UpdateContent(int item) => Place.Shown = item;

        public override void UpdatePosition(float position) => Place.Position = position;
    }

    [Theory]
    [InlineData(true, 0, "34012")]
    [InlineData(true, -6, "23401")]
    [InlineData(true, 14, "23401")]
    [InlineData(false, 0, "012")]
    public void Where_the_first_item_follows_the_last_there_is_no_end(bool isEndless, float position, string expectedItems)
    {
        var ring = Screen.CellList<Ring>(100, ring => ring.loop = isEndless, hasScrollbar: false);
        ring.Show(5, position);
        Assert.Equal(expectedItems,
            string.Concat(ring.Object.GetAllInBranch<Bead>().Select(static bead => bead.Place).Order().Select(static place => place.Shown)));
    }

    [Fact]
    public void A_grid_fills_its_rows_and_hides_what_is_too_much()
    {
        var grid = Screen.CellList<Grid>(200, static grid => (grid.cellSize, grid.startAxisSpacing) = (new(40), 10));
        grid.Rect.SizeDelta = new(300, 200);
        grid.UpdateContents((IReadOnlyList<int>)[.. Enumerable.Range(0, 42)]);
        grid.Jump(9);
        Step();
        var cards = grid.Object.GetAllInBranch<Card>();
        var (eighth, ninth) = (cards.Single(static card => card.Shown == 8), cards.Single(static card => card.Shown == 9));
        Assert.Equal(grid.Rect.WorldBounds.Max.Y, ninth.Rect.WorldBounds.Max.Y, 0.1f);
        Assert.Equal(50, ninth.Rect.WorldBounds.Min.X - eighth.Rect.WorldBounds.Min.X, 0.1f);
        grid.Jump(41);
        Step();
        Assert.Equal([24, .. Enumerable.Range(25, 17)], grid.Object.GetAllInBranch<Card>()
            .Where(card => card.Rect.WorldBounds.Max.Y <= grid.Rect.WorldBounds.Max.Y + 1)
            .Select(static card => card.Shown).Order()
            .SkipWhile(static item => item < 24));
    }
}
