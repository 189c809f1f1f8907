namespace Vantor;

/// <summary>Whether a slot belongs to the player or was rented by watching an ad.</summary>
[SerializedByName(-1)]
public enum SlotType
{
    NONE = -1,
    NORMAL = 0,
    RENTAL = 1,
}
