namespace Vantor;

/// <summary>The lists of tasks that a player can have. The server fills only the SEASON list, and replaces its tasks every day.</summary>
[SerializedByName(-1)]
public enum TaskConfigType
{
    NONE = -1,
    DAILY = 0,
    SEASON = 1,
}

/// <summary>The kinds of tasks. In their names, X stands for the number that must be reached.</summary>
[SerializedByName(-1)]
public enum TaskType
{
    NONE = -1,
    PLAY_AUCTION_X = 0,
    PLAY_AUCTION_X_FINISH_1_PLACE = 1,
    PLAY_AUCTION_WIN_X_UNITS = 2,
    HAUL_X_ITEMS_RARITY = 3,
    HAUL_X_ITEMS_CATEGORY = 4,
    HAUL_X_ITEMS_STATE = 5,
    SELL_X_ITEMS_PROFIT = 6,
    SELL_X_ITEMS_CATEGORY = 7,
    SELL_X_ITEMS_RARITY = 8,
    TRADE_X_TIMES = 9,
    TRADE_WITH_X_ITEMS = 10,
    TRADE_WITH_X_ITEMS_RARITY = 11,
    TRADE_WITH_X_MATERIAL = 12,
    DISMANTLE_X_ITEMS = 13,
    DISMANTLE_COLLECT_X_MATERIALS = 14,
    COLLEGE_DISCOVER_X_ITEMS = 15,
    CLEAN_X_ITEMS = 16,
    START_REPAIR_X_ITEMS = 17,
    COMPLETE_REPAIR_X_ITEMS = 18,
    VISIT_X_GALLERIES = 19,
    ASSEMBLE_X_VEHICLES = 20,
    COLLECT_X_TIMES_RENTAL_HOUSE = 21,
}

/// <summary>The difficulty of a task, which determines the task's goal and rewards.</summary>
[SerializedByName(-1)]
public enum Difficult
{
    NONE = -1,
    EASY = 0,
    MEDIUM = 1,
    HARD = 2,
}

/// <summary>The kinds of daily tasks. In their names, X stands for the number that must be reached.</summary>
[SerializedByName(-1)]
public enum DailyTaskType
{
    NONE = -1,
    DAILY_LOGIN = 0,
    DIRECT_AD_CONTROL = 1,
    IAP_PURCHASE_X_TIMES = 2,
    PLAY_AUCTION_X = 3,
    PLAY_AUCTION_WIN_X_UNITS = 4,
    PLAY_AUCTION_WIN_X_ITEMS = 5,
    SELL_X_ITEMS_PAWNSHOP = 6,
    START_REPAIR_X_ITEMS = 7,
    CLEAN_X_ITEMS = 8,
    DISMANTLE_X_ITEMS = 9,
    COLLEGE_DISCOVER_X_ITEMS = 10,
    TRADE_X_TIMES = 11,
}

/// <summary>The state of a daily task. COMPLETED means that the reward can be collected.</summary>
[SerializedByName(-1)]
public enum DailyTaskStatus
{
    NONE = -1,
    ONGOING = 0,
    COMPLETED = 1,
    COLLECTED = 2,
}

/// <summary>The kinds of big tasks. In their names, X and N stand for the task's goal or parameter.</summary>
[SerializedByName(-1)]
public enum BigTaskType
{
    NONE = -1,
    OWN_N_VEHICLES_TYPE_X = 0,
    OWN_N_COMPLETE_COLLECTIONS_LEVEL_X = 1,
    OWN_X_SC = 2,
    OWN_N_CATALOG_ITEMS = 3,
    REACH_N_NW_MILESTONE_LEVEL = 4,
}

/// <summary>The state of the player's mission. ENDED means that there are no more missions.</summary>
[SerializedByName(-1)]
public enum MissionStatus
{
    NONE = -1,
    WAITING_LEVEL = 0,
    ONGOING = 1,
    COLLECT_REWARD = 2,
    ENDED = 3,
}

/// <summary>The state of a chapter of missions, as the player sees it.</summary>
public enum MissionChapterState
{
    NONE = -1,
    ONGOING = 0,
    COMPLETED = 1,
    LOCKED = 2,
}

/// <summary>The state of a reward box for daily tasks. COMPLETED means that it can be opened.</summary>
public enum RewardBoxState
{
    NONE = -1,
    LOCKED = 0,
    COMPLETED = 1,
    COLLECTED = 2,
}

/// <summary>Groups of rarities for tasks: LOW is up to uncommon, HIGH is everything above.</summary>
public enum TaskRarityType
{
    NONE = -1,
    LOW = 0,
    HIGH = 1,
}

/// <summary>The kinds of missions. Their names in lower case are text keys, so their spelling must not change.</summary>
[SerializedByName(-1)]
public enum MissionType
{
    NONE = -1,
    OWN_DECORATION_X_AMOUNT_Y = 0,
    UPGRADE_BUILDING_X_TO_LEVEL_Y = 1,
    REFORM_BUIDING_X = 2,
    OWN_LOT_AMOUNT_X = 3,
    PLAY_AUCTION_TYPE_X = 4,
    USE_COLLECTOR_SCOUT = 5,
    GALLERY_WITH_X_ITEMS = 6,
    COMPLETE_ASSEMBLE = 7,
    OWN_X_VEHICLES = 8,
    OWN_X_CATALOG_ITEMS = 9,
    APPRAISE_X_ITEMS_COLLEGE = 10,
    SELL_X_ITEMS_PAWNSHOP_APPSTATUS_Y = 11,
    SELL_X_ITEMS_PAWNSHOP_STATE_Y = 12,
    HAVE_X_ITEMS_COLLECTION_Y = 13,
    HAVE_COLLECTION_X_COMPLETED_Y_TIMES = 14,
    CLEAN_X_ITEMS = 15,
    REPAIR_X_ITEMS = 16,
    DISMANTLE_X_ITEMS = 17,
    GET_X_AUCTION_ITEMS_STATE_Y = 18,
    START_X_ASSEMBLE = 19,
    EARN_X_SC_AUCTION_TYPE_Y = 20,
    REACH_X_NW_GALLERY = 21,
    EARN_X_SC_PAWNSHOP = 22,
    EARN_X_SC_RENTHOUSE = 23,
    OWN_X_ROOMS_GALLERY = 24,
    VISIT_X_CITIES = 25,
    OWN_X_VEHICLES_TYPE_Y_HOUSE = 26,
    OWN_X_VEHICLES_TYPE_Y_GARAGE = 27,
    PLAY_AUCTION_ID_X = 28,
}
