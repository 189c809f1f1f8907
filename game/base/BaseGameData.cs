namespace Vantor;

/// <summary>Adds names to <see cref="GameData"/> for the data of the city and of other parts that several features use.</summary>
public static class BaseGameData
{
    extension(GameData)
    {
        /// <summary>The objects of the city that is loaded, and the state of its scene.</summary>
        public static CityReferencesData City => GameData.Get<RuntimeCityReferencesScriptable>().Data;

        /// <summary>Whether the city is playing an animated sequence, such as a construction. The city ignores taps during a sequence.</summary>
        public static RuntimeCityDoingFeedbackData CityAnimation => GameData.Get<RuntimeCityBuildingDoingFeedbackScriptable>().Data;

        /// <summary>The building that the player tapped last.</summary>
        public static SelectedSaveBuildingData SelectedBuilding => GameData.Get<RuntimeSelectedSaveBuildingScriptable>().Data;

        /// <summary>The building whose upgrade is being shown or carried out.</summary>
        public static UpgradingBuildingData UpgradingBuilding => GameData.Get<RuntimeUpgradingBuildingScriptable>().Data;

        /// <summary>The collections of the player whose city is shown.</summary>
        public static RuntimeCollectionScriptableData Collections => GameData.Get<RuntimeCollectionsScriptable>().CurrentData;

        public static CollectionsData CollectionSettings => GameData.Get<SettingsCollectionsScriptable>().Data;

        /// <summary>The kinds of items that the player has discovered.</summary>
        public static RuntimeCatalogScriptableData Catalog => GameData.Get<RuntimeCatalogScriptable>().Data;

        /// <summary>Which ads the player can watch now.</summary>
        public static AdsStateData AdsState => GameData.Get<RuntimeAdsStateScriptable>().Data;

        /// <summary>The chapters of missions, and the rewards for them.</summary>
        public static SettingsMissionsData MissionSettings => GameData.Get<SettingsMissionsScriptable>().Data;

        public static IAPStoreData StoreSettings => GameData.Get<SettingsIAPStoreScriptable>().Data;

        public static MapGameplayPinsData MapPinSettings => GameData.Get<SettingsMapGameplayPinsScriptable>().Data;

        /// <summary>The server data that the game loads in advance, and whether it has arrived.</summary>
        public static RuntimePreloadScriptableData PreloadState => GameData.Get<RuntimePreloadScriptable>().Data;

        /// <summary>Returns a building of this type in the player's own city, or null. Ignores buildings that are damaged or not finished yet.</summary>
        public static BuildingSaveData? FindFinishedBuilding(BuildingType type) => RuntimePreloadScriptableData.CheckHasBuilding(type);
    }
}
