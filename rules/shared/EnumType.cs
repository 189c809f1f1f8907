namespace Vantor;

/// <summary>The types of prices, rewards and requirements. Most of them have sub-types, such as the single currencies.</summary>
[SerializedByName(-1)]
public enum EnumType
{
    NONE = -1,
    STATUS = 0,
    CURRENCY = 1,
    MATERIAL = 2,
    CARS = 3,
    OTHER = 4,
    ITEM = 5,
    AD_WATCH = 6,
    MYSTERY_BOX = 7,
    REAL_MONEY = 8,
    FREE = 9,
    HAUL_CAR = 10,
    AUCTION = 11,
    BUFF = 12,
    PIGGY = 13,
    SEASONPOINTS = 14,
    SKIN = 15,
    MAP_GAMEPLAY = 16,
    INTERSTITIAL = 17,
    BUILDING_MAJOR_LEVEL = 18,
}
