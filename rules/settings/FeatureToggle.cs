namespace Vantor;

/// <summary>Features of the game that the server can switch on or off.</summary>
[SerializedByName(-1)]
public enum FeatureToggle
{
    NONE = -1,
    IAP_LOADING = 0,
    LAST_IAP_OLD_SEASON = 1,
    IDLE_TIMER_RESET = 2,
    NOT_UNLOAD_CITY_BUILDING = 3,
    SOFT_RESET = 4,
    FILES_DOWNLOAD_FIRST_TUTORIAL = 5,
    ALLOW_ASSEMBLED_ITEMS_LEAGUE = 6,
    DISABLE_VISIT_BY_RANKING = 7,
    NOTIFICATION_INDICATOR = 8,
    ITEM_TO_SLOT_BY_CLICK = 9,
    SCENE_LOADING_INFO = 10,
    FRONT_CAR_FTUE = 11,
}
