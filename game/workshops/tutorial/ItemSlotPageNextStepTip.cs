namespace Vantor;

/// <summary>Points at the next useful step in a building with slots: a finished item, an item for a free slot, or otherwise the exit.</summary>
public sealed class ItemSlotPageNextStepTip : INextStepTip
{
    /// <summary>Points at a finished item, or else at an item for a free slot, or else at the exit. Returns null if no page with slots is visible.</summary>
    public TargetObjectSettingsData[]? FindNextStepTargets()
    {
        var menu = World.Current.Scenes.Find<ItemSlotsMenu>();
        if (menu is null || IsPageCovered())
            return null;

        var finishedItem = WorkshopTutorialScripts.FindFinishedItemToPointAt();
        if (finishedItem is not null)
            return [PointingHandFactory.CreatePointingHandSettings(new LocalTarget { target = finishedItem })];

        // a buyer who waits in the pawnshop is more urgent than another item
        if (menu is PawnshopBuildingMenu pawnshop && GameData.Pawnshop.HasBuyer())
            return [PointingHandFactory.CreatePointingHandSettings(new LocalTarget { findTarget = () => FindOfferButton(pawnshop) })];

        var itemForEmptySlot = FindItemForEmptySlot(menu);
        return itemForEmptySlot ?? CreateExitTarget();
    }

    /// <summary>Returns the button that opens the offer of a waiting buyer, or null if there is none.</summary>
    static SceneObject? FindOfferButton(PawnshopBuildingMenu pawnshop) =>
        pawnshop.GetSlots().Find(static slot => slot.HasBuyer)?.checkOfferButton.Object;

    /// <summary>Returns whether something covers the page, such as a popup or the result of a machine.</summary>
    static bool IsPageCovered()
    {
        if (GameData.Pages.HasPopupOpen)
            return true;

        var canLeaveBuilding = IdleTip.FindLeaveBuildingButton() is not null;
        return !canLeaveBuilding || IdleTip.FindButtonForEnterKey() is not null;
    }

    /// <summary>Returns an item in the storage list and the free slot to which the player can drag it; null if either is missing.</summary>
    static TargetObjectSettingsData[]? FindItemForEmptySlot(ItemSlotsMenu menu)
    {
        // the scrapyard's presses are hidden while the player looks at the crane
        var emptySlot = menu.GetEmptySlot();
        if (emptySlot is not { Object.IsActiveInHierarchy: true })
            return null;

        var storedItem = CreateStoredItemTarget(menu.buildingType);
        var hasItem = storedItem.CanGetTarget();
        if (hasItem)
            return PointingHandFactory.CreateDraggingHandSettings(storedItem, emptySlot.Object);

        // the search has changed the settings of the storage list, and Release restores them
        storedItem.Release();
        return null;
    }

    /// <summary>Creates a target for an item in the storage list. In the scrapyard and the pawnshop, this is an item that the player doesn't need.</summary>
    static InventoryTarget CreateStoredItemTarget(BuildingType building) => building switch
    {
        BuildingType.DISMANTLE => new() { forceOpenInventory = true, skipCollectionItems = true },
        BuildingType.PAWNSHOP => new() { forceOpenInventory = true, itemFilter = ItemsSafeToSellFinder.IsSafeToSell },
        _ => new() { forceOpenInventory = true },
    };

    /// <summary>Points at the exit. If an item is finished before the player has left, points at this item.</summary>
    static TargetObjectSettingsData[] CreateExitTarget()
    {
        var target = new LocalTarget { findTarget = static () => WorkshopTutorialScripts.FindFinishedItemToPointAt() ?? IdleTip.FindLeaveBuildingButton() };
        return [PointingHandFactory.CreatePointingHandSettings(target)];
    }
}
