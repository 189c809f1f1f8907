namespace Vantor;

/// <summary>Icons that can appear inside a text. The value is the number in the text's "sprite" tag. Icons of currencies have the currency's name.</summary>
public enum EnumIcons
{
    NONE = -1,
    SC = 0,
    HC = 1,
    ENERGY = 2,
    UP = 3,
    DOWN = 4,
    NET_WORTH = 5,
    PLUS = 6,
    EXPERIENCE = 7,
    AD_WATCH = 8,
    SLAB = 13,
    TOOL = 14,
    BRICK = 15,
    CEMENT = 16,
    GEAR = 17,
    GLASS = 18,
    COLLECTION = 31,
    TIME = 43,
    BUS_TICKET = 44,
    SOCIAL_COIN = 45,
    SEASONPOINTS = 46,
    POWER_UP_KICK = 49,
    POWER_UP_CALCULATOR = 50,
    POWER_UP_WALLET = 51,
    REMOVE_ADS = 54,
    INVENTORY = 55,
    PRACTICE_CARD = 56,
}
