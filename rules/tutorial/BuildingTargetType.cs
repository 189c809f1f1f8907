namespace Vantor.Tutorial;

/// <summary>Which building a step of the tutorial refers to.</summary>
public enum BuildingTargetType
{
    LOCAL_BUILDING_ID = 0,
    RENT_HOUSE = 1,
}
