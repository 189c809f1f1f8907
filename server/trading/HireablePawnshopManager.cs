namespace Vantor.Server;

public sealed class HireablePawnshopManager : HireableManager
{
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
        foreach (var slot in player.Get<PawnshopsRecord>().places.SelectMany(static place => place.slots))
            if (slot.offer is { HasBuyer: false, endTime: { } end })
                slot.offer.endTime = manager.ShortenWaitingTime(end, now);
    }
}
