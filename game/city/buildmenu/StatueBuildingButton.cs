namespace Vantor;

/// <summary>Card of the statue for a completed collection. It is hidden if the statue already stands in the city.</summary>
public sealed class StatueBuildingButton : BaseDraggableBuildingButton
{
    /// <summary>Text that is shown while the statue can't be placed.</summary>
    public SceneObject locked = null!;

    SettingsStatueBuildingScriptable settings = null!;
    bool filled;

    /// <summary>Record of the statue if it already stands in the city; otherwise null.</summary>
    public StatueBuildingSaveData? buildingSaveData { get; private set; }

    int TimesCompleted => GameData.Collections.GetCollectionTimesCompleted(GetSettingBuildingId());

    public override void Fill(string settingsBuildingId)
    {
        settings = GameData.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(settingsBuildingId)!;
        filled = true;
        UpdateVisual();
        UpdateCanPlace(false);
    }

    protected override void OnEnabled()
    {
        if (!filled)
            return;
        UpdateCanPlace(false);
        TintIcon();
    }

    public override void UpdateVisual()
    {
        base.UpdateVisual();
        Show().Forget();

        async Task Show()
        {
            await LoadIcon(GetIconBuildingId());
            TintIcon();
        }
    }

    void TintIcon() => HelperCity.SetStatueIconColor(icon,
        settings.Data.statueType == CollectionType.SPECIAL ? StatuesLevel.GOLD : (StatuesLevel)Math.Max(TimesCompleted - 1, 0));

    protected override void SetCanPlace(bool editNotices)
    {
        buildingSaveData = GameData.PlayerCity.GetStatueSaveDataByConfigId(GetSettingBuildingId());
        canPlace = buildingSaveData is null && TimesCompleted > 0
            && GameData.PreloadState.CheckLoadedEndpoint(EndpointType.GetCollectionInfo);
        Object.SetActive(buildingSaveData is null);
        locked.SetActive(!canPlace);
        UpdateNewBadge(TimesCompleted, editNotices);
        UpdateLockedStyle();
    }

    public override string GetSettingBuildingId() => settings.Data.id;

    public override BuildingType GetBuildingType() => BuildingType.STATUE;

    public override GridCell GetBuildingSize() => settings.Data.sizeOnGrid;

    public override string GetBuildingLocalizedName() => filled ? HelperCity.SetNameBuilding(TextTables.StatuesBuildings, GetSettingBuildingId()) : "";

    public override string GetBuildingLocalizedDescription() => HelperCity.SetDescriptionBuilding(TextTables.StatuesBuildings, GetSettingBuildingId());

    public override int GetAmountByTypeBuilding() => GameData.PlayerCity.GetAmountStatueByBuildingId(GetSettingBuildingId());

    public override int GetUnlockLevelBuilding() => 0;
}
