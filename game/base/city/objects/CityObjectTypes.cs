namespace Vantor;

/// <summary>How the template of a city object is found.</summary>
public enum CityAdressableObjectType
{
    /// <summary>By the address in the settings of its place.</summary>
    INSTANTIABLE_OBJ = 0,

    /// <summary>By the haul car that the player has selected.</summary>
    PLAYER_CAR = 1,
}

/// <summary>When the player's haul car drives through the city.</summary>
public enum PlayerCarPosition
{
    AFTER_AUCTION = 0,
}
