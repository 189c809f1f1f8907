namespace Vantor;

/// <summary>The kinds of notes that analytics keeps about an item in a workshop.</summary>
[TravelsByName(-1)]
public enum MetadataInfo
{
    NONE = -1,
    HURRY_UP = 0,
    RECOVERED_ITEM = 1,
    RECOVERY_PRICE = 2,
    REROLLS = 3,
}
