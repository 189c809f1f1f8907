namespace Vantor;

/// <summary>Points at the next useful step in a building with slots: a finished item, an item for a free slot, or otherwise the exit.</summary>
public sealed class ItemSlotPageNextStepTip : INextStepTip
{
    public TargetObjectSettingsData[]? FindNextStepTargets()
    {
        var menu = World.Current.Scenes.Find<ItemSlotsMenu>();
        if (menu is null || IsPageCovered())
            return null;

        var finishedItem = WorkshopTutorialScripts.FindFinishedItemToPointAt();
        if (finishedItem is not null)
            return [PointingHandFactory.CreatePointingHandSettings(new LocalTarget { target = finishedItem })];

        return FindItemForEmptySlot(menu) ?? CreateExitTarget();
    }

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
        var emptySlot = menu.GetEmptySlot();
        if (emptySlot is null)
            return null;

        // in the scrapyard and the pawnshop, the tip suggests only items that the player doesn't need
        var storedItem = new InventoryTarget
        {
            forceOpenInventory = true,
            skipCollectionItems = menu.buildingType is BuildingType.DISMANTLE,
            itemFilter = menu.buildingType is BuildingType.PAWNSHOP ? ItemsSafeToSellFinder.IsSafeToSell : null,
        };

        // CanGetTarget opens the storage list and changes its settings for the tip. Release restores them; the tip calls it at its end.
        var hasItem = storedItem.CanGetTarget();
        if (hasItem)
            return PointingHandFactory.CreateDraggingHandSettings(storedItem, emptySlot.Object);

        // without an item, there is no tip that would do this
        storedItem.Release();
        return null;
    }

    /// <summary>Points at the exit. If an item is finished before the player has left, points at this item.</summary>
    static TargetObjectSettingsData[] CreateExitTarget()
    {
        var target = new LocalTarget { findTarget = static () => WorkshopTutorialScripts.FindFinishedItemToPointAt() ?? IdleTip.FindLeaveBuildingButton() };
        return [PointingHandFactory.CreatePointingHandSettings(target)];
    }
}
