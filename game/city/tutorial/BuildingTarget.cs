namespace Vantor;

/// <summary>A target at which tutorials can point: a building in the city. The camera moves to it.</summary>
public class BuildingTarget : TargetObject
{
    public bool onlyClickOnThisBuilding = true;
    public CityInteractableObjectType cityInteractableObjectType = CityInteractableObjectType.NONE;
    public bool moveCameraToBuilding = true, imediate, zoomCameraToBuilding = true;
    public float zoom = 8;
    public TargetBuildingType targetBuildingType;
    public BuildingType buildingType;
    public BuildingTargetId buildingTargetId = new();
    public BuildingStatus buildingStatus = BuildingStatus.NONE;
    public TargetType targetType;

    UICityCameraLock? cityCameraLock;

    /// <summary>True while the player can open only the building at which the tutorial points.</summary>
    bool hasBlockedOthers;

    BuildingView? GetBuildingView() => targetBuildingType switch
    {
        TargetBuildingType.BuidingType => FindBuildingByType(),
        TargetBuildingType.ConfigId => GameData.City.GetBaseBuildingViewByConfigId(buildingTargetId.GetBuildingTargetId(), buildingStatus),
        TargetBuildingType.EmptySquareStatue => FindEmptySquare(),
        _ => throw new InvalidOperationException("TargetBuildingType is invalid!"),
    };

    BuildingView? FindBuildingByType()
    {
        var isAnyStatusAllowed = buildingStatus == BuildingStatus.NONE;
        return GameData.City.BuildingsView.Find(view =>
            view.GetBuildingType() == buildingType && (isAnyStatusAllowed || view.GetBuildingStatus() == buildingStatus));
    }

    static BuildingView? FindEmptySquare()
    {
        var squareId = HelperCity.GetEmptySquareStatue();
        return string.IsNullOrEmpty(squareId) ? null : GameData.City.GetBaseBuildingViewByPlayerBuildingId(squareId);
    }

    public override SceneObject? GetTarget()
    {
        var model = GetBuildingView()?.modelComponent.NullIfDestroyed();
        return targetType == TargetType.MODEL ? model?.buildingModel : model?.mainCollider?.Object;
    }

    /// <summary>Returns whether the building was found. Also moves the camera to it.</summary>
    public override bool CanGetTarget() => TryFocusTarget();

    /// <summary>
    /// Moves the camera to the building, and keeps it there until <see cref="Release"/> is called. Returns false if the building isn't found.
    /// </summary>
    bool TryFocusTarget()
    {
        var target = GameData.City.isCityLoaded ? GetTarget() : null;
        if (target is null)
            return false;

        // some tutorials also prevent the player from opening other buildings
        hasBlockedOthers = onlyClickOnThisBuilding;
        if (hasBlockedOthers)
            BlockOtherBuildings(GetBuildingView()!);
        FocusCamera(target, imediate);
        LockCamera();
        return true;
    }

    void BlockOtherBuildings(BuildingView building) => Send(new TriggerOnlyOpenTypeBuilding(
        building.GetBuildingType(), building.GetBuildingStatus(), building.GetSettingBuildingId(), cityInteractableObjectType));

    /// <summary>Prevents the player from moving the camera. Taps still reach the buildings.</summary>
    void LockCamera()
    {
        cityCameraLock = World.Current.Scenes.Find<UICityCameraLock>();
        cityCameraLock?.SetManualLock(true);
        cityCameraLock?.SetBlocksRaycasts(false);
    }

    void FocusCamera(SceneObject target, bool immediately)
    {
        if (moveCameraToBuilding)
            Send(new TriggerCameraFocusPosition(target, imediate: immediately));
        if (zoomCameraToBuilding)
            Send(new TriggerCameraFocusZoom(zoom));
    }

    public override void MoveIntoView()
    {
        // the camera must not move while the player is inside a building
        if (HelperCity.IsCityIdle && GetTarget() is { } target)
            FocusCamera(target, immediately: false);
    }

    /// <summary>Allows the player to open all buildings and to move the camera again.</summary>
    public override void Release()
    {
        // NONE stands for all buildings. There is no event manager any more while the game closes
        if (hasBlockedOthers)
            EventManager.InstanceOrNull?.DispatchEvent(new TriggerOnlyOpenTypeBuilding(BuildingType.NONE));
        hasBlockedOthers = false;
        UnlockCamera();
    }

    void UnlockCamera()
    {
        cityCameraLock.NullIfDestroyed()?.SetManualLock(false);
        cityCameraLock.NullIfDestroyed()?.SetBlocksRaycasts(true);
        cityCameraLock = null;
    }

    public enum TargetBuildingType
    {
        BuidingType = 0,
        ConfigId = 1,
        EmptySquareStatue = 2,
    }

    public enum TargetType
    {
        MODEL = 0,
        COLLIDER = 1,
    }
}
