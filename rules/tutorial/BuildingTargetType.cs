namespace Vantor.Tutorial;

/// <summary>The building to which a step of the tutorial points.</summary>
public enum BuildingTargetType
{
    LOCAL_BUILDING_ID = 0,
    RENT_HOUSE = 1,
}
