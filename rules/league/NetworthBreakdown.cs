namespace Vantor;

/// <summary>A player's net worth, divided by its sources.</summary>
public class NetworthBreakdown
{
    public long galleryNetWorth;
    public long collectionNetWorth;
    public long playerHouseNetWorth;
    public long leagueNetWorth;
    public long skinsNetworth;
    public long statueSquareNetWorth;
    public long cityBuildingNetworth;
    public long cityParkingSpotsNetworth;

    public long GetTotalNetWorth() => Enum.GetValues<EarningType>().Sum(GetNetworthByEarningType);

    public long GetNetworthByEarningType(EarningType type) => type switch
    {
        EarningType.Gallery => galleryNetWorth,
        EarningType.Collection => collectionNetWorth,
        EarningType.PlayerHouse => playerHouseNetWorth,
        EarningType.League => leagueNetWorth,
        EarningType.Skins => skinsNetworth,
        EarningType.Collect => statueSquareNetWorth,
        EarningType.CityBuilding => cityBuildingNetworth,
        EarningType.Vehicles => cityParkingSpotsNetworth,
        _ => 0,
    };
}
