namespace Vantor;

/// <summary>The tip that points at an item that isn't on the car yet, as long as the car and the storage have room.</summary>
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
