namespace Vantor;

/// <summary>
/// The tip that points at a won item that isn't on the car yet. It isn't shown if the car is full, or if the storage at home has no space for another item.
/// </summary>
public sealed class HaulNextStepTip : INextStepTip
{
    static HaulData Haul => DataContainers.Get<RuntimeHaulScriptable>().Data;

    static ItemCell? Cell =>
        World.Current.Scenes.Find<HaulView>()?.GetCells()?.Find(static cell => cell.runtimeItemData is { } item && !Haul.IsItemOnCar(item));

    public TargetObjectSettingsData[]? FindNextStepTargets() =>
        DataContainers.Get<RuntimePagesScriptable>().Data is { currentPage: AuctionPageNames.Haul, HasPopupOpen: false }
        && Haul is { HasSpaceOnCar: true, HasSpaceOnInventory: true } && Cell is { } cell
            ? [PointingHandFactory.CreatePointingHandSettings(new LocalTarget { target = cell.Object })] : null;
}
