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
        {
            ResetAdressableModel();
            loadingAsset = false;
        }

        // another model may have been requested in the meantime
        await HelperCore.WaitUntil(() => !loadingAsset || IsDestroyed);
        if (!IsDestroyed)
            callbackEndLoadModel?.Invoke(this);
    }

    /// <summary>Loads a model and then removes the old one. If another model has been requested in the meantime, drops the loaded one.</summary>
    async Task ReplaceModel(string address, int loadId)
    {
        var model = await HelperCity.LoadModelAndAwait(address, buildingPivot ?? Object);

        // hide the new model until it is set up; the old one is still visible
        model?.LocalPosition = hiddenPosition;
        await HelperCore.WaitAtLeastOneFrame();
        if (IsDestroyed)
            return;

        if (loadId != loadCount)
        {
            model?.Destroy();
            return;
        }

        ResetAdressableModel();
        LoadedModelBuilding(model ?? CreatePlaceholder(address));
    }

    SceneObject CreatePlaceholder(string address)
    {
        Log.Error($"Error on Instantiate Building: {address} of {GetPlayerBuildingId()}");
        return BuildingModelFactory.BuildPlaceholderHouse(buildingPivot ?? Object);
    }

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
            instantiatedBuilding.LocalPosition = default;
            uIBuildingView?.SetModelPosition(modelComponent);
            CitySkinSystem.ApplyCitySkinTo(instantiatedBuilding);
            modelComponent.LoadCustomizableAreas();
            ShowStatusOnModel(modelComponent);

            // return from the stand-in camera to the close-up camera of the new model
            if (loadingBuildingCamera?.Object.IsActiveInHierarchy == true)
                SetBuildingCamera();
        }
        finally
        {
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
                SetUpgradingAssets(doFeedback: false);
                break;
            case BuildingStatus.BROKEN:
                SetAvailableBrokenBuilding();
                break;
            case BuildingStatus.NORMAL:
                SetUpgradingAssets(doFeedback: false);
                break;
            case BuildingStatus.BUILDING when HasSaveData():
                var isCityLoading = GameData.City.CityBuildingStatus == CityBuildingStatus.LOADING_CITY;
                model.SetModelBlendShapeAnimation(startBuildAnimation, timeBuildAnimation, skipAnimation: isCityLoading);
                break;
        }
    }

    /// <summary>Loads the model for the building's new state, and then runs the action.</summary>
    void ReloadModel(Action onLoaded) => CheckChangeState(_ => onLoaded(), lastBuildingStatus: BuildingStatus.NONE);

    /// <summary>
    /// Updates the building's model after its save data has changed. If the building only needs maintenance, its model just changes its colours.
    /// </summary>
    /// <param name="lastBuildingStatus">The building's state before the change. NONE reloads the model even if the state hasn't changed, unless the building
    /// needs maintenance.</param>
    public void CheckChangeState(Action<BuildingView>? callbackEndLoadModel, BuildingStatus lastBuildingStatus)
    {
        var status = GetBuildingStatus();
        var keepsModel = GetModelAddressableId() == currentModelAddressableId;
        var isUnchanged = HasSaveData() && status == lastBuildingStatus;
        if (keepsModel && status == BuildingStatus.MAINTENANCE)
            SetMaintenanceMaterial();
        else if (keepsModel && lastBuildingStatus == BuildingStatus.MAINTENANCE)
            SetNormalMaterial();
        else if (!keepsModel || !isUnchanged)
        {
            uIBuildingView?.ShowUIView(false);
            UpdateUiBuildingView();
            // runs the callback when the new model has been loaded
            LoadModelBuilding(callbackEndLoadModel).Forget();
            return;
        }

        // the model is already there, so that the callback needn't wait
        callbackEndLoadModel?.Invoke(this);
    }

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

        if (loadingBuildingCamera is null)
        {
            var cameraObject = new SceneObject("stand-by camera", Object);
            cameraObject.SetActive(false);
            loadingBuildingCamera = cameraObject.Add<VirtualCamera>();
        }

        // place the stand-in exactly where the close-up camera is
        loadingBuildingCamera.Priority = closeUp.Priority;
        loadingBuildingCamera.VerticalFieldOfViewDegrees = closeUp.VerticalFieldOfViewDegrees;
        loadingBuildingCamera.BlendSeconds = 0;
        loadingBuildingCamera.Object.Position = closeUp.Object.Position;
        loadingBuildingCamera.Object.Rotation = closeUp.Object.Rotation;
        HelperCore.ShowSecondaryCamera(loadingBuildingCamera);
    }

    /// <summary>Returns the width, height and depth of the building's model in metres. Without a model, returns the size of a typical house.</summary>
    public Vector3 GetModelSize()
    {
        if (modelComponent.NullIfDestroyed() is { mainCollider: { } box } model)
            return box.Size with { Y = model.height };
        return new(9, 6, 9);
    }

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

        // the time of a statue square isn't that of an upgrade. It says when the player can collect the net worth
        var hasUpgrade = buildingSaveData?.IsUsable() == true && GetEndDateTime() is not null && GetBuildingType() != BuildingType.STATUE_SQUARE;
        if (!hasUpgrade)
            model.ForceOffUpgradingState();
        else if (CheckEndDateTime())
            model.SetCompletedUpgradeBuilding(doFeedback).Forget();
        else
            model.SetUpgradingBuilding(doFeedback).Forget();
    }

    /// <summary>Changes the scaffold to that of a completed upgrade when the time for the upgrade is over.</summary>
    public void CompleteFinishedUpgrade()
    {
        var scaffold = modelComponent.NullIfDestroyed()?.upgradeAnimator;
        if (scaffold?.Stage == UpgradingAnimationStage.UPGRADING && GetEndDateTime() < GameTimeController.GetServerCurrentTime())
            SetUpgradingAssets(doFeedback: true);
    }

    public void SetDoingMinorUpgrade(bool doing)
    {
        if (doing)
            minorUpgradeFeedbacks?.PlayFeedbacks();
        else
            minorUpgradeFeedbacks?.StopFeedbacks();
    }

    public void SetBuildingActivity(BuildingActivity buildingActivity) => modelComponent.NullIfDestroyed()?.SetBuildingActivity(buildingActivity);

    /// <summary>Updates the building from the latest save data, because it may have been upgraded while the city was hidden.</summary>
    /// <param name="force">Whether to update any building. If not, only the storage is updated, which the player can also upgrade outside the city.</param>
    public void CheckSpecificChanges(bool force)
    {
        var canHaveChanged = force || GetBuildingType() == BuildingType.DEPOSIT;
        if (!canHaveChanged || buildingSaveData is null || modelComponent.NullIfDestroyed() is null)
            return;

        if (GameData.PlayerCity.GetBuildingSaveData(buildingSaveData.playerBuildingId) is not { } record)
            return;

        record.settingsBuildingScriptable = Database.GetEntryById(record.buildingConfigId, record.level);
        StoreSaveData(record);

        // at its new level, the building can have another model, which this call loads
        var needsOtherModel = GetModelAddressableId() != currentModelAddressableId;
        if (needsOtherModel)
            CheckChangeState(callbackEndLoadModel: null, lastBuildingStatus: BuildingStatus.NONE);
    }
}
