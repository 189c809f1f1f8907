namespace Vantor;

/// <summary>The enumerations that the catalog of the store uses.</summary>
public static class StoreSettings
{
    /// <summary>The name of the string table with all texts of the store.</summary>
    public const string TABLE_NAME = "StoreLocalization";

    [SerializedByName]
    public enum Stores
    {
        MAIN_STORE = 0,
    }

    /// <summary>The condition that decides whether an entry of the store is shown or hidden.</summary>
    [SerializedByName(0)]
    public enum BehaviourRules
    {
        NONE = -1,
        LEVEL = 0,
        DATE = 1,
        TIMER_IN_MINUTES = 2,
        PRODUCT_AMOUNT_BOUGHT_MORE_THAN = 3,
        SC = 4,
        HC = 5,
        ENERGY = 6,
        NETWORTH = 7,
        MATERIALS = 8,
        CAR_OWNED = 9,
        IAP_SUCCESSFULLY_INITIALIZED = 10,
        CUMULATIVE_PURCHASES = 11,
    }

    [SerializedByName(0)]
    public enum ComparisonType
    {
        GREATER_THAN_OR_EQUAL = 0,
        LESS_THAN = 1,
    }

    [SerializedByName(0)]
    public enum ProductVisualStyle
    {
        DEFAULT_P = 0,
        DEFAULT_M = 1,
        DEFAULT_G = 2,
        DEFAULT_ITEMS = 3,
        DEFAULT_BANNER = 4,
    }

    [SerializedByName(0)]
    public enum GroupStyle
    {
        DEFAULT_PURPLE = 0,
        DEFAULT_GOLD = 1,
        DEFAULT_BLUE = 2,
    }

    [SerializedByName(0)]
    public enum StoreColor
    {
        DEFAULT = 0,
        GOLD = 1,
        BLUE = 2,
        PURPLE = 3,
        GREEN = 4,
        PINK = 5,
    }

    public enum StoreTags
    {
        NONE = 0,
        NEW = 1,
        FREE = 2,
        PROMO = 3,
        BONUS = 4,
    }

    [SerializedByName(0)]
    public enum BannerBackground
    {
        DEFAULT_BANNER = 0,
        GALLERY = 1,
        HAUL = 2,
        ASSEMBLY = 3,
        BARN_FIND = 4,
        PLANE = 5,
        BOAT = 6,
    }

    [SerializedByName(0)]
    public enum BannerCharacter
    {
        NONE = 0,
        MAYA = 1,
        DOZAVEVI = 2,
        JARROD = 3,
        DAREZEDIV = 4,
    }

    [SerializedByName(0)]
    public enum BannerIcon
    {
        GENERIC_BUNDLE = 0,
        GENERIC_HC = 1,
        GENERIC_SC = 2,
        GENERIC_ENERGY = 3,
        ICON_ASSEMBLY = 4,
        ICON_BARN_FIND = 5,
        ICON_COLLECTION = 6,
        ICON_HAUL_SHOP = 7,
        ICON_MATERIAL = 8,
        ICON_MYSTERY_BOX = 9,
        ICON_CAR = 10,
        ICON_BOAT = 11,
        ICON_PLANE = 12,
        ICON_POWER_UPS = 13,
        ICON_SC_HC = 14,
        ICON_SC_HC_ENERGY = 15,
    }

    [SerializedByName(0)]
    public enum BannerTheme
    {
        NONE = 0,
        SC_HC = 1,
        HC = 2,
        ENERGY = 3,
        POWER_UPS = 4,
        MATERIALS = 5,
    }

    [SerializedByName(0)]
    public enum DisableStyle
    {
        HIDE = 0,
        LOCK = 1,
    }

    [SerializedByName(0)]
    public enum TagType
    {
        BEST_OFFER = 0,
        PRODUCT_DISCOUNT_PROMO = 1,
        REWARDS_BONUS = 2,
        MULTIPLIER_X2 = 3,
    }
}
