namespace Vantor.Server;

public sealed class HireablePawnshopManager : HireableManager
{
    public static HireablePawnshopManager Instance => AllManagers.OfType<HireablePawnshopManager>().First();

    public override BaseManagerConfig GetManagerConfig(SettingsBuffsData buffSettings) => buffSettings.pawnshopManager;

    protected override bool ManagesBuilding(BuildingSaveData building) => building.buildingType == BuildingType.PAWNSHOP;

    protected override BaseManagerSaveData? FindSaveData(PlayerBuffs buffs, string playerBuildingId) =>
        buffs.pawnshopManager.id == playerBuildingId ? buffs.pawnshopManager : null;

    protected override BaseManagerSaveData AddSaveData(PlayerBuffs buffs, string playerBuildingId)
    {
        buffs.pawnshopManager.id = playerBuildingId;
        return buffs.pawnshopManager;
    }

    /// <summary>Shortens the waits for the next buyers. The time to accept a current offer doesn't change.</summary>
    protected override void ShortenWaits(Player player, ManagerDiscount manager, Settings settings, DateTime now)
    {
        var offers = player.Get<PawnshopsRecord>().places.SelectMany(static pawnshop => pawnshop.slots).Select(static slot => slot.offer);
        foreach (var offer in offers)
            if (offer is { HasBuyer: false, endTime: { } buyerArrival })
                offer.endTime = manager.ShortenWaitingTime(buyerArrival, now);
    }
}
