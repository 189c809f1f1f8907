namespace Vantor;

/// <summary>Defines which object appears in a place of the city.</summary>
public enum CityAdressableObjectType
{
    /// <summary>The object whose asset address is in <see cref="BaseCityObjController.cityObjectAdressableId"/>.</summary>
    INSTANTIABLE_OBJ = 0,

    /// <summary>The haul car that the player has selected.</summary>
    PLAYER_CAR = 1,
}

/// <summary>The occasions on which the player's haul car drives through the city.</summary>
public enum PlayerCarPosition
{
    AFTER_AUCTION = 0,
}
