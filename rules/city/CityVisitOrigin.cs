namespace Vantor;

/// <summary>Where a visit to another player's city was started.</summary>
[SerializedByName(-1)]
public enum CityVisitOrigin
{
    NONE = -1,
    BUS = 0,
    RANKING = 1,
    ANOTHER_CITY_BUTTON = 2,
    ANOTHER_CITY_BUS = 3,
}
