namespace Vantor;

/// <summary>The monument of a great collection. Its record and its settings are of their own kind.</summary>
public class StatueBuildingView : BuildingView
{
    UIStatueFloatingBuilding? floating;

    public StatueBuildingSaveData? statueSaveData { get; private set; }

    public SettingsStatueBuildingScriptable? settingsStatue { get; private set; }

    public override void SetSettingsBuilding(string buildingSettingsId) => settingsStatue = Containers.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(buildingSettingsId);

    public override void SetSaveBuilding(string playerBuildingId)
    {
        statueSaveData = Player.currentCity.statuesData.Find(statue => statue.playerBuildingId == playerBuildingId);
        settingsStatue = statueSaveData?.settingsStatueBuildingScriptable;
    }

    protected override void AddBuildingToReferences() => City.AddNewStatueBuildingView(this);

    public override void DestroyBuilding()
    {
        if (GetPlayerBuildingId() is { } id)
            Player.currentCity.RemoveStatueBuildingSaveData(id);
        City.RemoveStatueBuildingView(this);
        Object.Destroy();
    }

    public override string GetSettingBuildingId() => settingsStatue?.Data.id ?? statueSaveData?.statueConfigId ?? "";

    public override BuildingType GetBuildingType() => BuildingType.STATUE;

    public override GridCell GetSizeBuilding() => settingsStatue?.Data.sizeOnGrid ?? default;

    public override string GetBuildingLocalizedName() => HelperCity.SetNameBuilding(Texts.StatuesBuildings, GetSettingBuildingId());

    public override string GetBuildingLocalizedDescription() => HelperCity.SetDescriptionBuilding(Texts.StatuesBuildings, GetSettingBuildingId());

    /// <summary>Only its collection restores it, no money.</summary>
    public override bool CheckRequirements() => false;

    protected override void SetAvailableBrokenBuilding()
    {
        if (GetBuildingStatus() == BuildingStatus.BROKEN)
            modelComponent.OrNone()?.SetAvailableBrokenBuilding(false);
    }

    public override int GetBuildingLevel() => statueSaveData?.level ?? 0;

    public override bool IsFirstLevel() => statueSaveData?.level == 1;

    public override BuildingStatus GetBuildingStatus() => statueSaveData?.cityBuildingStatus ?? BuildingStatus.NONE;

    public override void SetBuildingStatus(BuildingStatus buildingStatus) => statueSaveData?.cityBuildingStatus = buildingStatus;

    public override string? GetPlayerBuildingId() => statueSaveData?.playerBuildingId;

    public override string? GetLotId() => statueSaveData?.lotConfigId;

    public override bool HasSaveData() => statueSaveData is not null;

    public override DateTime? GetEndDateTime() => null;

    public override DateTime? GetCreateDateTime() => statueSaveData?.createdDateTime;

    public override string? GetModelAddressableId() => GetBuildingStatus() switch
    {
        BuildingStatus.NONE when HasSaveData() => null,
        BuildingStatus.BROKEN => $"{GetSettingBuildingId()}_broken",
        _ => GetSettingBuildingId(),
    };

    /// <summary>A monument has no menus of its own yet: it says what it is, and what it waits for.</summary>
    public override void OnTapBuilding()
    {
        DoTapFeedback();
        Send(new TriggerCameraFocusPosition(Object));
        (floating ??= UIStatueFloatingBuilding.Build(this)).OpenFloating();
    }

    public override RewardValueData[] GetRewards() => settingsStatue?.Data.rewardStatue.FirstOrDefault(static reward => reward.statueLevel == StatuesLevel.GOLD)?.rewardsData ?? [];

    public override string? GetIconAddressableId() => GetSettingBuildingId();
}
