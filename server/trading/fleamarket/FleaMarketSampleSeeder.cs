namespace Vantor.Server;

/// <summary>Gives sample players a larger flea market, which has more stalls.</summary>
public sealed class FleaMarketSampleSeeder : ISampleSeeder
{
    public void SeedPlayer(Player player, SampleProgress progress, Settings settings, DateTime now)
    {
        if (progress != SampleProgress.New)
            player.City.buildingsData.Find(static building => building.buildingType == BuildingType.FLEAMARKET)!.level =
                progress == SampleProgress.Full ? 5 : 3;
    }
}
