namespace Vantor;

/// <summary>Adds names to <see cref="GameData"/> for the state of the city.</summary>
public static class CityGameData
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
    }
}
