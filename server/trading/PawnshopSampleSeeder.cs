namespace Vantor.Server;

/// <summary>Gives sample players a larger pawnshop with items for sale.</summary>
// LeagueSampleSeeder runs first, because the larger pawnshop must not affect its calculation of the player's net worth
[RunsAfter(typeof(LeagueSampleSeeder))]
public sealed class PawnshopSampleSeeder : ISampleSeeder
{
    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        var isFull = progress == SamplePlayerProgress.Full;
        var building = player.City.buildingsData.Find(static building => building.buildingType == BuildingType.PAWNSHOP)!;
        building.level = isFull ? 5 : 3;

        var slots = new PawnshopSlots(player, building.playerBuildingId, settings, now);
        var boughtSlotCount = isFull ? 4 : 1;
        for (var number = 0; number < boughtSlotCount; number++)
            slots.AddBoughtSlot();

        var itemCount = isFull ? 6 : 2;
        var sellableItems = player.Inventory.itemsData.FindAll(static item => item.state == ItemState.NORMAL && item.itemConfig?.Data.IsTradable() == true);
        var slotsToFill = slots.FreeSlots.Take(itemCount).ToArray();
        foreach (var (slot, item) in slotsToFill.Zip(sellableItems))
            slots.PlaceItem(slot, player.RemoveItem(item.playerItemId));
    }
}
