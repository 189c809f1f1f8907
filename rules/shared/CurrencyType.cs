namespace Vantor;

/// <summary>All things that prices and rewards can contain: currencies, materials, and others such as items.</summary>
[SerializedByName(0)]
public enum CurrencyType
{
    NONE = 0,
    FREE = 1,

    /// <summary>Soft currency (coins).</summary>
    SC = 2,

    /// <summary>Hard currency (gems).</summary>
    HC = 3,
    ENERGY = 4,
    EXPERIENCE = 5,
    NET_WORTH = 6,
    BUS_TICKET = 7,
    SOCIAL_COIN = 8,
    AD_WATCH = 10,
    REAL_MONEY = 11,
    TOOL = 20,
    GLASS = 21,
    GEAR = 22,
    BRICK = 23,
    SLAB = 24,
    CEMENT = 25,
    CAR_BUCKET = 30,
    TIMED_CAR_BUCKET = 31,
    CAR_CAPACITY = 33,
    RANDOM_MATERIAL = 50,
    ITEM = 60,
    MYSTERY_BOX = 61,
    STATUE = 62,
    PIGGY = 63,
    PAWNSHOP_MANAGER = 64,
    ASSEMBLE_GOLDEN_SKIN_OFFER = 65,
    SEASONPOINTS = 66,
    SKIN = 67,
    INTERSTITIAL = 68,
    POWER_UP_KICK = 70,
    POWER_UP_CALCULATOR = 71,
    POWER_UP_WALLET = 72,
    DAILY_TASK_POINTS = 73,
}
