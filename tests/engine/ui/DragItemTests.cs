namespace Tests.Engine.Ui;

public sealed class DragItemTests : UiTest
{
    readonly SceneObject list, second;
    readonly ScrollView scroll;
    readonly DragItem item;
    int clicks;

    public DragItemTests()
    {
        list = Box(Screen, "list", new(300, 60));
        list.Rect!.AnchoredPosition = new(0, -150);
        var content = new SceneObject("content", list);
        content.Add<RowLayout>();
        content.Add<AutoSize>(fit => fit.Width = true);
        for (var index = 0; index < 10; index++)
            Box(content, $"item {index}", new(60)).Add<Button>(button => button.Clicked.Add(() => clicks++));
        scroll = list.Add<ScrollView>(scroll => (scroll.Content, scroll.Horizontal, scroll.Vertical) = (content.Rect!, true, false));
        second = content.Children[1];
        item = second.Add<DragItem>(item => item.DragParent = Screen);
        Box(Screen, "slot", new(80)).Add<DropSlot>();
        Step();
    }

    [Theory]
    [InlineData(100, 0, true)]
    [InlineData(100, 20, true)]
    [InlineData(100, 60, false)]
    [InlineData(-60, 100, false)]
    [InlineData(0, 100, false)]
    public void Its_way_tells_whether_it_is_taken_or_the_list_scrolls(float distanceLeft, float distanceUp, bool shouldScroll)
    {
        var from = PlaceOf("item 1");
        var (parent, placement) = (second.Parent, second.Rect!.Placement);
        var taken = 0;
        item.Taken = () => taken++;
        Drag(from, from - new Vector2(distanceLeft, -distanceUp));
        Assert.Equal((shouldScroll ? 0 : 1, shouldScroll), (taken, scroll.Offset.X > 20));
        Step(15);
        Assert.Equal((parent, 1, placement, Vector3.One), (second.Parent, second.SiblingIndex, second.Rect.Placement, second.LocalScale));
        scroll.Position = Vector2.Zero;
        Tap("item 1");
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void Where_the_list_shows_all_any_movement_takes_it()
    {
        list.Rect!.SizeDelta = new(700, 60);
        Step();
        var taken = 0;
        item.Taken = () => taken++;
        Drag(PlaceOf("item 1"), PlaceOf("item 1") + new Vector2(100, 10));
        Assert.Equal((1, 0), (taken, scroll.Offset.X));
    }

    [Fact]
    public void A_slot_takes_it_and_gives_it_back()
    {
        var slots = new List<string?>();
        var size = second.Rect!.Size;
        item.Released = slot =>
        {
            slots.Add(slot?.Object.Name);
            if (slot is null)
                item.FlyBack();
            else
                item.PutInto(slot.Object);
        };
        Drag(PlaceOf("item 1"), PlaceOf("slot"));
        Assert.Equal(PlaceOf("slot"), PlaceOf("item 1"));
        Assert.Equal(new Vector2(80), second.Rect.Size);
        item.PutBack();
        Step();
        Assert.Equal(size, second.Rect.Size);
        Drag(PlaceOf("item 1"), new(640, 600));
        Assert.Equal(["slot", null], slots);
        Step(15);
        Assert.Equal(1, second.SiblingIndex);
    }
}
