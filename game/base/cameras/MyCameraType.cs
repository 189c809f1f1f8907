namespace Vantor;

/// <summary>The views between which a scene can switch, such as those of the city and the map.</summary>
[SerializedByName(-1)]
public enum MyCameraType
{
    NONE = -1,
    CITY = 0,
    MAP = 1,
    TRUCK = 2,
    ALL_BIG_FIVE = 3,
    BIG_FIVE = 4,
    FULL_MAP = 5,
    VANTOR_SIGN = 6,
    FIRST_BIG_FIVE_MAP_CAMERA = 7,
    FULL_CITY_CAMERA = 8,
}
