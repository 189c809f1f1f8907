namespace Tests.Engine.Ui;

public sealed class DragItemTests : UiTest
{
    const int ItemSize = 60, SlotSize = 80;

    /// <summary>A horizontal list of ten items, of which it shows five.</summary>
    readonly SceneObject list;
    readonly ScrollView scroll;

    /// <summary>The second item of the list. Only this one can be dragged.</summary>
    readonly SceneObject draggedItem;
    readonly DraggableElement draggable;
    int clickCount;

    public DragItemTests()
    {
        list = AddBox(Screen, "list", new(5 * ItemSize, ItemSize));
        list.Rect!.AnchoredPosition = new(0, -150);
        var row = AddRowOfItems();
        scroll = list.Add<ScrollView>(view =>
        {
            view.Content = row.Rect!;
            view.ScrollsHorizontally = true;
            view.ScrollsVertically = false;
        });

        draggedItem = row.Children[1];
        draggable = draggedItem.Add<DraggableElement>(element => element.ParentWhileDragged = Screen);

        // like many buttons, the item is a little smaller while it is pressed
        draggedItem.Get<Button>()!.StateChanged = state => draggedItem.LocalScale = new(state == ControlState.Pressed ? 0.9f : 1);

        // a place above the list into which the item can be dropped
        AddBox(Screen, "slot", new(SlotSize)).Add<DropSlot>();
        StepWorld();
    }

    SceneObject AddRowOfItems()
    {
        var row = new SceneObject("row", list);
        row.Add<RowLayout>();
        row.Add<AutoSize>(static size => size.FitsWidthToContent = true);
        for (var index = 0; index < 10; index++)
            AddBox(row, $"item {index}", new(ItemSize)).Add<Button>(button => button.Clicked.Add(() => clickCount++));
        return row;
    }

    /// <summary>A drag scrolls the list only if it leads to the left and hardly upwards. All others move the item.</summary>
    [Theory]
    [InlineData(100, 0, true)]
    [InlineData(100, 20, true)]
    [InlineData(100, 60, false)]
    [InlineData(-60, 100, false)]
    [InlineData(0, 100, false)]
    public void Drag_direction_decides_between_moving_an_item_and_scrolling_the_list(float distanceLeft, float distanceUp, bool shouldScroll)
    {
        var originalParent = draggedItem.Parent;
        var originalPlacement = draggedItem.Rect!.Placement;
        var dragCount = 0;
        draggable.DragBegun = () => dragCount++;

        var start = GetCentreOf("item 1");
        Drag(start, start + new Vector2(-distanceLeft, distanceUp));
        Assert.Equal(shouldScroll ? 0 : 1, dragCount);
        var hasScrolled = scroll.ScrollOffset.X > 20;
        Assert.Equal(shouldScroll, hasScrolled);

        // an item that wasn't dropped in a slot flies back to its place, which takes 9 steps
        StepWorld(15);
        Assert.Equal(originalParent, draggedItem.Parent);
        Assert.Equal(1, draggedItem.SiblingIndex);
        Assert.Equal(originalPlacement, draggedItem.Rect.Placement);
        Assert.Equal(Vector3.One, draggedItem.LocalScale);

        // scrolls back to the item, which can be tapped again; the drag didn't count as a tap
        scroll.ScrollPosition = Vector2.Zero;
        Tap("item 1");
        Assert.Equal(1, clickCount);
    }

    [Fact]
    public void Sideways_drag_moves_the_item_if_the_list_cannot_scroll()
    {
        // makes the list wide enough for all ten items, so that it can't scroll
        list.Rect!.SizeDelta = new(10 * ItemSize + 100, ItemSize);
        StepWorld();

        var dragCount = 0;
        draggable.DragBegun = () => dragCount++;
        Drag(GetCentreOf("item 1"), GetCentreOf("item 1") + new Vector2(100, 10));
        Assert.Equal(1, dragCount);
        Assert.Equal(0, scroll.ScrollOffset.X);
    }

    [Fact]
    public void Dropped_item_moves_into_the_slot_and_can_return_to_the_list()
    {
        var slotNames = new List<string?>();
        draggable.Released = slot =>
        {
            slotNames.Add(slot?.Object.Name);
            if (slot is null)
                draggable.FlyToOrigin();
            else
                draggable.MoveInto(slot.Object);
        };

        // the item moves to the centre of the slot, and gets the slot's size
        var placeInList = draggedItem.SiblingIndex;
        var originalSize = draggedItem.Rect!.Size;
        Drag(GetCentreOf("item 1"), GetCentreOf("slot"));
        Assert.Equal(GetCentreOf("slot"), GetCentreOf("item 1"));
        Assert.Equal(new Vector2(SlotSize), draggedItem.Rect.Size);

        // when it is put back into the list, it has its original size again
        draggable.ReturnToOrigin();
        StepWorld();
        Assert.Equal(originalSize, draggedItem.Rect.Size);

        // an item that is released beside the slot flies back to its place in the list, which takes 9 steps
        var placeBesideSlot = new Vector2(640, 600);
        Drag(GetCentreOf("item 1"), placeBesideSlot);
        Assert.Equal(["slot", null], slotNames);
        StepWorld(15);
        Assert.Equal(placeInList, draggedItem.SiblingIndex);
    }
}
