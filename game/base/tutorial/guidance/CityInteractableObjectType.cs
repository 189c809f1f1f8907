namespace Vantor;

/// <summary>The objects of the city, besides buildings, that can be tapped.</summary>
[SerializedByName(-1)]
public enum CityInteractableObjectType
{
    NONE = -1,
    REWARDED_VIDEO = 0,
    MAINTENANCE_ROAD = 1,
    OTHER = 2,
}
