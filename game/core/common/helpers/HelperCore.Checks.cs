namespace Vantor;

/// <summary>Functions that many features share. Those in this file check requirements, tutorials and settings.</summary>
public static partial class HelperCore
{
    // --- requirements

    public static bool CheckRequirements(IReadOnlyList<RequirementData>? requirementsData, PlayerData playerData,
        LogicalOperatorType logicalOperator = LogicalOperatorType.AND, RequirementsType[]? ignoreSubTypes = null) =>
        RequirementChecker.CheckRequirements(requirementsData, playerData, logicalOperator, GameTimeController.GetServerCurrentTime(), ignoreSubTypes);

    public static bool CheckRequirement(RequirementData? requirementData, PlayerData playerData, RequirementsType[]? ignoreSubTypes = null) =>
        RequirementChecker.CheckRequirement(requirementData, playerData, GameTimeController.GetServerCurrentTime(), ignoreSubTypes);

    public static List<(RequirementsType Type, bool Holds)> CheckRequirementsResults(IReadOnlyList<RequirementData>? requirementsData, PlayerData playerData,
        RequirementsType[]? ignoreSubTypes = null) =>
        RequirementChecker.CheckRequirementsResults(requirementsData, playerData, GameTimeController.GetServerCurrentTime(), ignoreSubTypes);

    /// <summary>Checks whether the date of a requirement has been reached.</summary>
    public static bool CheckRequerimentDate(RequirementData? requirementData) =>
        RequirementChecker.CheckRequerimentDate(requirementData, GameTimeController.GetServerCurrentTime());

    // --- rewards

    /// <summary>Returns a text with the reward's icon and its amount.</summary>
    public static string? GetRewardText(RewardValueData? rewardData)
    {
        if (rewardData is null)
            return null;

        var iconIndex = HelperConvertAndFormat.GetIndexIcon(rewardData.rewardSubType.ToString());
        return $"<sprite={iconIndex}>{HelperConvertAndFormat.FormatNumber(rewardData.value)}";
    }

    public static string? GetRewardsText(IEnumerable<RewardValueData>? rewardsData) =>
        rewardsData is null ? null : string.Join(' ', rewardsData.Select(GetRewardText));

    /// <summary>Returns the asset address of the mystery box icon that matches a statue's level, for example the bronze box for a bronze statue.</summary>
    public static string GetMysteryBoxIconForStatueLevel(StatuesLevel statueLevel) =>
        statueLevel is >= StatuesLevel.BRONZE and <= StatuesLevel.GOLD ? $"mysterybox-{(int)statueLevel + 1}_icon" : "";

    // --- the first-time experience

    static PlayerTutorialData PlayerTutorials => GameData.Player.playerTutorials;

    public static TutorialStageType GetCurrentTutorial() => PlayerTutorials.currentTutorial;

    public static bool HasTutorial() => GetCurrentTutorial() != TutorialStageType.None;

    public static bool CheckTutorial(TutorialStageType tutorialType) => GetCurrentTutorial() == tutorialType;

    /// <summary>Returns whether the player is in this stage of the tutorial, and the settings use this version of the stage.
    /// NONE stands for any version.</summary>
    public static bool CheckTutorialVersion(TutorialStageType tutorialType, TutorialVersionType version)
    {
        if (!CheckTutorial(tutorialType))
            return false;
        return version == TutorialVersionType.NONE || version == GameData.TutorialSettings.GetTutorialVersion(tutorialType);
    }

    public static bool CheckTutorialHasCompleted(TutorialStageType tutorialType) =>
        PlayerTutorials.tutorialStages.Find(stage => stage.tutorialStage == tutorialType) is { hasComplete: true };

    // --- settings

    public static bool IsFeatureEnabled(FeatureToggle feature) => GameData.Get<SettingsFeatureTogglesScriptable>().Data.IsFeatureEnabled(feature);

    /// <summary>Returns the number of the first level in the settings of a building.</summary>
    public static int GetLevelToFeature(BuildingType featureType, DatabaseBuildingsScriptable databaseBuildings) =>
        databaseBuildings.GetFirstFeatureLevel(featureType)!.Data.level;

    /// <summary>Returns the building's next level that has a benefit of this type, or null if there is none.</summary>
    public static BuildingData? GetNextLevelWithTypeBenefit(int currentLevel, SettingsBuildingPathScriptable featureData, BenefitType benefitType) =>
        featureData.Data.GetNextLevelWithTypeBenefit(currentLevel, benefitType)?.Data;

    /// <summary>Returns the time at which the current game day ends.</summary>
    public static DateTime GetCurrentDailyResetDate() =>
        GameData.Get<SettingsGlobalGameplayScriptable>().Data.GetCurrentDailyResetDate(GameTimeController.GetServerCurrentTime());

    /// <summary>Returns the amount by which the next bid must be higher than a bid of this value.</summary>
    public static int GetIncrementForValue(int value, SettingsClassicAuctionGameplayScriptable settingsScriptable) =>
        settingsScriptable.Data.GetIncrementForValue(value);
}
