namespace Vantor.Tutorial;

/// <summary>Which building a step or a guidance target means.</summary>
public enum BuildingTargetType
{
    LOCAL_BUILDING_ID = 0,
    RENT_HOUSE = 1,
}
