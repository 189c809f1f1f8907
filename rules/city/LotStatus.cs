namespace Vantor;

[SerializedByName]
public enum LotStatus
{
    NONE = 0,
    LOCKED = 1,
    BUILDING = 2,
    NORMAL = 3,
}
