namespace Vantor;

/// <summary>The kinds of values that this device saves about an item in a workshop, for later analytics events.</summary>
[SerializedByName(-1)]
public enum MetadataInfo
{
    NONE = -1,
    HURRY_UP = 0,
    RECOVERED_ITEM = 1,
    RECOVERY_PRICE = 2,
    REROLLS = 3,
}
