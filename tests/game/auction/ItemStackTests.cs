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
        var box = BuildItem("box_junk");
        var chair = BuildItem("wing_armchair");
        var glasses = BuildItem("opera_glasses");
        Stack(chair, below: box);
        Stack(glasses, below: chair);

        // an item grows while it is collected, and only then leaves its stack
        chair.Object.LocalScale *= 1.3f;
        chair.CollectItemFromStack();
        StepWorld(5);

        // collects the box while the glasses are still falling onto it; they must fall to the floor
        box.CollectItemFromStack();
        StepWorld(30);
        var floorHeight = box.GetCollider()!.WorldBounds.Min.Y;
        Assert.Equal(floorHeight, glasses.GetCollider()!.WorldBounds.Min.Y, 0.01f);
    }
}
