namespace Vantor.Server;

public sealed class PawnshopManager : ManagedHouse
{
    public override BaseManagerConfig OfferIn(SettingsBuffsData rules) => rules.pawnshopManager;

    protected override bool IsIn(BuildingSaveData building) => building.buildingType == BuildingType.PAWNSHOP;

    protected override BaseManagerSaveData? FindIn(PlayerBuffs buffs, string playerBuildingId) => buffs.pawnshopManager.id == playerBuildingId ? buffs.pawnshopManager : null;

    protected override BaseManagerSaveData BeginIn(PlayerBuffs buffs, string playerBuildingId)
    {
        buffs.pawnshopManager.id = playerBuildingId;
        return buffs.pawnshopManager;
    }

    /// <summary>Shortens the wait for the next buyers. Offers that were already made keep their time.</summary>
    protected override void Hurry(Player player, ManagerDiscount manager, Settings settings, DateTime now)
    {
        foreach (var slot in player.Get<PlayerPawnshops>().places.SelectMany(static place => place.slots))
            if (slot.offer is { IsOnTable: false, endTime: { } end })
                slot.offer.endTime = manager.Shorten(end, now);
    }
}
