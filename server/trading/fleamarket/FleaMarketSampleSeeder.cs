namespace Vantor.Server;

/// <summary>Gives sample players a larger flea market, which has more stalls.</summary>
public sealed class FleaMarketSampleSeeder : ISampleSeeder
{
    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        if (progress == SamplePlayerProgress.New)
            return;

        var fleaMarket = player.City.buildingsData.Find(static building => building.buildingType == BuildingType.FLEAMARKET)!;
        fleaMarket.level = progress == SamplePlayerProgress.Full ? 5 : 3;
    }
}
