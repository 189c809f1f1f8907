namespace Vantor;

/// <summary>The types of notifications that the device shows while the game runs in the background.</summary>
[SerializedByName(-1)]
public enum LocalNotificationType
{
    NONE = -1,
    PAWNSHOP_NEW_OFFER = 0,
    CLEANING_ITEM_COMPLETED = 1,
    REPAIR_SHOP_ITEM_COMPLETED = 2,
    COLLEGE_ITEM_COMPLETED = 3,
    FLEA_MARKET_NEW_OFFERS = 4,
    BULDING_COMPLETED = 5,
    DISMANTLE_FULL_WALLET = 6,
    ASSEMBLE_COMPLETED_CAR = 7,
    COMEBACK = 8,
    SPECIAL_AUCTION_OPEN = 9,
    ENERGY_FULL = 10,
    START_SEASON_PASS = 11,
    DAY_OF_WEEK = 12,
    DAYS_OUT = 13,
    EARLY_GAME_LEVEL = 14,
    MORNING_ENGAGEMENT = 15,
    WEEKLY_ENGAGEMENT = 16,
    ONBOARDING = 17,
}

/// <summary>The reason why a building in the city shows a notification.</summary>
public enum CityNotificationType
{
    NORMAL = 0,
    UPGRADE = 1,
}

/// <summary>The icons that float above objects in the city that need the player's attention.</summary>
public enum NotificationIndicatorType
{
    NONE = -1,
    EXCLAMATION = 0,
    UPGRADE = 1,
    COMPLETE = 2,
    PAWNSHOP_OFFER = 3,
    COLLECTION = 4,
    CITY_REWARD_VIDEO = 5,
    DUMPSTER_FREE = 6,
    WARNING = 7,
}

/// <summary>The kinds of goals whose progress a toast shows.</summary>
[SerializedByName(-1)]
public enum ToastNotificationType
{
    NONE = -1,
    BIG_TASKS = 0,
    MISSIONS = 1,
    TASKS = 2,
    SEASON_TASKS = 3,
    DAILY_TASKS = 4,
}
