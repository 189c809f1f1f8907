namespace Vantor;

/// <summary>Points at the next useful step in a building with slots: a finished item, an item for a free slot, or otherwise the exit.</summary>
public sealed class ItemSlotPageNextStepTip : INextStepTip
{
    public TargetObjectSettingsData[]? FindNextStepTargets()
    {
        // shows no tip while a popup is open, or while the button with which the player leaves the building is covered
        if (GameData.Pages.HasPopupOpen || World.Current.Scenes.Find<ItemSlotsMenu>() is not { } menu
            || IdleTip.FindLeaveBuildingButton() is null || IdleTip.FindButtonForEnterKey() is not null)
            return null;
        if (WorkshopTutorialScripts.FindFinishedItemToPointAt() is { } finishedItem)
            return [PointingHandFactory.CreatePointingHandSettings(new LocalTarget { target = finishedItem })];

        var inventoryItem = new InventoryTarget
        {
            forceOpenInventory = true,
            skipCollectionItems = menu.buildingType is BuildingType.DISMANTLE,
            itemFilter = menu.buildingType is BuildingType.PAWNSHOP ? ItemsSafeToSellFinder.IsSafeToSell : null,
        };
        if (menu.GetEmptySlot() is { } emptySlot && inventoryItem.CanGetTarget())
            return PointingHandFactory.CreateDraggingHandSettings(inventoryItem, emptySlot.Object);

        inventoryItem.Release();

        // points at the exit; if an item is finished before the player has left, points at this item
        return [PointingHandFactory.CreatePointingHandSettings(
            new LocalTarget { findTarget = static () => WorkshopTutorialScripts.FindFinishedItemToPointAt() ?? IdleTip.FindLeaveBuildingButton() })];
    }
}
