namespace Vantor;

/// <summary>What features test before they act, at the server's time and with the settings in use.</summary>
public static partial class HelperCore
{
    // --- requirements

    public static bool CheckRequirements(IReadOnlyList<RequirementData>? requirementsData, PlayerData playerData,
        LogicalOperatorType logicalOperator = LogicalOperatorType.AND, RequirementsType[]? ignoreSubTypes = null) =>
        Requirements.CheckRequirements(requirementsData, playerData, logicalOperator, GameTimeController.GetServerCurrentTime(), ignoreSubTypes);

    public static bool CheckRequirement(RequirementData? requirementData, PlayerData playerData, RequirementsType[]? ignoreSubTypes = null) =>
        Requirements.CheckRequirement(requirementData, playerData, GameTimeController.GetServerCurrentTime(), ignoreSubTypes);

    public static List<(RequirementsType Type, bool Holds)> CheckRequirementsResults(IReadOnlyList<RequirementData>? requirementsData, PlayerData playerData,
        RequirementsType[]? ignoreSubTypes = null) =>
        Requirements.CheckRequirementsResults(requirementsData, playerData, GameTimeController.GetServerCurrentTime(), ignoreSubTypes);

    /// <summary>Whether the date of a requirement has come.</summary>
    public static bool CheckRequerimentDate(RequirementData? requirementData) =>
        Requirements.CheckRequerimentDate(requirementData, GameTimeController.GetServerCurrentTime());

    // --- rewards

    /// <summary>Icon and number.</summary>
    public static string? GetRewardText(RewardValueData? rewardData) => rewardData is null ? null
        : $"<sprite={HelperConvertAndFormat.GetIndexIcon(rewardData.rewardSubType.ToString())}>{HelperConvertAndFormat.FormatNumber(rewardData.value)}";

    public static string? GetRewardsText(IEnumerable<RewardValueData>? rewardsData) => rewardsData is null ? null : string.Join(' ', rewardsData.Select(GetRewardText));

    /// <summary>The address of the box that a statue's level gives.</summary>
    public static string GetMysteryBoxIconForStatueLevel(StatuesLevel statueLevel) =>
        statueLevel is >= StatuesLevel.BRONZE and <= StatuesLevel.GOLD ? $"mysterybox-{(int)statueLevel + 1}_icon" : "";

    // --- the first-time experience

    static PlayerTutorialData Tutorials => Containers.Get<RuntimePlayerDataScriptable>().Data.playerTutorials;

    public static TutorialStageType GetCurrentTutorial() => Tutorials.currentTutorial;

    public static bool HasTutorial() => GetCurrentTutorial() != TutorialStageType.None;

    public static bool CheckTutorial(TutorialStageType tutorialType) => GetCurrentTutorial() == tutorialType;

    /// <summary>Whether a stage plays in a version; NONE stands for any.</summary>
    public static bool CheckTutorialVersion(TutorialStageType tutorialType, TutorialVersionType version) => CheckTutorial(tutorialType)
        && (version == TutorialVersionType.NONE || version == Containers.Get<SettingsTutorialsConfigScriptable>().Data.GetTutorialVersion(tutorialType));

    public static bool CheckTutorialHasCompleted(TutorialStageType tutorialType) =>
        Tutorials.tutorialStages.Find(stage => stage.tutorialStage == tutorialType) is { hasComplete: true };

    // --- settings

    public static bool IsFeatureEnabled(FeatureToggle feature) => Containers.Get<SettingsFeatureTogglesScriptable>().Data.IsFeatureEnabled(feature);

    /// <summary>The number of a building's first level.</summary>
    public static int GetLevelToFeature(BuildingType featureType, DatabaseBuildingsScriptable databaseBuildings) =>
        databaseBuildings.GetFirstFeatureLevel(featureType)!.Data.level;

    /// <summary>The next level above this one that has a benefit.</summary>
    public static BuildingData? GetNextLevelWithTypeBenefit(int currentLevel, SettingsBuildingPathScriptable featureData, BenefitType benefitType) =>
        featureData.Data.GetNextLevelWithTypeBenefit(currentLevel, benefitType)?.Data;

    /// <summary>When the running day ends.</summary>
    public static DateTime GetCurrentDailyResetDate() =>
        Containers.Get<SettingsGlobalGameplayScriptable>().Data.GetCurrentDailyResetDate(GameTimeController.GetServerCurrentTime());

    /// <summary>By how much the next bid must top this one.</summary>
    public static int GetIncrementForValue(int value, SettingsClassicAuctionGameplayScriptable settingsScriptable) =>
        settingsScriptable.Data.GetIncrementForValue(value);
}
