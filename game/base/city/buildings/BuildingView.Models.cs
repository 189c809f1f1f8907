namespace Vantor;

/// <summary>The model follows the record: one for each state, exchanged without the player losing sight of it.</summary>
public partial class BuildingView
{
    const string BUILD_ADRESSABLE_ID = "construction_{0}x{1}";
    const string BROKEN_ADRESSABLE_ID = "{0}_broken";

    /// <summary>Where the model stands; the building's own place unless the layout names another.</summary>
    public SceneObject? buildingPivot;

    /// <summary>How far a building site has risen when its appearance begins, and the seconds until it is over.</summary>
    public float startBuildAnimation = 0.5f, timeBuildAnimation = 1;

    static readonly Vector3 underground = new(0, -100, 0);

    VirtualCamera? loadingBuildingCamera;
    int loads;

    /// <summary>None until the first model stands.</summary>
    public BuildingModelComponent? modelComponent { get; private set; }

    public bool loadingAsset { get; private set; }

    /// <summary>The model that was asked for last.</summary>
    public string? currentModelAddressableId { get; private set; }

    public bool IsBuildingLoaded() => !loadingAsset;

    /// <summary>The model for the present state. What is only being placed looks as it will when it stands.</summary>
    public virtual string? GetModelAddressableId() => (HasSaveData(), GetBuildingStatus()) switch
    {
        (false, _) => BuildingData?.addressableId,
        (_, BuildingStatus.NONE) => null,
        (_, BuildingStatus.BROKEN) => string.Format(BROKEN_ADRESSABLE_ID, BuildingData?.addressableId),
        (_, BuildingStatus.BUILDING) => ConstructionAddress,
        _ => BuildingData?.addressableId ?? "",
    };

    /// <summary>A broken building has its whole picture.</summary>
    public virtual string? GetIconAddressableId() => GetBuildingStatus() switch
    {
        BuildingStatus.NONE => null,
        BuildingStatus.BUILDING => ConstructionAddress,
        _ => BuildingData?.addressableId,
    };

    string ConstructionAddress => string.Format(BUILD_ADRESSABLE_ID, GetSizeBuilding().x, GetSizeBuilding().y);

    /// <summary>Loads the model for the present state; the callback hears when it stands. One that fails is replaced by a stand-in.</summary>
    public async Task LoadModelBuilding(Action<BuildingView>? callbackEndLoadModel)
    {
        loadingAsset = true;
        var load = ++loads;
        currentModelAddressableId = GetModelAddressableId();
        if (currentModelAddressableId is { } address)
        {
            var model = await HelperCity.LoadModelAndAwait(address, buildingPivot ?? Object);
            // nobody sees it before it is set up: until then the old one stands here
            model?.LocalPosition = underground;
            await HelperCore.WaitAtLeastOneFrame();
            if (IsDestroyed)
                return;
            if (load != loads)
                model?.Destroy();
            else
            {
                ResetAdressableModel();
                LoadedModelBuilding(model ?? StandIn(address));
            }
        }
        else
        {
            ResetAdressableModel();
            loadingAsset = false;
        }
        await HelperCore.WaitUntil(() => !loadingAsset || IsDestroyed);
        if (!IsDestroyed)
            callbackEndLoadModel?.Invoke(this);
    }

    SceneObject StandIn(string address)
    {
        Log.Error($"Error on Instantiate Building: {address} of {GetPlayerBuildingId()}");
        return BuildingModels.BuildStandIn(buildingPivot ?? Object);
    }

    /// <summary>Sets up a model that has just come.</summary>
    protected virtual void LoadedModelBuilding(SceneObject instantiatedBuilding)
    {
        try
        {
            modelComponent = instantiatedBuilding.Get<BuildingModelComponent>() ?? instantiatedBuilding.Add<BuildingModelComponent>(one => one.buildingModel = instantiatedBuilding);
            instantiatedBuilding.LocalPosition = default;
            uIBuildingView?.SetModelPosition(modelComponent);
            CitySkinSystem.Dress(instantiatedBuilding);
            modelComponent.LoadCustomizableAreas();
            switch (GetBuildingStatus())
            {
                case BuildingStatus.MAINTENANCE:
                    SetMaintenanceMaterial();
                    SetUpgradingAssets(false);
                    break;
                case BuildingStatus.BROKEN:
                    SetAvailableBrokenBuilding();
                    break;
                case BuildingStatus.NORMAL:
                    SetUpgradingAssets(false);
                    break;
                case BuildingStatus.BUILDING when HasSaveData():
                    modelComponent.SetModelBlendShapeAnimation(startBuildAnimation, timeBuildAnimation, City.CityBuildingStatus == CityBuildingStatus.LOADING_CITY);
                    break;
            }
            if (loadingBuildingCamera?.Object.ActiveInHierarchy == true)
                Send(new TriggerChangeSecondaryVirtualCamera(modelComponent.buildingCamera));
        }
        finally
        {
            loadingAsset = false;
        }
    }

    /// <summary>Brings the model in line with a changed record. Maintenance alone only repaints it.</summary>
    /// <param name="lastBuildingStatus">The state before; NONE loads the model anew in any case.</param>
    public void CheckChangeState(Action<BuildingView>? callbackEndLoadModel, BuildingStatus lastBuildingStatus)
    {
        var isRisen = GetModelAddressableId() != currentModelAddressableId;
        if (!isRisen && GetBuildingStatus() == BuildingStatus.MAINTENANCE)
            SetMaintenanceMaterial();
        else if (!isRisen && lastBuildingStatus == BuildingStatus.MAINTENANCE)
            SetNormalMaterial();
        else if (isRisen || !HasSaveData() || GetBuildingStatus() != lastBuildingStatus)
        {
            uIBuildingView?.ShowUIView(false);
            UpdateUiBuildingView();
            LoadModelBuilding(callbackEndLoadModel).Forget();
            return;
        }
        callbackEndLoadModel?.Invoke(this);
    }

    /// <summary>Takes the model down.</summary>
    protected virtual void ResetAdressableModel()
    {
        MaintainCameraPosition();
        modelComponent.OrNone()?.Object.Destroy();
        modelComponent = null;
    }

    /// <summary>A close-up goes on from where it is until the next model brings its own.</summary>
    public void MaintainCameraPosition()
    {
        if (modelComponent.OrNone()?.buildingCamera is not { Object.ActiveInHierarchy: true } closeUp)
            return;
        if (loadingBuildingCamera is null)
        {
            var standBy = new SceneObject("stand-by camera", Object);
            standBy.SetActive(false);
            loadingBuildingCamera = standBy.Add<VirtualCamera>();
        }
        loadingBuildingCamera.Priority = closeUp.Priority;
        loadingBuildingCamera.FieldOfView = closeUp.FieldOfView;
        loadingBuildingCamera.BlendTime = 0;
        loadingBuildingCamera.Object.Position = closeUp.Object.Position;
        loadingBuildingCamera.Object.Rotation = closeUp.Object.Rotation;
        Send(new TriggerChangeSecondaryVirtualCamera(loadingBuildingCamera));
    }

    /// <summary>Width, height and depth of what stands here; of a common house, where nothing does.</summary>
    public Vector3 GetModelSize() => modelComponent.OrNone() is { mainCollider: { } box } model ? box.Size with { Y = model.height } : new(9, 6, 9);

    // --- looks

    /// <summary>A broken building looks whole enough as soon as the player may repair it.</summary>
    protected virtual void SetAvailableBrokenBuilding()
    {
        if (settingsBuilding is not null && GetBuildingStatus() == BuildingStatus.BROKEN)
            modelComponent.OrNone()?.SetAvailableBrokenBuilding(CheckRequirements());
    }

    protected virtual void SetMaintenanceMaterial() => modelComponent.OrNone()?.SetMaintenanceMaterial();

    protected virtual void SetNormalMaterial() => modelComponent.OrNone()?.ReturnToNormalMaterial();

    /// <summary>Shows how far an upgrade is.</summary>
    public void SetUpgradingAssets(bool doFeedback)
    {
        if (modelComponent.OrNone() is not { } model)
            VtrLogger.LogException("ModelComponent is null on BuildingView. Why?");
        else if (buildingSaveData?.IsAtWork() != true || GetEndDateTime() is null || GetBuildingType() == BuildingType.STATUE_SQUARE)
            model.ForceOffUpgradingState();
        else if (CheckEndDateTime())
            model.SetCompletedUpgradeBuilding(doFeedback).Forget();
        else
            model.SetUpgradingBuilding(doFeedback).Forget();
    }

    /// <summary>The nets fall as soon as the builders' time is over, wherever the player looks.</summary>
    public void EndWork()
    {
        if (modelComponent.OrNone()?.upgradeAnimator is { Stage: UpgradingAnimationStage.UPGRADING } && GetEndDateTime() < GameTimeController.GetServerCurrentTime())
            SetUpgradingAssets(true);
    }

    public void SetDoingMinorUpgrade(bool doing)
    {
        if (doing)
            minorUpgradeFeedbacks?.PlayFeedbacks();
        else
            minorUpgradeFeedbacks?.StopFeedbacks();
    }

    public void SetBuildingActivity(BuildingActivity buildingActivity) => modelComponent.OrNone()?.SetBuildingActivity(buildingActivity);

    /// <summary>Takes the record anew: items move into and out of the storage without it.</summary>
    public void CheckSpecificChanges(bool force)
    {
        if (buildingSaveData is not { } old || modelComponent.OrNone() is null || !force && GetBuildingType() != BuildingType.DEPOSIT
            || Player.currentCity.GetBuildingSaveData(old.playerBuildingId) is not { } record)
            return;
        record.settingsBuildingScriptable = Database.GetEntryById(record.buildingConfigId, record.level);
        Bind(record);
        if (GetModelAddressableId() != currentModelAddressableId)
            CheckChangeState(null, BuildingStatus.NONE);
    }
}
