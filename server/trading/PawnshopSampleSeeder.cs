namespace Vantor.Server;

/// <summary>Gives sample players a larger pawnshop with items for sale.</summary>
// LeagueSampleSeeder runs first, because the larger pawnshop must not affect its calculation of the player's net worth
[RunsAfter(typeof(LeagueSampleSeeder))]
public sealed class PawnshopSampleSeeder : ISampleSeeder
{
    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        var (level, boughtSlotCount, itemCount) = progress == SamplePlayerProgress.Full ? (5, 4, 6) : (3, 1, 2);
        var building = player.City.buildingsData.Find(static building => building.buildingType == BuildingType.PAWNSHOP)!;
        building.level = level;

        var slots = new PawnshopSlots(player, building.playerBuildingId, settings, now);
        for (var number = 0; number < boughtSlotCount; number++)
            slots.AddBoughtSlot();

        var sellableItems = player.Inventory.itemsData.FindAll(static item => item.state == ItemState.NORMAL && item.itemConfig?.Data.IsTradable() == true);
        var slotsToFill = slots.FreeSlots.Take(itemCount).ToArray();
        foreach (var (slot, item) in slotsToFill.Zip(sellableItems))
            slots.PlaceItem(slot, player.RemoveItem(item.playerItemId));
    }
}
