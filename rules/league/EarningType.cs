namespace Vantor;

/// <summary>Where net worth comes from.</summary>
public enum EarningType
{
    Gallery = 0,
    Collection = 1,
    PlayerHouse = 2,
    League = 3,
    Skins = 4,

    /// <summary>The statue squares.</summary>
    Collect = 5,
    CityBuilding = 6,

    /// <summary>What stands on the parking spots.</summary>
    Vehicles = 7,
}
