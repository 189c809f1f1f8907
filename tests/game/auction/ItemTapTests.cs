using Tests.Game.City;

namespace Tests.Game.Auction;

/// <summary>Tests tapping the items in a storage unit, and the cards that describe them.</summary>
public sealed class ItemTapTests : WorldTest
{
    const float ItemSize = 0.4f;

    static readonly Vector3 itemPosition = new(0, ItemSize / 2, -2.1f);

    public ItemTapTests() => FeatureLoader.AddAllFeatures(World);

    [Theory]
    [InlineData(0.2f, true)]
    [InlineData(0.6f, false)]
    public void Tap_near_an_item_selects_it_but_a_distant_tap_does_not(float tapDistance, bool shouldHit)
    {
        AddInspectCamera();
        var itemView = AddItem(itemPosition);
        var tapped = new List<ItemView>();
        EventManager.Instance.AddListener<OnAuctionItemClicked>(e => tapped.Add(e.itemView));
        World.Tap(World.Cameras.WorldToScreen(new(0, 0, itemPosition.Z + ItemSize / 2 + tapDistance)));
        StepWorld(3);
        Assert.Equal(shouldHit ? [itemView] : [], tapped);
    }

    [Fact]
    public void Second_tap_after_a_page_change_selects_no_item_but_dragging_works()
    {
        AddInspectCamera();
        var (taps, turns) = (0, 0);
        EventManager.Instance.AddListener<OnAuctionItemClicked>(_ => taps++);
        EventManager.Instance.AddListener<OnCameraMove>(_ => turns++);
        var position = World.Cameras.WorldToScreen(itemPosition);
        var finger = new Vector2(position.X, position.Y);
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, finger));
        StepWorld();
        World.Ui.Input.IgnoreDoubleTap();
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, finger));
        StepWorld(3);
        AddItem(itemPosition);
        World.Tap(position);
        StepWorld(3);
        Assert.Equal((0, 0), (taps, turns));
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, finger));
        StepWorld();
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, finger + new Vector2(200, 0)));
        StepWorld();
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, finger + new Vector2(200, 0)));
        StepWorld(2);
        Assert.Equal((0, true), (taps, turns > 0));
    }

    [Theory]
    [InlineData(2.5f)]
    [InlineData(-2.5f)]
    public void Item_cards_at_the_screen_edge_stay_fully_visible_at_separate_positions(float height)
    {
        AddInspectCamera();
        var area = Canvas.Create("auction").Object.AddChild("cards").FillParent();
        StepWorld();
        var cards = Enumerable.Range(0, 3).Select(_ =>
        {
            var card = InspectItemCard.Template.Take(area);
            card.PlaceOverItem(AddItem(itemPosition with { Y = height }));
            return card.Rect.WorldBounds;
        }).ToArray();
        Assert.All(cards,
            card => Assert.True(area.Rect!.WorldBounds.Grow(0.5f).Contains(card.Min) && area.Rect.WorldBounds.Grow(0.5f).Contains(card.Max), $"{card}"));
        Assert.Equal(3, cards.Select(static card => card.Min).Distinct().Count());
    }

    static ItemView AddItem(Vector3 position)
    {
        var itemObject = new SceneObject("find") { Position = position, Layer = (int)LayerType.ITEM };
        itemObject.Add<BoxCollider>(static box => box.Size = new(ItemSize));
        return itemObject.Add<ItemView>();
    }

    void AddInspectCamera()
    {
        var unit = new SceneObject("unit");
        var focus = new SceneObject("focus", unit) { LocalPosition = itemPosition with { Y = 0.55f } };
        var eye = new SceneObject("eye", unit) { LocalPosition = new(0, 1.2f, 1) };
        eye.Rotation = Maths.DirectionToRotation(focus.Position - eye.Position);
        eye.Add<VirtualCamera>(static camera => camera.Priority = 100);
        eye.Add<AuctionInspectCameraController>(controller => (controller.cameraFocalPoint, controller.cameraOrigin) = (focus, eye));
        StepWorld();
        World.Cameras.EndBlend();
    }
}
