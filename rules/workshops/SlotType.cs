namespace Vantor;

/// <summary>Whether a slot is the player's own or was rented for an ad.</summary>
[TravelsByName(-1)]
public enum SlotType
{
    NONE = -1,
    NORMAL = 0,
    RENTAL = 1,
}
