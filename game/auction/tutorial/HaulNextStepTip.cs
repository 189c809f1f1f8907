namespace Vantor;

/// <summary>
/// The tip that points at a won item that isn't on the car yet. It isn't shown if the car is full, or if the storage at home has no space for another item.
/// </summary>
public sealed class HaulNextStepTip : INextStepTip
{
    static ItemCell? Cell =>
        World.Current.Scenes.Find<HaulView>()?.GetCells()?.Find(static cell => cell.runtimeItemData is { } item && !GameData.Haul.IsItemOnCar(item));

    public TargetObjectSettingsData[]? FindNextStepTargets() =>
        GameData.Pages is { currentPage: AuctionPageNames.Haul, HasPopupOpen: false }
        && GameData.Haul is { HasSpaceOnCar: true, HasSpaceOnInventory: true } && Cell is { } cell
            ? [PointingHandFactory.CreatePointingHandSettings(new LocalTarget { target = cell.Object })] : null;
}
