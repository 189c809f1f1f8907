namespace Vantor;

/// <summary>A player's net worth by source.</summary>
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
}
