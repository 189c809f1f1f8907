namespace Tests.Engine.Ui;

public sealed class DragItemTests : UiTest
{
    readonly SceneObject list, secondEntry;
    readonly ScrollView scroll;
    readonly DraggableElement dragItem;
    int clickCount;

    public DragItemTests()
    {
        list = AddBox(Screen, "list", new(300, 60));
        list.Rect!.AnchoredPosition = new(0, -150);
        var content = new SceneObject("content", list);
        content.Add<RowLayout>();
        content.Add<AutoSize>(fit => fit.FitsWidthToContent = true);
        for (var index = 0; index < 10; index++)
            AddBox(content, $"item {index}", new(60)).Add<Button>(button => button.Clicked.Add(() => clickCount++));
        scroll = list.Add<ScrollView>(scroll => (scroll.Content, scroll.ScrollsHorizontally, scroll.ScrollsVertically) = (content.Rect!, true, false));
        secondEntry = content.Children[1];
        dragItem = secondEntry.Add<DraggableElement>(item => item.ParentWhileDragged = Screen);
        AddBox(Screen, "slot", new(80)).Add<DropSlot>();
        StepWorld();
    }

    [Theory]
    [InlineData(100, 0, true)]
    [InlineData(100, 20, true)]
    [InlineData(100, 60, false)]
    [InlineData(-60, 100, false)]
    [InlineData(0, 100, false)]
    public void Drag_direction_decides_between_moving_an_item_and_scrolling_the_list(float distanceLeft, float distanceUp, bool shouldScroll)
    {
        var from = GetCentreOf("item 1");
        var parent = secondEntry.Parent;
        var placement = secondEntry.Rect!.Placement;
        var taken = 0;
        dragItem.DragBegun = () => taken++;
        Drag(from, from - new Vector2(distanceLeft, -distanceUp));
        Assert.Equal(shouldScroll ? 0 : 1, taken);
        Assert.Equal(shouldScroll, scroll.ScrollOffset.X > 20);
        StepWorld(15);
        Assert.Equal(parent, secondEntry.Parent);
        Assert.Equal(1, secondEntry.SiblingIndex);
        Assert.Equal(placement, secondEntry.Rect.Placement);
        Assert.Equal(Vector3.One, secondEntry.LocalScale);
        scroll.ScrollPosition = Vector2.Zero;
        Tap("item 1");
        Assert.Equal(1, clickCount);
    }

    [Fact]
    public void Sideways_drag_moves_the_item_if_the_list_cannot_scroll()
    {
        list.Rect!.SizeDelta = new(700, 60);
        StepWorld();
        var taken = 0;
        dragItem.DragBegun = () => taken++;
        Drag(GetCentreOf("item 1"), GetCentreOf("item 1") + new Vector2(100, 10));
        Assert.Equal(1, taken);
        Assert.Equal(0, scroll.ScrollOffset.X);
    }

    [Fact]
    public void Dropped_item_moves_into_the_slot_and_can_return_to_the_list()
    {
        var slots = new List<string?>();
        var size = secondEntry.Rect!.Size;
        dragItem.Released = slot =>
        {
            slots.Add(slot?.Object.Name);
            if (slot is null)
                dragItem.FlyToOrigin();
            else
                dragItem.MoveInto(slot.Object);
        };
        Drag(GetCentreOf("item 1"), GetCentreOf("slot"));
        Assert.Equal(GetCentreOf("slot"), GetCentreOf("item 1"));
        Assert.Equal(new Vector2(80), secondEntry.Rect.Size);
        dragItem.ReturnToOrigin();
        StepWorld();
        Assert.Equal(size, secondEntry.Rect.Size);
        Drag(GetCentreOf("item 1"), new(640, 600));
        Assert.Equal(["slot", null], slots);
        StepWorld(15);
        Assert.Equal(1, secondEntry.SiblingIndex);
    }
}
