namespace Vantor;

/// <summary>Layers of objects. A camera can show, and a touch can hit, only the objects of certain layers.</summary>
[SerializedByName]
public enum LayerType
{
    DEFAULT = 0,
    UI = Engine.Canvas.ScreenLayer,
    GROUND = 6,
    BUILDING = 7,
    DRAGGING = 8,
    GRID = 9,
    LOTS = 10,
    ITEM = 11,
    AUCTION_SPACE = 12,
    WORLD_UI = 13,
    INTERACTABLE_OBJ = 14,
    NO_PROCESSING = 15,
    CUT_SCENE = 16,
    PARKING_SPOT = 17,
    MAP_PINS = 18,
    NOTIFICATIONS = 19,
}
