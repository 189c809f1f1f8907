namespace Vantor;

/// <summary>The sources of a player's net worth.</summary>
public enum EarningType
{
    Gallery = 0,
    Collection = 1,
    PlayerHouse = 2,
    League = 3,
    Skins = 4,

    /// <summary>Net worth that was collected from statue squares.</summary>
    Collect = 5,
    CityBuilding = 6,

    /// <summary>The vehicles on parking spots.</summary>
    Vehicles = 7,
}
