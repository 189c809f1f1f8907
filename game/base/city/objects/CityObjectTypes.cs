namespace Vantor;

/// <summary>Where a thing of the city comes from.</summary>
public enum CityAdressableObjectType
{
    /// <summary>Loaded by its address.</summary>
    INSTANTIABLE_OBJ = 0,

    /// <summary>The haul car that the player has selected.</summary>
    PLAYER_CAR = 1,
}

/// <summary>When the player's haul car drives through the city.</summary>
public enum PlayerCarPosition
{
    AFTER_AUCTION = 0,
}
