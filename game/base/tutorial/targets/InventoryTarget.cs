namespace Vantor;

/// <summary>A find in the drawer of the room in which the player is. The drawer behaves as the guide wants until he lets go.</summary>
public class InventoryTarget : TargetObject
{
    public int itemIndex;
    public bool forceOpenInventory, closeWhenDragItem, closeWhenFindSlot = true;

    /// <summary>Which finds may be pointed at; any without it.</summary>
    public Predicate<RuntimeItemData>? fits;

    /// <summary>Pointed at before the others: what no collection needs.</summary>
    public bool spareFirst;

    /// <summary>Of those that can be seen, the one that is missed least.</summary>
    public bool cheapest;

    NewInventory? inventory;
    bool originalValueCloseWhenDragItem, originalValueCloseWhenFindSlot;

    protected override void Initialize()
    {
        base.Initialize();
        FindInventory();
    }

    void FindInventory()
    {
        if (inventory.OrNone() is { Object.ActiveInHierarchy: true })
            return;
        Release();
        inventory = World.Current.Scenes.Find<NewInventory>();
        if (inventory is null)
            return;
        if (forceOpenInventory)
            inventory.Open();
        (originalValueCloseWhenDragItem, originalValueCloseWhenFindSlot) = (inventory.closeWhenDragitem, inventory.closeWhenFindSlot);
        (inventory.closeWhenDragitem, inventory.closeWhenFindSlot) = (closeWhenDragItem, closeWhenFindSlot);
    }

    public override bool CanGetTarget()
    {
        FindInventory();
        return GetTarget() is not null;
    }

    public override SceneObject? GetTarget()
    {
        if (inventory.OrNone() is not { Object.ActiveInHierarchy: true } drawer)
            return null;
        var cells = drawer.uiItemList.Cells.Where(cell => !cell.IsDestroyed && (fits is null || cell.runtimeItemData is { } item && fits(item))).ToList();
        if (cheapest)
            return cells.Where(static cell => cell.Rect.World.Max.X < World.Current.Ui.ScreenSize.X).MinBy(static cell => cell.runtimeItemData?.price)?.Object;
        var spare = spareFirst ? cells.Find(static cell => cell.runtimeItemData is { } item && !Containers.Get<RuntimeCollectionsScriptable>().PlayerData.Needs(item)) : null;
        return (spare ?? cells.ElementAtOrDefault(itemIndex) ?? cells.FirstOrDefault())?.Object;
    }

    public override void Release()
    {
        if (inventory.OrNone() is { } drawer)
            (drawer.closeWhenDragitem, drawer.closeWhenFindSlot) = (originalValueCloseWhenDragItem, originalValueCloseWhenFindSlot);
        inventory = null;
    }
}
