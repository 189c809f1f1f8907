namespace Vantor;

/// <summary>The property that an item must have for an <see cref="InspectRule" /> to apply.</summary>
[SerializedByName(7)]
public enum InspectRuleType
{
    BOX = 0,
    NEW = 1,
    LOW_PRICE = 2,
    HIGH_PRICE = 3,
    RARE = 4,
    EPIC = 5,
    LEGENDARY = 6,
    DEFAULT = 7,
    COLLECTION = 8,
    NORMAL = 9,
    BROKEN = 10,
    DIRTY = 11,
    BOX_COLLECTION = 12,
    BOX_COMMON = 13,
    BOX_UNCOMMON = 14,
    BOX_RARE = 15,
    BOX_EPIC = 16,
    BOX_LEGENDARY = 17,
}
