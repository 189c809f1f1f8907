namespace Vantor.Server;

/// <summary>Gives sample players a larger pawnshop with items for sale.</summary>
public sealed class PawnshopSampleSeeder : ISampleSeeder
{
    public void Seed(Player player, SampleProgress progress, Settings settings, DateTime now)
    {
        var (level, bought, laid) = progress == SampleProgress.Full ? (5, 4, 6) : (3, 1, 2);
        var building = player.City.buildingsData.Find(static building => building.buildingType == BuildingType.PAWNSHOP)!;
        building.level = level;
        var counter = new PawnshopCounter(player, building.playerBuildingId, settings, now);
        for (var slot = 0; slot < bought; slot++)
            counter.AddBoughtSlot();
        var finds = player.Inventory.itemsData.FindAll(static item => item.state == ItemState.NORMAL && item.itemConfig?.Data.IsTradable() == true);
        foreach (var (slot, find) in counter.FreeSlots.Take(laid).ToArray().Zip(finds))
            counter.PlaceItem(slot, player.RemoveItem(find.playerItemId));
    }
}
