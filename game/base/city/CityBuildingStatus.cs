namespace Vantor;

/// <summary>What is happening in the city, for example that it is being loaded or that the player has selected a building.</summary>
[SerializedByName]
public enum CityBuildingStatus
{
    NONE = 0,
    FREE = 1,
    LOADING_CITY = 2,
    LOADING_ASSET = 3,
    START_TAKE = 4,
    TAKING = 5,
    DRAGGING = 6,
    MOVING = 7,
    WAITING_REQUEST = 8,
    SELECTED_BUILDING = 9,
    SELECTED_LOT = 10,
    SELECTED_INTERACTABLE_OBJ = 11,
    WAITING_FEEDBACK = 12,
}
