using Tests.Game.City;

namespace Tests.Game.Auction;

/// <summary>Tests tapping the items in a storage unit, and the cards that describe them.</summary>
public sealed class ItemTapTests : WorldTest
{
    const float ItemSize = 0.4f;

    /// <summary>The position of an item that stands on the floor, in front of the camera.</summary>
    static readonly Vector3 itemPosition = new(0, ItemSize / 2, -2.1f);

    public ItemTapTests() => FeatureLoader.AddAllFeatures(World);

    static ItemView AddItem(Vector3 position)
    {
        var itemObject = new SceneObject("find") { Position = position, Layer = (int)LayerType.ITEM };
        itemObject.Add<BoxCollider>(static box => box.Size = new(ItemSize));
        return itemObject.Add<ItemView>();
    }

    /// <summary>Adds the camera with which the player inspects the items of a storage unit.</summary>
    void AddInspectCamera()
    {
        // the camera looks at a point just above the item
        var unit = new SceneObject("unit");
        var focalPoint = new SceneObject("focal point", unit) { LocalPosition = itemPosition with { Y = 0.55f } };
        var cameraObject = new SceneObject("inspect camera", unit) { LocalPosition = new(0, 1.2f, 1) };
        cameraObject.Rotation = Maths.DirectionToRotation(focalPoint.Position - cameraObject.Position);
        cameraObject.Add<VirtualCamera>(static camera => camera.Priority = 100);
        cameraObject.Add<AuctionInspectCameraController>(controller =>
        {
            controller.cameraFocalPoint = focalPoint;
            controller.cameraOrigin = cameraObject;
        });

        // shows the view of this camera at once, without moving there
        StepWorld();
        World.Cameras.EndBlend();
    }

    /// <param name="tapDistance">The distance from the item to the tapped point on the floor, in metres.</param>
    [Theory]
    [InlineData(0.2f, true)]
    [InlineData(0.6f, false)]
    public void Tap_near_an_item_selects_it_but_a_distant_tap_does_not(float tapDistance, bool isSelected)
    {
        AddInspectCamera();
        var itemView = AddItem(itemPosition);
        var selectedItems = new List<ItemView>();
        EventManager.Instance.AddListener<OnAuctionItemClicked>(e => selectedItems.Add(e.itemView));

        // taps the floor in front of the item
        var itemFront = itemPosition.Z + ItemSize / 2;
        var tappedPoint = new Vector3(0, 0, itemFront + tapDistance);
        World.Tap(World.Cameras.WorldToScreen(tappedPoint));
        StepWorld(3);

        List<ItemView> expectedItems = isSelected ? [itemView] : [];
        Assert.Equal(expectedItems, selectedItems);
    }

    [Fact]
    public void Second_tap_after_a_page_change_selects_no_item_but_dragging_works()
    {
        AddInspectCamera();
        var selectionCount = 0;
        var cameraMoveCount = 0;
        EventManager.Instance.AddListener<OnAuctionItemClicked>(_ => selectionCount++);
        EventManager.Instance.AddListener<OnCameraMove>(_ => cameraMoveCount++);
        var itemOnScreen = World.Cameras.WorldToScreen(itemPosition);
        var itemPixel = new Vector2(itemOnScreen.X, itemOnScreen.Y);

        // the first tap changes the page, so the game ignores the second tap of a double tap
        SendPointer(InputKind.PointerDown, itemPixel);
        World.Ui.Input.IgnoreDoubleTap();
        SendPointer(InputKind.PointerUp, itemPixel, steps: 3);

        // the second tap hits an item of the new page, but must not select it
        AddItem(itemPosition);
        World.TapAt(itemPixel);
        StepWorld(3);
        Assert.Equal(0, selectionCount);
        Assert.Equal(0, cameraMoveCount);

        // dragging must turn the camera at once
        var dragEnd = itemPixel + new Vector2(200, 0);
        SendPointer(InputKind.PointerDown, itemPixel);
        SendPointer(InputKind.PointerMove, dragEnd);
        SendPointer(InputKind.PointerUp, dragEnd, steps: 2);
        Assert.Equal(0, selectionCount);
        Assert.True(cameraMoveCount > 0);
    }

    [Fact]
    public void Camera_keeps_its_height_while_the_player_looks_from_side_to_side()
    {
        AddInspectCamera();
        var camera = World.Cameras.ActiveCamera!.Object;
        var height = camera.Position.Y;

        // swipes to the right, back to the left, and to the right again
        var middleOfScreen = World.Ui.ScreenSizeInPixels / 2;
        var swipe = new Vector2(World.Ui.ScreenSizeInPixels.X / 5, 0);
        foreach (var direction in (int[])[1, -1, 1])
        {
            var dragEnd = middleOfScreen + swipe * direction;
            SendPointer(InputKind.PointerDown, middleOfScreen);
            SendPointer(InputKind.PointerMove, dragEnd);
            SendPointer(InputKind.PointerUp, dragEnd, steps: 2);
        }

        // the camera must now be at the side, but not higher than before
        Assert.True(camera.Position.X < -1);
        Assert.Equal(height, camera.Position.Y, 0.01f);
    }

    [Fact]
    public void View_returns_to_its_first_position_when_the_inspection_ends()
    {
        AddInspectCamera();
        var camera = World.Cameras.ActiveCamera!;
        var firstPosition = camera.Object.Position;

        // swipes to the right
        var middleOfScreen = World.Ui.ScreenSizeInPixels / 2;
        SendPointer(InputKind.PointerDown, middleOfScreen);
        SendPointer(InputKind.PointerMove, middleOfScreen * new Vector2(1.4f, 1));
        SendPointer(InputKind.PointerUp, middleOfScreen * new Vector2(1.4f, 1), steps: 2);
        Assert.True(Vector3.Distance(firstPosition, camera.Object.Position) > 0.5f);

        EventManager.Instance.DispatchEvent(new OnAuctionInspectFinished());
        StepWorld(60);
        Assert.True(Vector3.Distance(firstPosition, camera.Object.Position) < 0.01f);
    }

    [Fact]
    public void View_stays_below_the_ceiling_while_it_is_shifted_backwards()
    {
        AddInspectCamera();
        var camera = World.Cameras.ActiveCamera!;
        camera.ViewShift = new(0, 0, -1);

        // swipes from the middle of the screen to its lower edge, which raises the camera as far as possible
        var middleOfScreen = World.Ui.ScreenSizeInPixels / 2;
        SendPointer(InputKind.PointerDown, middleOfScreen);
        SendPointer(InputKind.PointerMove, middleOfScreen with { Y = 0 }, steps: 2);

        var ceilingHeight = camera.Get<AuctionInspectCameraController>()!.ceilingHeight;
        Assert.Equal(ceilingHeight, World.Cameras.CurrentView.Position.Y, 0.01f);
    }

    /// <summary>Presses, moves or lifts the finger, and runs the game for some steps.</summary>
    void SendPointer(InputKind kind, Vector2 pixel, int steps = 1)
    {
        World.Input.AddEvent(new InputEvent(kind, pixel));
        StepWorld(steps);
    }

    /// <param name="itemHeight">The height of the items in metres: far above or far below what the camera sees.</param>
    [Theory]
    [InlineData(2.5f)]
    [InlineData(-2.5f)]
    public void Item_cards_at_the_screen_edge_stay_fully_visible_at_separate_positions(float itemHeight)
    {
        AddInspectCamera();

        // a card lies over its item, but these three items are at the same place outside the screen
        var cardArea = Canvas.Create("auction").Object.AddChild("cards").FillParent();
        StepWorld();
        var cardBounds = new List<Box2>();
        for (var index = 0; index < 3; index++)
        {
            // the cards of inspected items replace each other instead
            var card = CollectItemCard.Template.Take(cardArea);
            card.PlaceOverItem(AddItem(itemPosition with { Y = itemHeight }), itemViews: []);
            cardBounds.Add(card.Rect.WorldBounds);
        }

        // tolerates half a pixel, for rounding errors
        var allowedArea = cardArea.Rect!.WorldBounds.Grow(0.5f);
        Assert.All(cardBounds, bounds => Assert.True(allowedArea.Contains(bounds.Min) && allowedArea.Contains(bounds.Max), $"{bounds}"));

        // no two cards may lie at the same position
        Assert.Equal(3, cardBounds.Select(static bounds => bounds.Min).Distinct().Count());
    }

    [Fact]
    public void Item_card_covers_neither_the_item_nor_a_panel_above_it()
    {
        AddInspectCamera();
        var cardArea = Canvas.Create("auction").Object.AddChild("cards").FillParent();
        StepWorld();

        // the panel takes up the space above the item, where the card would usually appear
        var item = AddItem(itemPosition);
        var itemArea = World.Cameras.WorldToScreen(item.GetCollider()!.WorldBounds)!.Value;
        var panelArea = new Box2(itemArea.Min with { Y = itemArea.Max.Y }, itemArea.Max with { Y = World.Ui.ScreenSizeInPixels.Y });

        var card = InspectItemCard.Template.Take(cardArea);
        card.PlaceOverItem(item, itemViews: [item], panelArea);
        Assert.False(card.Rect.WorldBounds.Overlaps(itemArea));
        Assert.False(card.Rect.WorldBounds.Overlaps(panelArea));
    }
}
