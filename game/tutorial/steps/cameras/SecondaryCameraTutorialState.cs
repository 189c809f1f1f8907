namespace Vantor.Tutorial;

/// <summary>A tutorial step that switches to the camera of a building, or back to the default camera.</summary>
public class SecondaryCameraTutorialState : CameraTutorialState
{
    public ActionType actionType;
    public TargetVirtualCameraBase targetVirtualCamera = new TargetVirtualCameraStatue();
    public float transitionTime;

    /// <summary>The point of the screen at which the camera shows the building. (0, 0) is one corner, (1, 1) the opposite one.</summary>
    public Vector2 screenOffset = new(0.5f);

    /// <summary>Switches to the building's camera, or to the default camera if the building doesn't exist or isn't wanted.</summary>
    public override void Enter()
    {
        base.Enter();
        var showsBuilding = actionType == ActionType.SET_TARGET_CAMERA;
        var buildingCamera = showsBuilding ? targetVirtualCamera.GetVirtualCamera() : null;

        StartArrivalTimeout(transitionTime);
        if (buildingCamera is null)
            ReturnToDefaultCamera();
        else
            ShowBuilding(buildingCamera);
    }

    void ShowBuilding(VirtualCamera buildingCamera)
    {
        tutorialStage.EnsureUndoAction(nameof(TriggerChangeSecondaryVirtualCamera),
            static () => EventManager.InstanceOrNull?.DispatchEvent(new TriggerChangeSecondaryVirtualCamera()));
        HelperCore.ShowSecondaryCamera(buildingCamera, screenOffset, secondsUntilArrival: transitionTime, onArrived: EndStep);
    }

    void ReturnToDefaultCamera()
    {
        tutorialStage.RemoveUndoAction(nameof(TriggerChangeSecondaryVirtualCamera));
        HelperCore.ShowSecondaryCamera(camera: null, secondsUntilArrival: transitionTime, onArrived: EndStep);
    }

    public enum ActionType
    {
        SET_TARGET_CAMERA = 0,
        SET_DEFAULT_CAMERA = 1,
    }

    /// <summary>Base class of the classes that find the camera for a tutorial step.</summary>
    public abstract class TargetVirtualCameraBase
    {
        /// <summary>Returns the camera, or null to use the default one.</summary>
        public abstract VirtualCamera? GetVirtualCamera();
    }

    /// <summary>Base class of the classes that find the camera of a building.</summary>
    public abstract class TargetVirtualCameraBuilding : TargetVirtualCameraBase
    {
        protected abstract BuildingView? GetBaseBuildingView();

        public override VirtualCamera? GetVirtualCamera() => GetBaseBuildingView()?.modelComponent?.buildingCamera;
    }

    /// <summary>Finds the camera of a statue that belongs to a Big 5 collection.
    /// The player must own an item that can be added to this collection.</summary>
    public class TargetVirtualCameraStatue : TargetVirtualCameraBuilding
    {
        protected override BuildingView? GetBaseBuildingView()
        {
            var placeableItem = NotificationHelper.GetItemsPlaceableOnCollections().Find(static item => item.Definition.IsBig5());
            if (placeableItem is null)
                return null;

            return GameData.City.GetStatueBuildingByConfigId(placeableItem.Definition.GetCollection()!.collectionId);
        }
    }
}
