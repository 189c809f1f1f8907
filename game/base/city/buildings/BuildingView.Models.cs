namespace Vantor;

/// <summary>Loads the model for the building's current state. The old model stays visible until the new one is ready.</summary>
public partial class BuildingView
{
    const string BUILD_ADRESSABLE_ID = "construction_{0}x{1}";
    const string BROKEN_ADRESSABLE_ID = "{0}_broken";

    /// <summary>The parent of the model. If it is null, the model is placed directly in the building's own object.</summary>
    public SceneObject? buildingPivot;

    /// <summary>Seconds to skip at the beginning of the animation in which a building site grows.</summary>
    public float startBuildAnimation = 0.5f;

    /// <summary>Length in seconds of the animation in which a building site grows.</summary>
    public float timeBuildAnimation = 1;

    static readonly Vector3 hiddenPosition = new(0, -100, 0);

    /// <summary>A camera that keeps the view while the model and its close-up camera are replaced; null until it is first needed.</summary>
    VirtualCamera? loadingBuildingCamera;

    /// <summary>The number of models that have been requested. If it changes while a model is being loaded, this model is no longer needed.</summary>
    int loadCount;

    /// <summary>Whether the player is watching how the building changes.</summary>
    bool isChangeShown;

    /// <summary>The building's visible model; null until the first one is loaded.</summary>
    public BuildingModelComponent? modelComponent { get; private set; }

    public bool loadingAsset { get; private set; }

    /// <summary>The asset address of the model that was requested last.</summary>
    public string? currentModelAddressableId { get; private set; }

    public bool IsBuildingLoaded() => !loadingAsset;

    /// <summary>Returns the asset address of the model for the building's current state. While the player is placing the building, it looks finished.</summary>
    public virtual string? GetModelAddressableId() => (HasSaveData(), GetBuildingStatus()) switch
    {
        (false, _) => BuildingData?.addressableId,
        (_, BuildingStatus.NONE) => null,
        (_, BuildingStatus.BROKEN) => string.Format(BROKEN_ADRESSABLE_ID, BuildingData?.addressableId),
        (_, BuildingStatus.BUILDING) => ConstructionModelAddress,
        _ => BuildingData?.addressableId ?? "",
    };

    /// <summary>Returns the asset address of the building's icon. A broken building has the icon of an intact one.</summary>
    public virtual string? GetIconAddressableId() => GetBuildingStatus() switch
    {
        BuildingStatus.NONE => null,
        BuildingStatus.BUILDING => ConstructionModelAddress,
        _ => BuildingData?.addressableId,
    };

    string ConstructionModelAddress => string.Format(BUILD_ADRESSABLE_ID, GetSizeBuilding().x, GetSizeBuilding().y);

    /// <summary>Loads the model for the building's current state and then runs the callback. If loading fails, a simple house is shown instead.</summary>
    public async Task LoadModelBuilding(Action<BuildingView>? callbackEndLoadModel)
    {
        loadingAsset = true;
        var loadId = ++loadCount;
        currentModelAddressableId = GetModelAddressableId();
        if (currentModelAddressableId is { } address)
            await ReplaceModel(address, loadId);
        else
            ShowWithoutModel();

        // if another model was requested in the meantime, wait until that one is ready
        await HelperCore.WaitUntil(() => IsBuildingLoaded() || IsDestroyed);
        if (!IsDestroyed)
            callbackEndLoadModel?.Invoke(this);
    }

    /// <summary>Removes the old model, because the building has none in its current state.</summary>
    void ShowWithoutModel()
    {
        RemoveModel();
        loadingAsset = false;
    }

    /// <summary>Loads a model and then removes the old one. If another model has been requested in the meantime, drops the loaded one.</summary>
    async Task ReplaceModel(string address, int loadId)
    {
        var model = await HelperCity.LoadModelAndAwait(address, buildingPivot ?? Object);

        // hide the new model until it is set up; the old one is still visible
        model?.LocalPosition = hiddenPosition;
        await HelperCore.WaitAtLeastOneFrame();
        var isAnimated = isChangeShown && !IsDestroyed && Object.IsActiveInHierarchy && !ConstructionSiteView.IsRepairSite(buildingSaveData);
        if (isAnimated && IsRuinInScaffold)
            await HideRuinInDust();
        else if (isAnimated)
            await HideInDust(newModelSize: model?.Get<BuildingModelComponent>()?.Size ?? default);
        if (IsDestroyed)
            return;

        var isOutdated = loadId != loadCount;
        if (isOutdated)
        {
            model?.Destroy();
            return;
        }

        RemoveModel();
        SetUpNewModel(model ?? CreatePlaceholder(address));
    }

    /// <summary>Whether the player sees a ruin that is being repaired, or whose repair is complete.</summary>
    bool IsRuinInScaffold => modelComponent.NullIfDestroyed()?.Object.Get<ConstructionSiteView>() is { IsRepair: true };

    /// <summary>Lets the scaffold of a repaired ruin sink, while a little dust hides the ruin.</summary>
    Task HideRuinInDust()
    {
        // the dust is also in front of the walls
        var margin = new Vector3(1, 0, 1);
        modelComponent!.Object.Get<UpgradeScaffold>()?.SetStage(UpgradingAnimationStage.OFF, skipsAnimation: false);
        return BuildingFeedbackFactory.HideInDust(Object, GetModelSize() + margin, isSmall: true);
    }

    /// <summary>Hides the building in dust, so that its model can be replaced. Waits until the view has arrived there, so that the player sees it.</summary>
    async Task HideInDust(Vector3 newModelSize = default)
    {
        await HelperCore.WaitUntil(() => IsDestroyed || !World.Cameras.IsBlending);
        if (!IsDestroyed)
            await RemoveRibbon();
        if (IsDestroyed)
            return;

        await BuildingFeedbackFactory.HideInDust(Object, Vector3.Max(GetModelSize(), newModelSize));
    }

    /// <summary>Cuts the ribbon around a building whose upgrade is complete. Its posts then sink while dust begins to hide the building.</summary>
    async Task RemoveRibbon()
    {
        var scaffold = modelComponent.NullIfDestroyed()?.upgradeAnimator;
        if (scaffold?.Stage != UpgradingAnimationStage.COMPLETED)
            return;

        await scaffold.CutRibbon();
        if (!scaffold.IsDestroyed)
            scaffold.SetStage(UpgradingAnimationStage.OFF, skipsAnimation: false);
    }

    /// <summary>How much higher than normal the building's model is, as a fraction of its height; 0 without a model.</summary>
    public float ModelStretch
    {
        get => modelComponent.NullIfDestroyed()?.Stretch ?? 0;
        set => modelComponent.NullIfDestroyed()?.Stretch = value;
    }

    /// <summary>Hides the model of a building that the player has just dropped on a lot, until the server has answered.</summary>
    public void HideUntilPlaced() => buildingPivot?.LocalPosition = hiddenPosition;

    /// <summary>Shows a building at its place. The ground of its lot becomes flat at the same time.</summary>
    void ShowOnLot()
    {
        buildingPivot?.LocalPosition = Vector3.Zero;
        GameData.City.GetLotView(GetLotId())?.UpdateUnlockedPin();
    }

    SceneObject CreatePlaceholder(string address)
    {
        Log.Error($"Error on Instantiate Building: {address} of {GetPlayerBuildingId()}");
        return BuildingModelFactory.BuildPlaceholderHouse(buildingPivot ?? Object);
    }

    void SetUpNewModel(SceneObject model) => LoadedModelBuilding(model);

    /// <summary>
    /// Sets up the building's new model. Called when the model has been loaded and the old one is removed. Overrides call the base method first, and then set
    /// up their own parts of the model.
    /// </summary>
    protected virtual void LoadedModelBuilding(SceneObject instantiatedBuilding)
    {
        try
        {
            modelComponent = instantiatedBuilding.Get<BuildingModelComponent>()
                ?? instantiatedBuilding.Add<BuildingModelComponent>(component => component.buildingModel = instantiatedBuilding);

            // until now, the model was hidden below the ground
            instantiatedBuilding.LocalPosition = Vector3.Zero;
            uIBuildingView?.PlaceAboveModel(modelComponent);
            CitySkinSystem.ApplyCitySkinTo(instantiatedBuilding);
            modelComponent.LoadCustomizableAreas();
            ShowStatusOnModel(modelComponent);

            // return from the stand-in camera to the close-up camera of the new model
            if (loadingBuildingCamera?.Object.IsActiveInHierarchy == true)
                SetBuildingCamera();
        }
        finally
        {
            // LoadModelBuilding waits for this, also if one of the steps has failed
            loadingAsset = false;
        }
    }

    /// <summary>Adapts a new model to the building's state, for example with a scaffold or the colours of a broken building.</summary>
    void ShowStatusOnModel(BuildingModelComponent model)
    {
        switch (GetBuildingStatus())
        {
            case BuildingStatus.MAINTENANCE:
                SetMaintenanceMaterial();
                UpdateScaffold(isAnimated: false);
                break;
            case BuildingStatus.BROKEN:
                UpdateBrokenLook();
                break;
            case BuildingStatus.NORMAL:
                UpdateScaffold(isAnimated: false);
                break;
            case BuildingStatus.BUILDING when HasSaveData():
                LetBuildingSiteGrow(model);
                break;
        }
    }

    /// <summary>
    /// Lets a new building site grow from the ground. If the whole city has just been loaded, the site has its full height at once, and so has a ruin, around
    /// which only a scaffold rises.
    /// </summary>
    void LetBuildingSiteGrow(BuildingModelComponent model)
    {
        var isCityLoading = GameData.City.CityBuildingStatus == CityBuildingStatus.LOADING_CITY;
        var isRuin = ConstructionSiteView.IsRepairSite(buildingSaveData);
        model.SetModelBlendShapeAnimation(startBuildAnimation, timeBuildAnimation, skipAnimation: isCityLoading || isRuin);
    }

    /// <summary>Loads the model for the building's new state, and then runs the action.</summary>
    void ReloadModel(Action onLoaded) => CheckChangeState(_ => onLoaded(), lastBuildingStatus: BuildingStatus.NONE);

    /// <summary>
    /// Updates the building's model after its save data has changed, and then runs the callback. If only the colours change, the model stays.
    /// </summary>
    /// <param name="lastBuildingStatus">The building's state before the change. If it is NONE, the building counts as changed in any case.</param>
    public void CheckChangeState(Action<BuildingView>? callbackEndLoadModel, BuildingStatus lastBuildingStatus)
    {
        if (MustLoadModelAgain(lastBuildingStatus))
        {
            LoadModelAndUpdateSign(callbackEndLoadModel);
            return;
        }

        if (GetBuildingStatus() == BuildingStatus.MAINTENANCE)
            SetMaintenanceMaterial();
        else if (lastBuildingStatus == BuildingStatus.MAINTENANCE)
            SetNormalMaterial();
        callbackEndLoadModel?.Invoke(this);
    }

    bool MustLoadModelAgain(BuildingStatus lastBuildingStatus)
    {
        if (NeedsOtherModel())
            return true;

        // maintenance only changes the colours of the model
        var status = GetBuildingStatus();
        if (status == BuildingStatus.MAINTENANCE || lastBuildingStatus == BuildingStatus.MAINTENANCE)
            return false;

        // without save data, the building has no status that could be compared
        var canCompareStatus = HasSaveData();
        return !canCompareStatus || status != lastBuildingStatus;
    }

    /// <summary>Returns whether the building's current state or level has another model than the one that was loaded last.</summary>
    bool NeedsOtherModel() => GetModelAddressableId() != currentModelAddressableId;

    /// <summary>Starts to load the model for the building's current state. The callback runs when the model is visible.</summary>
    void LoadModelAndUpdateSign(Action<BuildingView>? callback)
    {
        HideSign();
        UpdateSign();
        LoadModelBuilding(callback).Forget();
    }

    void RemoveModel() => ResetAdressableModel();

    /// <summary>Removes the building's current model. Called before a new model is shown, and when the player puts the building away.</summary>
    protected virtual void ResetAdressableModel()
    {
        MaintainCameraPosition();
        modelComponent.NullIfDestroyed()?.Object.Destroy();
        modelComponent = null;
    }

    /// <summary>
    /// Keeps the camera's view unchanged while the building's model is replaced. Without this, the view would jump, because the close-up camera belongs to the
    /// model.
    /// </summary>
    public void MaintainCameraPosition()
    {
        if (modelComponent.NullIfDestroyed()?.buildingCamera is not { Object.IsActiveInHierarchy: true } closeUp)
            return;

        // switch to a stand-in camera at exactly the same place. If the view is still on its way there, it moves on
        var standIn = loadingBuildingCamera ??= CreateStandInCamera();
        standIn.Priority = closeUp.Priority;
        standIn.VerticalFieldOfViewDegrees = closeUp.VerticalFieldOfViewDegrees;
        standIn.Object.Position = closeUp.Object.Position;
        standIn.Object.Rotation = closeUp.Object.Rotation;
        HelperCore.ShowSecondaryCamera(standIn);
    }

    VirtualCamera CreateStandInCamera()
    {
        var cameraObject = new SceneObject("stand-in camera", Object);
        cameraObject.SetActive(false);
        return cameraObject.Add<VirtualCamera>();
    }

    /// <summary>Returns the width, height and depth of the building's model in metres. Without a model, returns the size of a typical house.</summary>
    public Vector3 GetModelSize() => modelComponent.NullIfDestroyed()?.Size ?? new(9, 6, 9);

    // --- looks

    /// <summary>
    /// Updates the colours and the road barriers of a broken building, which show whether the player can repair it. Called when its model has been loaded, when
    /// the player returns to the city's page, and after each new player level.
    /// </summary>
    protected virtual void SetAvailableBrokenBuilding()
    {
        if (settingsBuilding is not null && GetBuildingStatus() == BuildingStatus.BROKEN)
            modelComponent.NullIfDestroyed()?.SetAvailableBrokenBuilding(CheckRequirements());
    }

    void UpdateBrokenLook() => SetAvailableBrokenBuilding();

    protected virtual void SetMaintenanceMaterial() => modelComponent.NullIfDestroyed()?.SetMaintenanceMaterial();

    protected virtual void SetNormalMaterial() => modelComponent.NullIfDestroyed()?.ReturnToNormalMaterial();

    /// <summary>Shows a scaffold until the player has collected the upgrade, and removes it afterwards.</summary>
    /// <param name="doFeedback">Whether the change of the scaffold is animated.</param>
    public void SetUpgradingAssets(bool doFeedback)
    {
        if (modelComponent.NullIfDestroyed() is not { } model)
        {
            VtrLogger.LogException("ModelComponent is null on BuildingView. Why?");
            return;
        }

        if (!HasUpgrade())
            model.ForceOffUpgradingState();
        else if (CheckEndDateTime())
            model.SetCompletedUpgradeBuilding(doFeedback).Forget();
        else
            model.SetUpgradingBuilding(doFeedback).Forget();
    }

    /// <summary>Returns whether the building is being upgraded, or has a finished upgrade that the player hasn't collected yet.</summary>
    bool HasUpgrade()
    {
        // a statue square has an end time for its income instead
        var hasTimeForUpgrade = GetBuildingType() != BuildingType.STATUE_SQUARE && GetEndDateTime() is not null;
        return hasTimeForUpgrade && buildingSaveData?.IsUsable() == true;
    }

    void UpdateScaffold(bool isAnimated) => SetUpgradingAssets(isAnimated);

    /// <summary>Changes the scaffold to that of a completed upgrade when the time for the upgrade is over.</summary>
    public void CompleteFinishedUpgrade()
    {
        var scaffold = modelComponent.NullIfDestroyed()?.upgradeAnimator;
        if (scaffold?.Stage == UpgradingAnimationStage.UPGRADING && GetEndDateTime() < GameTimeController.GetServerCurrentTime())
            UpdateScaffold(isAnimated: true);
    }

    public void SetDoingMinorUpgrade(bool doing)
    {
        if (doing)
            minorUpgradeFeedbacks?.PlayFeedbacks();
        else
            minorUpgradeFeedbacks?.StopFeedbacks();
    }

    public void SetBuildingActivity(BuildingActivity buildingActivity) => modelComponent.NullIfDestroyed()?.SetBuildingActivity(buildingActivity);

    /// <summary>Updates the building if its level may have changed. Called with force after an upgrade, and without it each time the city appears.</summary>
    public void CheckSpecificChanges(bool force)
    {
        // only the storage can also be upgraded while the city is hidden
        var canHaveChangedUnseen = GetBuildingType() == BuildingType.DEPOSIT;
        if (force || canHaveChangedUnseen)
            UpdateFromSaveData();
    }

    /// <summary>Reads the building's latest save data. Loads another model if the building's new level has one.</summary>
    void UpdateFromSaveData()
    {
        if (buildingSaveData is null || modelComponent.NullIfDestroyed() is null)
            return;

        var latestRecord = GameData.PlayerCity.GetBuildingSaveData(buildingSaveData.playerBuildingId);
        if (latestRecord is null)
            return;

        Database.LinkBuildingToSettings(latestRecord);
        StoreSaveData(latestRecord);
        if (NeedsOtherModel())
            LoadModelAndUpdateSign(callback: null);
    }
}
