namespace Vantor.Tutorial;

/// <summary>A tutorial step that moves the city's camera to an object.</summary>
public class TargetCameraEventState : CameraTutorialState, ISetTargets
{
    /// <summary>True if this step ends only when the camera has reached the object. Otherwise the step ends immediately.</summary>
    public bool waitTarget;

    /// <summary>True to move the camera without an animation.</summary>
    public bool imediate;
    public float zoomIn = 6;
    public GetTargetCamera targetCamera = new GameObjectTarget();

    public void SetTargets(List<TargetReferencesSettings> references) => (targetCamera as ISetTargets)?.SetTargets(references);

    /// <summary>Moves the camera to the object and changes the zoom. The step ends at once, or when the camera has reached the object.</summary>
    public override void Enter()
    {
        base.Enter();
        var target = targetCamera.GetFoucusTarget();
        if (target is null)
        {
            EndStep();
            return;
        }

        // the original zoom returns at the end of the tutorial stage
        tutorialStage.AddCameraZoomUndoAction();
        if (waitTarget)
        {
            StartArrivalTimeout();
            MoveCamera(target, onArrived: EndStep);
        }
        else
        {
            MoveCamera(target, onArrived: null);
            EndStep();
        }
    }

    void MoveCamera(SceneObject target, Action? onArrived)
    {
        Send(new TriggerCameraFocusPosition(target, onArrived, imediate: imediate));
        Send(new TriggerCameraFocusZoom(zoomIn));
    }

    public override void Exit()
    {
        base.Exit();
        targetCamera.Release();
    }

    /// <summary>Base class for the ways to choose the object to which the camera moves.</summary>
    public abstract class GetTargetCamera
    {
        /// <summary>Returns the object, or null if it doesn't exist. The step then ends immediately.</summary>
        public abstract SceneObject? GetFoucusTarget();

        /// <summary>Called when the step has ended.</summary>
        public virtual void Release() { }
    }

    /// <summary>Chooses a lot of the city on which nothing is built.</summary>
    public class EmptyLotTarget : GetTargetCamera
    {
        readonly LotTarget lot = new();

        public override SceneObject? GetFoucusTarget() => lot.GetTarget();
    }

    /// <summary>Uses an object that is set directly, or later by a scene.</summary>
    public class GameObjectTarget : GetTargetCamera, ISetTargets
    {
        public SceneObject? target;

        public override SceneObject? GetFoucusTarget() => target.NullIfDestroyed();
        public void SetTargets(List<TargetReferencesSettings> references) => target = references.FirstOrDefault()?.target ?? target;
    }

    /// <summary>Uses an object at which tutorials can also point.</summary>
    public class TargetObjectCamera : GetTargetCamera, ISetTargets
    {
        public TargetObject targetObject = new LocalTarget();

        public override SceneObject? GetFoucusTarget()
        {
            targetObject.CheckIsInitialized();
            return targetObject.GetTarget();
        }

        public void SetTargets(List<TargetReferencesSettings> references)
        {
            if (references.Count > 0)
                (targetObject as ISetTarget)?.SetTarget(references[0]);
        }

        public override void Release() => targetObject.Release();
    }
}
