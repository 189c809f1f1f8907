namespace Vantor;

[TravelsByName(-1)]
public enum MetadataInfo
{
    NONE = -1,
    HURRY_UP = 0,
    RECOVERED_ITEM = 1,
    RECOVERY_PRICE = 2,
    REROLLS = 3,
}
