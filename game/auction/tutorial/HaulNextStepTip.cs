namespace Vantor;

/// <summary>
/// The tip that points at a won item that isn't on the car yet. It isn't shown if the car is full, or if the storage at home has no space for another item.
/// </summary>
public sealed class HaulNextStepTip : INextStepTip
{
    public TargetObjectSettingsData[]? FindNextStepTargets()
    {
        // comes first, because the haul knows the player's car only after an auction has begun
        var isLoadingCar = GameData.Pages is { currentPage: AuctionPageNames.Haul, HasPopupOpen: false };
        if (!isLoadingCar)
            return null;

        var hasSpace = GameData.Haul is { HasSpaceOnCar: true, HasSpaceOnInventory: true };
        if (!hasSpace)
            return null;

        var cell = FindCellOfLooseItem();
        return cell is null ? null : [PointingHandFactory.CreatePointingHandSettings(new LocalTarget { target = cell.Object })];
    }

    /// <summary>Returns the first cell with an item that isn't on the car.</summary>
    static ItemCell? FindCellOfLooseItem()
    {
        var cells = World.Current.Scenes.Find<HaulView>()?.GetCells();
        return cells?.Find(static cell => cell.runtimeItemData is { } item && !GameData.Haul.IsItemOnCar(item));
    }
}
