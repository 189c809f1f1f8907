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
        UpdateCanPlace(editNotices: false);
    }

    protected override void OnEnabled()
    {
        if (!filled)
            return;

        UpdateCanPlace(editNotices: false);
        TintIcon();
    }

    public override void UpdateVisual()
    {
        base.UpdateVisual();
        LoadTintedIcon().Forget();
    }

    async Task LoadTintedIcon()
    {
        await LoadIcon(GetIconBuildingId());
        TintIcon();
    }

    /// <summary>Shows the picture in the colour of the statue's metal. Each time that its collection is completed, the next metal follows.</summary>
    void TintIcon()
    {
        var metal = settings.Data.statueType == CollectionType.SPECIAL
            ? StatuesLevel.GOLD
            : (StatuesLevel)Math.Max(TimesCompleted - 1, 0);
        HelperCity.SetStatueIconColor(icon, metal);
    }

    /// <summary>Allows the player to place the statue if its collection was completed. A statue that already stands in the city has no card.</summary>
    protected override void SetCanPlace(bool isCardVisible)
    {
        buildingSaveData = GameData.PlayerCity.GetStatueSaveDataByConfigId(GetSettingBuildingId());
        var isInCity = buildingSaveData is not null;
        var areCollectionsLoaded = GameData.PreloadState.CheckLoadedEndpoint(EndpointType.GetCollectionInfo);
        canPlace = !isInCity && TimesCompleted > 0 && areCollectionsLoaded;

        Object.SetActive(!isInCity);
        locked.SetActive(!canPlace);
        // each further completion of the collection counts as new
        UpdateNewBadge(number: TimesCompleted, isCardVisible);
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
