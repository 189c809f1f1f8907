namespace Vantor;

/// <summary>One building that stands in the city: it binds a record to its settings, its model and its sign, and answers for all of them.</summary>
public partial class BuildingView : Component
{
    public UIBuildingView? uIBuildingView;

    const string ACTIVE_CHECKER_ADRESSABLE_ID = "{0}_activity_checker";

    readonly Listeners listeners = new();

    public BuildingActivityCheckerComponent? buildingActivityChecker { get; private set; }

    /// <summary>The settings of its present level; none for a record that no settings know.</summary>
    public SettingsBuildingScriptable? settingsBuilding { get; protected set; }

    /// <summary>None while a new building is only being placed.</summary>
    public BuildingSaveData? buildingSaveData { get; set; }

    protected BuildingData? BuildingData => settingsBuilding?.Data;

    protected static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    protected static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    protected static DatabaseBuildingsScriptable Database => Containers.Get<DatabaseBuildingsScriptable>();

    protected override void OnEnabled()
    {
        CheckSpecificChanges(false);
        listeners
            .Add<TriggerChangePage>(OnPageChanged)
            .Add<OnReactivatedCityBuilding>(_ => UpdateUiBuildingView())
            .Add<OnLevelUp>(_ => SetAvailableBrokenBuilding());
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    void OnPageChanged(TriggerChangePage change)
    {
        if (change.pageState != CityPages.Main || loadingAsset || modelComponent.OrNone() is null)
            return;
        SetAvailableBrokenBuilding();
        SetUpgradingAssets(true);
    }

    // --- how it begins

    /// <summary>Sets up a building that stands; the callback hears when its first model does too.</summary>
    public void InitializeBuilding(Action<BuildingView>? callbackEndLoadModel, string playerBuildingId)
    {
        loadingAsset = true;
        SetSaveBuilding(playerBuildingId);
        SetBuildingPosition(City.GetLotView(GetLotId()));
        uIBuildingView?.ShowUIView(true);
        AddBuildingToReferences();
        LoadModelBuilding(callbackEndLoadModel).Forget();
    }

    /// <summary>Shows on the selected lot what a building would look like there.</summary>
    /// <param name="playerBuildingId">Given when it comes back from the archive.</param>
    public void CreatePreviewBuilding(Action<BuildingView>? callbackEndLoadModel, string buildingConfigId, string? playerBuildingId)
    {
        loadingAsset = true;
        if (string.IsNullOrEmpty(playerBuildingId))
            SetSettingsBuilding(buildingConfigId);
        else
            SetSaveByArchivedBuilding(playerBuildingId);
        SetBuildingPosition(City.SelectedLot);
        LoadModelBuilding(callbackEndLoadModel).Forget();
    }

    /// <param name="buildingSettingsId">The id of a level.</param>
    public virtual void SetSettingsBuilding(string buildingSettingsId)
    {
        settingsBuilding = Database.GetEntryById(buildingSettingsId);
        LoadActivityChecker().Forget();
    }

    public virtual void SetSaveBuilding(string playerBuildingId)
    {
        Bind(Player.currentCity.GetBuildingSaveData(playerBuildingId));
        LoadActivityChecker().Forget();
    }

    public virtual void SetSaveByArchivedBuilding(string playerBuildingId)
    {
        Bind(Player.currentCity.GetArchivedBuildingByPlayerBuildingId(playerBuildingId));
        LoadActivityChecker().Forget();
    }

    /// <summary>Features bring what tells whether somebody works in their building; most buildings have nothing of the kind.</summary>
    async Task LoadActivityChecker()
    {
        if (BuildingData is not { } data)
            return;
        var address = string.Format(ACTIVE_CHECKER_ADRESSABLE_ID, data.GetSuffixBuildingPath());
        if (!World.Assets.Exists(address) || await HelperCity.LoadModelAndAwait(address, Object) is not { } checker)
            return;
        buildingActivityChecker = checker.Get<BuildingActivityCheckerComponent>();
        buildingActivityChecker?.SetBuildingView(this);
        buildingActivityChecker?.CheckActiveNotification();
    }

    /// <summary>Takes a record and the settings of its level.</summary>
    protected void Bind(BuildingSaveData? record) => (buildingSaveData, settingsBuilding) = (record, record?.settingsBuildingScriptable);

    protected virtual void AddBuildingToReferences() => City.AddNewBuildingView(this);

    public void SetBuildingPosition(LotView? lotView)
    {
        if (lotView is null)
            Log.Error($"Building Lot Position is null, building ID: {GetSettingBuildingId()}");
        else
            Object.Position = lotView.GetCenterPosition();
    }

    /// <summary>Takes the building out of the city for good.</summary>
    public virtual void DestroyBuilding()
    {
        if (GetPlayerBuildingId() is { } id)
            Player.currentCity.RemoveBuildingSaveData(id);
        City.RemoveBuildingView(this);
        City.GetLotView(GetLotId())?.UpdateUnlockedPin();
        Object.Destroy();
    }

    // --- what its settings say

    public virtual string GetSettingBuildingId() => BuildingData?.id ?? "";

    public virtual string GetSettingBuildingPathId() => GetSettingBuildingPath()?.Data.id ?? "";

    public virtual SettingsBuildingPathScriptable? GetSettingBuildingPath() => BuildingData?.settingsBuildingPath;

    public virtual BuildingType GetBuildingType() => BuildingData?.buildingType ?? buildingSaveData?.buildingType ?? BuildingType.NONE;

    public virtual bool IsFeatureBuilding() => GetSettingBuildingPath()?.Data.featureBuilding ?? false;

    public virtual string GetBuildingLocalizedName() => BuildingData?.GetBuildingLocalizedName() ?? "";

    /// <summary>Its name, and behind it the level of one that can rise.</summary>
    public string GetNameWithLevel() => GetBuildingLocalizedName() + (HasMoreThanOneLevel() ? " " + HelperCity.BuildingFormatedLevel(GetBuildingLevel()) : "");

    public virtual string GetBuildingLocalizedDescription() => BuildingData?.GetBuildingLocalizedDescription() ?? "";

    public virtual string GetBuildingLocalizedDescriptionConstruction() => BuildingData?.GetBuildingLocalizedDescriptionConstruction() ?? "";

    public virtual GridCell GetSizeBuilding() => GetSettingBuildingPath()?.Data.sizeOnGrid ?? default;

    public virtual int GetNetworth() => BuildingData?.networth ?? 0;

    public virtual int GetSecondsToBuild() => BuildingData?.secondsToBuild ?? 0;

    /// <summary>The whole time of what runs, for the building's sign.</summary>
    public virtual int GetBuildSecondsToBuild() => BuildingData?.secondsToBuild ?? 0;

    public virtual CostData[] GetInitialCosts() => BuildingData?.initialCost ?? [];

    public virtual CostData[] GetFinalCosts() => BuildingData?.finalCost ?? [];

    public virtual RequirementDataWithString[] GetRequirements() => BuildingData?.requirementsData ?? [];

    public virtual RewardValueData[] GetRewards() => BuildingData?.rewardsData ?? [];

    public virtual int GetBuildingLevel() => BuildingData?.level ?? 0;

    public CollectData? GetCollectData() => BuildingData?.collectData;

    public BenefitData[] GetBenefits() => BuildingData?.benefitsData ?? [];

    public SettingsBuildingScriptable? GetNextLevel() => BuildingData?.GetNextLevelBuilding();

    public SettingsBuildingScriptable? GetFirstLevel() => BuildingData?.GetFirstLevelBuilding();

    public SettingsBuildingScriptable? GetBeforeLevel() => BuildingData?.GetBeforeLevelBuilding();

    public bool HasMoreThanOneLevel() => BuildingData?.HasMoreThanOneLevel() ?? false;

    public bool HasCollect() => BuildingData?.HasCollect() ?? false;

    /// <summary>Whether the player has come far enough for it.</summary>
    public virtual bool CheckRequirements() => Player.playerStatus.CheckRequirements(GetRequirements(), Player.currentCity);

    // --- what its record says

    public virtual BuildingStatus GetBuildingStatus() => buildingSaveData?.cityBuildingStatus ?? BuildingStatus.NONE;

    public virtual void SetBuildingStatus(BuildingStatus buildingStatus) => buildingSaveData?.cityBuildingStatus = buildingStatus;

    public virtual bool IsFirstLevel() => buildingSaveData?.IsFirstLevel() ?? false;

    public virtual string? GetPlayerBuildingId() => buildingSaveData?.playerBuildingId;

    public virtual string? GetLotId() => buildingSaveData?.lotConfigId;

    public virtual bool HasSaveData() => buildingSaveData is not null;

    /// <summary>The end of the construction, repair or upgrade that runs.</summary>
    public virtual DateTime? GetEndDateTime() => buildingSaveData?.endDateTime;

    public virtual DateTime? GetCreateDateTime() => buildingSaveData?.createDateTime;

    public virtual DateTime? GetCollectDataStartTime() => buildingSaveData?.collectDataStartTime;

    /// <summary>The id of its path.</summary>
    public string GetBuildingConfigId() => buildingSaveData?.buildingConfigId ?? "";

    public bool CheckEndDateTime() => GetEndDateTime() is not { } end || end < GameTimeController.GetServerCurrentTime();

    public bool CheckCollectEndDateTime() => buildingSaveData?.CheckCanCollectDateTime() ?? false;

    public virtual bool CanCollect() => buildingSaveData?.CanCollect() ?? false;

    // --- cameras

    /// <summary>Looks at the building from near by.</summary>
    public void FocusModelCamera() => Send(new TriggerChangeSecondaryVirtualCamera(modelComponent?.buildingCamera, null, 0.1f, new(0.5f)));

    /// <summary>The same at the building's own pace.</summary>
    /// <param name="offset">Where on the screen the building shall stand.</param>
    public void FocusModelCamera(System.Numerics.Vector2 offset) =>
        Send(new TriggerChangeSecondaryVirtualCamera(modelComponent?.buildingCamera, null, modelComponent?.cameraTime ?? 0, offset));

    /// <summary>Lets the city's camera glide to the building.</summary>
    public void FocusCityCamera(Action? callbackTarget, bool zoomEffect)
    {
        if (zoomEffect)
            Send(new TriggerCameraFocusZoom(CityCamera.CloseZoom));
        Send(CityCamera.FocusOn(Object, callbackTarget));
    }

    public void SetBuildingCamera() => Send(new TriggerChangeSecondaryVirtualCamera(modelComponent?.buildingCamera));

    // --- its sign

    public UIBuildingView? GetUIBaseBuildingView() => uIBuildingView;

    public void UpdateUiBuildingView() => uIBuildingView?.ShowUIView(true);
}
