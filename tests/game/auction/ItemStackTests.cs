namespace Tests.Game.Auction;

/// <summary>Tests items that stand on other items of a storage unit.</summary>
public sealed class ItemStackTests : WorldTest
{
    static ItemView BuildItem(string id) => ItemModelFactory.BuildItemModel(parent: null, id, static item => item.Add<ItemView>()).Get<ItemView>()!;

    static void Stack(ItemView item, ItemView below)
    {
        var surfaceHeight = below.Object.Find("TopSpace")!.Get<BoxCollider>()!.WorldBounds.Min.Y;
        item.Object.Position = ItemModelFactory.GetPositionOnSurface(item.Object, surfaceHeight);
        below.AddItemToStack(item);
    }

    [Fact]
    public void Item_falls_to_the_floor_when_both_items_below_it_are_collected()
    {
        // the glasses lie on the chair, and the chair on the box
        var box = BuildItem("box_junk");
        var chair = BuildItem("wing_armchair");
        var glasses = BuildItem("opera_glasses");
        Stack(chair, below: box);
        Stack(glasses, below: chair);

        // collects the chair, which the game makes larger before it leaves the stack; the glasses then begin to fall onto the box
        chair.Object.LocalScale *= 1.3f;
        chair.CollectItemFromStack();
        StepWorld(5);

        // collects the box while the glasses are still falling
        box.CollectItemFromStack();
        StepWorld(30);

        // the glasses must now lie on the floor, as low as the box
        var floorHeight = box.GetCollider()!.WorldBounds.Min.Y;
        Assert.Equal(floorHeight, glasses.GetCollider()!.WorldBounds.Min.Y, 0.01f);
    }
}
