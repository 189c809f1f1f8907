namespace Vantor;

/// <summary>A find in the drawer of the room in which the player is. The drawer behaves as the guide wants until he lets go.</summary>
public class InventoryTarget : TargetObject
{
    public int itemIndex;
    public bool forceOpenInventory, closeWhenDragItem, closeWhenFindSlot = true;

    /// <summary>Which finds may be pointed at; any without it.</summary>
    public Predicate<RuntimeItemData>? fits;

    /// <summary>Nothing that a collection needs is pointed at.</summary>
    public bool spareOnly;

    /// <summary>Where nothing fits, what else belongs to the step is shown without it.</summary>
    public bool mayLack;

    /// <summary>The one that is missed least.</summary>
    public bool cheapest;

    NewInventory? inventory;
    bool originalValueCloseWhenDragItem, originalValueCloseWhenFindSlot;

    /// <summary>The list may still begin where the find lies: the drawer opens only now, or a lesson begins. One that stands stays as it is.</summary>
    bool mayMoveList;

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
        mayMoveList = !inventory.IsOpen() || HelperCore.HasTutorial();
        if (forceOpenInventory && Containers.Get<RuntimePlayerInventoryScriptable>().Data.itemsData.Exists(IsMeant))
            inventory.Open();
        (originalValueCloseWhenDragItem, originalValueCloseWhenFindSlot) = (inventory.closeWhenDragitem, inventory.closeWhenFindSlot);
        (inventory.closeWhenDragitem, inventory.closeWhenFindSlot) = (closeWhenDragItem, closeWhenFindSlot);
    }

    public override bool CanGetTarget()
    {
        FindInventory();
        return GetTarget() is not null || mayLack && inventory is { LastFill: not null };
    }

    public override SceneObject? GetTarget()
    {
        if (inventory.OrNone() is not { Object.ActiveInHierarchy: true } drawer)
            return null;
        var list = drawer.uiItemList.optionalItemScrollView;
        var cells = drawer.uiItemList.Cells.Where(CanBeTaken).ToList();
        if (Choose(cells.FindAll(cell => cell.draggableItem is not { IsAway: false } || list.IsInView(cell))) is { } seen)
            return seen.Object;
        if (!mayMoveList || Choose(cells) is not { } hidden)
            return null;
        mayMoveList = false;
        list.Reveal(hidden);
        return hidden.Object;
    }

    ItemCell? Choose(List<ItemCell> cells) => cheapest ? cells.MinBy(static cell => cell.runtimeItemData!.price) : cells.ElementAtOrDefault(itemIndex) ?? cells.FirstOrDefault();

    bool IsMeant(RuntimeItemData item) => fits?.Invoke(item) != false && !(spareOnly && Containers.Get<RuntimeCollectionsScriptable>().PlayerData.Needs(item));

    /// <summary>The room takes it, too, and has not done so already.</summary>
    bool CanBeTaken(ItemCell cell) => !cell.IsDestroyed && cell is { runtimeItemData: { } item, draggableItem: null or { canDrag: true } } && IsMeant(item)
        && Containers.Get<RuntimePlayerInventoryScriptable>().Data.itemsData.Exists(owned => owned.playerItemId == item.playerItemId);

    public override void Release()
    {
        if (inventory.OrNone() is { } drawer)
            (drawer.closeWhenDragitem, drawer.closeWhenFindSlot) = (originalValueCloseWhenDragItem, originalValueCloseWhenFindSlot);
        inventory = null;
    }
}
