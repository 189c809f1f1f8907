namespace Vantor;

/// <summary>Shows a building in the city. Combines its save data, its settings, its 3D model and its floating sign.</summary>
public partial class BuildingView : Component
{
    public UIBuildingView? uIBuildingView;

    const string ACTIVE_CHECKER_ADRESSABLE_ID = "{0}_activity_checker";

    /// <summary>How many seconds the camera takes to show the building in the middle of the screen.</summary>
    const float CentredCloseUpSeconds = 0.1f;

    /// <summary>The middle of the screen. (0, 0) would be the lower left corner, and (1, 1) the upper right one.</summary>
    static readonly Vector2 screenCentre = new(0.5f);

    readonly Listeners listeners = new();

    public BuildingActivityCheckerComponent? buildingActivityChecker { get; private set; }

    /// <summary>The settings of the building's current level; null if there are none.</summary>
    public SettingsBuildingScriptable? settingsBuilding { get; protected set; }

    /// <summary>The building's save data; null while the player is placing a new building.</summary>
    public BuildingSaveData? buildingSaveData { get; set; }

    protected BuildingData? BuildingData => settingsBuilding?.Data;

    protected static DatabaseBuildingsScriptable Database => GameData.Get<DatabaseBuildingsScriptable>();

    protected override void OnEnabled()
    {
        CheckSpecificChanges(force: false);
        listeners
            .Add<TriggerChangePage>(OnPageChanged)
            .Add<OnReactivatedCityBuilding>(_ => UpdateUiBuildingView())
            .Add<OnLevelUp>(_ => SetAvailableBrokenBuilding());
    }

    protected override void OnDisabled()
    {
        listeners.RemoveAll();

        // a bounce stops when the city is hidden
        ModelStretch = 0;
    }

    /// <summary>Updates the model when the player returns to the city's page, because the player's level or an upgrade may have changed meanwhile.</summary>
    void OnPageChanged(TriggerChangePage change)
    {
        var hasModel = IsBuildingLoaded() && modelComponent.NullIfDestroyed() is not null;
        if (hasModel && change.pageState == CityPages.Main)
        {
            UpdateBrokenLook();
            UpdateScaffold(isAnimated: true);
        }
    }

    // --- setup

    /// <summary>Sets up a building that belongs to the shown city. The callback runs when its model has been loaded.</summary>
    public void InitializeBuilding(Action<BuildingView>? callbackEndLoadModel, string playerBuildingId)
    {
        loadingAsset = true;
        SetSaveBuilding(playerBuildingId);
        var lot = GameData.City.GetLotView(GetLotId());
        SetBuildingPosition(lot);

        UpdateSign();
        AddBuildingToReferences();
        LoadModelBuilding(callbackEndLoadModel).Forget();
    }

    /// <summary>Shows a building on the selected lot before the player has confirmed to place it there.</summary>
    /// <param name="playerBuildingId">The id of a building that the player had put away and now places again; null or empty for a new building.</param>
    public void CreatePreviewBuilding(Action<BuildingView>? callbackEndLoadModel, string buildingConfigId, string? playerBuildingId)
    {
        loadingAsset = true;

        // a new building has no save data yet
        if (string.IsNullOrEmpty(playerBuildingId))
            SetSettingsBuilding(buildingConfigId);
        else
            SetSaveByArchivedBuilding(playerBuildingId);

        SetBuildingPosition(GameData.City.SelectedLot);
        LoadModelBuilding(callbackEndLoadModel).Forget();
    }

    /// <param name="buildingSettingsId">The id of one level of the building, such as "pawnshop_1".</param>
    public virtual void SetSettingsBuilding(string buildingSettingsId)
    {
        settingsBuilding = Database.GetEntryById(buildingSettingsId);
        LoadActivityChecker().Forget();
    }

    /// <summary>Takes the building's save data from the player's city. Called when the building is created.</summary>
    public virtual void SetSaveBuilding(string playerBuildingId)
    {
        StoreSaveData(GameData.PlayerCity.GetBuildingSaveData(playerBuildingId));
        LoadActivityChecker().Forget();
    }

    /// <summary>Takes the save data of a building that the player had put away.</summary>
    public virtual void SetSaveByArchivedBuilding(string playerBuildingId)
    {
        StoreSaveData(GameData.PlayerCity.GetArchivedBuildingByPlayerBuildingId(playerBuildingId));
        LoadActivityChecker().Forget();
    }

    /// <summary>Loads the component that checks whether the building's workers are busy. Does nothing if the building has no workers.</summary>
    async Task LoadActivityChecker()
    {
        if (BuildingData is not { } data)
            return;

        // this asset only exists for buildings with workers
        var address = string.Format(ACTIVE_CHECKER_ADRESSABLE_ID, data.GetSuffixBuildingPath());
        var hasWorkers = World.Assets.Exists(address);
        if (!hasWorkers)
            return;

        var checkerObject = await HelperCity.LoadModelAndAwait(address, Object);
        if (checkerObject is null)
            return;

        buildingActivityChecker = checkerObject.Get<BuildingActivityCheckerComponent>();
        buildingActivityChecker?.SetBuildingView(this);
        buildingActivityChecker?.ShowWorkersActivity();
    }

    /// <summary>Stores the building's save data, and the settings that belong to its level.</summary>
    protected void StoreSaveData(BuildingSaveData? record)
    {
        buildingSaveData = record;
        settingsBuilding = record?.settingsBuildingScriptable;
    }

    /// <summary>Adds the building to the list of all buildings in the city. Called when it is created, or when the player has placed it.</summary>
    protected virtual void AddBuildingToReferences() => GameData.City.AddNewBuildingView(this);

    public void SetBuildingPosition(LotView? lotView)
    {
        if (lotView is null)
            Log.Error($"Building Lot Position is null, building ID: {GetSettingBuildingId()}");
        else
            Object.Position = lotView.GetCenterPosition();
    }

    /// <summary>Removes the building from the city and from the player's save data.</summary>
    public virtual void DestroyBuilding()
    {
        if (GetPlayerBuildingId() is { } id)
            GameData.PlayerCity.RemoveBuildingSaveData(id);
        GameData.City.RemoveBuildingView(this);
        GameData.City.GetLotView(GetLotId())?.UpdateUnlockedPin();
        Object.Destroy();
    }

    // --- settings

    public virtual string GetSettingBuildingId() => BuildingData?.id ?? "";

    public virtual string GetSettingBuildingPathId() => GetSettingBuildingPath()?.Data.id ?? "";

    public virtual SettingsBuildingPathScriptable? GetSettingBuildingPath() => BuildingData?.settingsBuildingPath;

    public virtual BuildingType GetBuildingType() => BuildingData?.buildingType ?? buildingSaveData?.buildingType ?? BuildingType.NONE;

    public virtual bool IsFeatureBuilding() => GetSettingBuildingPath()?.Data.featureBuilding ?? false;

    public virtual string GetBuildingLocalizedName() => BuildingData?.GetBuildingLocalizedName() ?? "";

    /// <summary>Returns the building's name, followed by its level if there is more than one.</summary>
    public string GetNameWithLevel()
    {
        var name = GetBuildingLocalizedName();
        return HasMoreThanOneLevel() ? $"{name} {HelperCity.BuildingFormatedLevel(GetBuildingLevel())}" : name;
    }

    public virtual string GetBuildingLocalizedDescription() => BuildingData?.GetBuildingLocalizedDescription() ?? "";

    public virtual string GetBuildingLocalizedDescriptionConstruction() => BuildingData?.GetBuildingLocalizedDescriptionConstruction() ?? "";

    public virtual GridCell GetSizeBuilding() => GetSettingBuildingPath()?.Data.sizeOnGrid ?? default;

    public virtual int GetNetworth() => BuildingData?.networth ?? 0;

    public virtual int GetSecondsToBuild() => BuildingData?.secondsToBuild ?? 0;

    /// <summary>Returns how many seconds it takes to build the building's current level. An upgrade takes the time of the next level instead.</summary>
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

    /// <summary>Returns whether the player meets the requirements for this level of the building.</summary>
    public virtual bool CheckRequirements() => GameData.PlayerStatus.CheckRequirements(GetRequirements(), GameData.PlayerCity);

    // --- save data

    public virtual BuildingStatus GetBuildingStatus() => buildingSaveData?.cityBuildingStatus ?? BuildingStatus.NONE;

    public virtual void SetBuildingStatus(BuildingStatus buildingStatus) => buildingSaveData?.cityBuildingStatus = buildingStatus;

    public virtual bool IsFirstLevel() => buildingSaveData?.IsFirstLevel() ?? false;

    public virtual string? GetPlayerBuildingId() => buildingSaveData?.playerBuildingId;

    public virtual string? GetLotId() => buildingSaveData?.lotConfigId;

    public virtual bool HasSaveData() => buildingSaveData is not null;

    /// <summary>Returns the time at which the current construction, repair or upgrade ends; null if there is none.</summary>
    public virtual DateTime? GetEndDateTime() => buildingSaveData?.endDateTime;

    public virtual DateTime? GetCreateDateTime() => buildingSaveData?.createDateTime;

    public virtual DateTime? GetCollectDataStartTime() => buildingSaveData?.collectDataStartTime;

    /// <summary>Returns the id that all levels of the building share, such as "pawnshop_path".</summary>
    public string GetBuildingConfigId() => buildingSaveData?.buildingConfigId ?? "";

    /// <summary>Returns whether no construction, repair or upgrade is in progress, or whether its time is over.</summary>
    public bool CheckEndDateTime()
    {
        var end = GetEndDateTime();
        return end is null || end < GameTimeController.GetServerCurrentTime();
    }

    public bool CheckCollectEndDateTime() => buildingSaveData?.CheckCanCollectDateTime() ?? false;

    /// <summary>Returns whether a tap on the building collects its income.</summary>
    public virtual bool CanCollect() => buildingSaveData?.CanCollect() ?? false;

    // --- cameras

    /// <summary>Shows the building through its close-up camera, in the middle of the screen.</summary>
    public void FocusModelCamera() => ShowCloseUp(screenCentre, CentredCloseUpSeconds);

    /// <summary>Shows the building through its close-up camera, at the given position on the screen.</summary>
    /// <param name="screenPosition">The building's position on the screen. (0, 0) is the lower left corner, and (1, 1) the upper right one.</param>
    public void FocusModelCamera(Vector2 screenPosition) => ShowCloseUp(screenPosition, modelComponent?.cameraTime ?? 0);

    void ShowCloseUp(Vector2 screenPosition, float seconds, Action? onArrived = null) =>
        HelperCore.ShowSecondaryCamera(modelComponent?.buildingCamera, screenPosition, seconds, onArrived);

    /// <summary>Moves the city's normal camera to the building.</summary>
    /// <param name="callbackTarget">Runs when the camera has reached the building.</param>
    /// <param name="zoomEffect">Whether the camera also moves closer, unless it's already nearer.</param>
    /// <param name="hasPanelBeside">Whether the building appears at the left, beside a panel. If not, it appears in the middle of the screen.</param>
    public void FocusCityCamera(Action? callbackTarget = null, bool zoomEffect = true, bool hasPanelBeside = false)
    {
        var currentZoom = GameData.Get<RuntimeCameraStateScriptable>().Data.GetCurrentZoom();
        if (zoomEffect && currentZoom > CityCameraEventFactory.CloseZoomDistance)
            Send(new TriggerCameraFocusZoom(CityCameraEventFactory.CloseZoomDistance));
        Send(hasPanelBeside
            ? CityCameraEventFactory.CreateFocusWithTargetAtLeft(Object, callbackTarget)
            : new TriggerCameraFocusPosition(Object, callbackTarget));
    }

    /// <summary>Switches to the building's close-up camera at once.</summary>
    public void SetBuildingCamera() => HelperCore.ShowSecondaryCamera(modelComponent?.buildingCamera);

    // --- sign

    public UIBuildingView? GetUIBaseBuildingView() => uIBuildingView;

    public void UpdateUiBuildingView() => uIBuildingView?.ShowUIView(true);

    /// <summary>Shows the sign with everything that the building's current state requires.</summary>
    void UpdateSign() => uIBuildingView?.ForceSetState();

    void HideSign() => uIBuildingView?.ShowUIView(false);
}
