namespace Vantor;

/// <summary>Points at the next useful step in a building with slots: a finished item, an item for a free slot, or otherwise the exit.</summary>
public sealed class ItemSlotPageNextStepTip : INextStepTip
{
    public TargetObjectSettingsData[]? FindNextStepTargets()
    {
        if (World.Current.Scenes.Find<ItemSlotsMenu>() is not { } menu || IsPageCovered())
            return null;

        if (WorkshopTutorialScripts.FindFinishedItemToPointAt() is { } finishedItem)
            return [PointingHandFactory.CreatePointingHandSettings(new LocalTarget { target = finishedItem })];

        return FindItemForEmptySlot(menu) ?? CreateExitTarget();
    }

    /// <summary>Returns whether something covers the page, such as a popup or the result of a machine.</summary>
    static bool IsPageCovered() =>
        GameData.Pages.HasPopupOpen || IdleTip.FindLeaveBuildingButton() is null || IdleTip.FindButtonForEnterKey() is not null;

    /// <summary>Returns an item in the storage list and the free slot to which the player can drag it; null if either is missing.</summary>
    static TargetObjectSettingsData[]? FindItemForEmptySlot(ItemSlotsMenu menu)
    {
        var storedItem = new InventoryTarget
        {
            forceOpenInventory = true,
            skipCollectionItems = menu.buildingType is BuildingType.DISMANTLE,
            itemFilter = menu.buildingType is BuildingType.PAWNSHOP ? ItemsSafeToSellFinder.IsSafeToSell : null,
        };
        if (menu.GetEmptySlot() is { } emptySlot && storedItem.CanGetTarget())
            return PointingHandFactory.CreateDraggingHandSettings(storedItem, emptySlot.Object);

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
