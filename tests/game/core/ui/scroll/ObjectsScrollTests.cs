namespace Tests.Game.Core.Ui.Scroll;

/// <summary>Tests a carousel with three items in five cells, and a list with one cell for each item.</summary>
public sealed class ObjectsScrollTests : UiTest
{
    const float TaskListHeight = 100, TaskHeight = 40;

    readonly Carousel carousel;
    readonly List<int> reportedIndexes = [];

    public ObjectsScrollTests()
    {
        carousel = new SceneObject("carousel").Add<Carousel>(static carousel =>
        {
            carousel.container = new SceneObject("container", carousel.Object);
            carousel.cellPrefab = new PooledTemplate<Cell>("cell", static parent => new SceneObject("cell", parent).Add<Cell>());
            carousel.scrollSensitivity = 1;
        });
        carousel.OnIndexChange.Add(reportedIndexes.Add);
        carousel.UpdateItems(["a", "b", "c"]).Forget();
    }

    /// <summary>The items that the list shows, from left to right.</summary>
    string ShownItems => string.Concat(carousel.GetCells().OrderBy(static cell => cell.Object.LocalPosition.X).Select(static cell => cell.ShownItem));

    [Fact]
    public void Carousel_repeats_its_items_endlessly()
    {
        // there are five cells, and the first item is in the middle one
        Assert.Equal("bcabc", ShownItems);

        // the second item must move to the middle
        carousel.Next();
        StepWorld(70);
        Assert.Equal("cabca", ShownItems);
        Assert.Equal("b", carousel.GetSelectedCell().ShownItem);
        Assert.Equal([1], reportedIndexes);

        // index 3 stands for the first item again, because the carousel has only three items
        carousel.ScrollTo(3);
        StepWorld(130);
        Assert.Equal("a", carousel.GetSelectedCell().ShownItem);
        Assert.Equal(3, carousel.Index);
        Assert.Equal(0, carousel.NormalizedIndex);
        Assert.Equal([1, 3], reportedIndexes);
    }

    [Fact]
    public void Carousel_cells_keep_the_shared_context_when_the_items_change()
    {
        var shared = carousel.SharedContext;
        carousel.UpdateItems(["d", "e"]).Forget();
        Assert.All(carousel.GetCells(), cell => Assert.Same(shared, cell.Context));
    }

    /// <param name="itemsToTheRight">By how many items the swipe moves the carousel to the right. A negative number leads to the next items.</param>
    /// <param name="windowScale">Size of the window, as a multiple of 1280 x 720 pixels. The swipe covers the same part of each window.</param>
    [Theory]
    [InlineData(-0.05f, 0)]
    [InlineData(-0.2f, 1)]
    [InlineData(0.2f, -1)]
    [InlineData(-1.9f, 2)]
    [InlineData(-1.9f, 2, 3)]
    public void Carousel_swipe_always_ends_exactly_at_an_item(float itemsToTheRight, int expectedIndex, int windowScale = 1)
    {
        World.Ui.ScreenSizeInPixels = Canvas.ReferenceSize * windowScale;

        // the finger must move 60 times as far as the carousel
        var fingerDistance = 60 * itemsToTheRight * carousel.spacing;
        var middle = new Vector2(640, 360);
        Drag(middle * windowScale, (middle + new Vector2(fingerDistance, 0)) * windowScale);
        Assert.Equal(expectedIndex, carousel.Index);

        // when the carousel has come to rest, the chosen item must be exactly in the middle
        StepWorld(200);
        var expectedPosition = -expectedIndex * carousel.spacing;
        Assert.Equal(expectedPosition, carousel.container.LocalPosition.X, 0.01f);
    }

    [Fact]
    public void Swipe_that_begins_on_a_panel_does_not_move_the_carousel()
    {
        AddBox(Screen, "panel", new(200));
        Drag(new(640, 360), new(940, 360));
        Assert.Equal(0, carousel.Index);
        Assert.Equal(0f, carousel.container.LocalPosition.X);
    }

    [Fact]
    public void Tap_does_not_change_the_item_to_which_the_carousel_is_moving()
    {
        carousel.Next();
        StepWorld(1);
        Tap(Canvas.ReferenceSize / 2);
        Assert.Equal([1], reportedIndexes);
    }

    [Fact]
    public void A_swipe_can_begin_where_a_tap_has_just_closed_a_popup()
    {
        // a popup in the middle of the screen, which a tap closes
        var popup = AddBox(Screen, "popup", new(200));
        popup.Add<Button>(button => button.Clicked.Add(popup.Destroy));
        Tap("popup");

        // a swipe from there to the left must lead to the next item
        var middleOfScreen = new Vector2(640, 360);
        Drag(middleOfScreen, middleOfScreen - new Vector2(600, 0));
        Assert.Equal(1, carousel.Index);
    }

    /// <summary>Adds a list of tasks, of which two fit into the view.</summary>
    /// <param name="reusesCells">Whether the list keeps its cells when its items change.</param>
    Tasks AddTaskList(bool reusesCells)
    {
        var view = Screen.AddScrollView(height: TaskListHeight);
        view.Rect.SizeDelta = new(200, TaskListHeight);
        return view.Object.Add<Tasks>(tasks =>
        {
            tasks.scrollView = view;
            tasks.spawnIfNecessary = reusesCells;
            tasks.cellPrefab = new("task", CreateCell);
        });

        static TaskCell CreateCell(SceneObject parent)
        {
            var cell = AddBox(parent, "task", new(100, TaskHeight));
            return cell.SetSize(height: TaskHeight).Add<TaskCell>();
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Scroll_view_has_one_cell_per_item_and_can_jump_to_items(bool reusesCells)
    {
        // five items are replaced by three others, so there must be three cells
        var list = AddTaskList(reusesCells);
        list.UpdateContents([1, 2, 3, 4, 5]);
        var firstCell = list.GetCells()[0];
        list.UpdateContents([7, 8, 9]);
        Assert.Equal([7, 8, 9], list.GetCells().Cast<TaskCell>().Select(static cell => cell.ShownItem));
        Assert.All(list.GetCells(), cell => Assert.Same(list.Context, cell.Context));
        if (reusesCells)
            Assert.Same(firstCell, list.GetCells()[0]);

        // jumps to the last item, which must then be completely visible
        list.JumpTo(2);
        var view = list.scrollView.Rect.WorldBounds;
        var lowerEdgeOfLastCell = list.GetCells()[2].Rect.WorldBounds.Min.Y;
        Assert.InRange(lowerEdgeOfLastCell, view.Min.Y, view.Max.Y - TaskHeight);
    }

    sealed class Carousel : ObjectsScroll<string, Cell, ContextBase>
    {
        /// <summary>The data that all cells share. It is created on first use.</summary>
        public ContextBase SharedContext => Context ??= new();
    }

    sealed class Cell : ObjectScrollCell<string, Cell, ContextBase>
    {
        public string ShownItem = "";

        public override Task FillCell(string item)
        {
            ShownItem = item;
            return Task.CompletedTask;
        }
    }

    sealed class Tasks : ScrollViewPool<int, ContextBase>;

    sealed class TaskCell : ScrollViewItemCell<int, ContextBase>
    {
        public int ShownItem;

        public override void UpdateContent(int item) => ShownItem = item;
    }
}
