namespace Vantor;

/// <summary>
/// The tip that points at a won item that isn't on the car yet. It isn't shown if the car is full, or if the storage at home has no space for another item.
/// </summary>
public sealed class HaulNextStepTip : INextStepTip
{
    /// <summary>Returns a hand that points at an item to load on the car. Returns null if the player can't load any.</summary>
    public TargetObjectSettingsData[]? FindNextStepTargets()
    {
        var isLoadingCar = GameData.Pages is { currentPage: AuctionPageNames.Haul, HasPopupOpen: false };
        var canLoadAnotherItem = isLoadingCar && GameData.Haul is { HasSpaceOnCar: true, HasSpaceOnInventory: true };
        if (!canLoadAnotherItem)
            return null;

        var cell = FindCellOfLooseItem();
        if (cell is null)
            return null;

        var hand = PointingHandFactory.CreatePointingHandSettings(new LocalTarget { target = cell.Object });
        return [hand];
    }

    /// <summary>Returns the first cell with an item that isn't on the car.</summary>
    static ItemCell? FindCellOfLooseItem()
    {
        var cells = World.Current.Scenes.Find<HaulView>()?.GetCells();
        return cells?.Find(static cell => cell.runtimeItemData is { } item && !GameData.Haul.IsItemOnCar(item));
    }
}
