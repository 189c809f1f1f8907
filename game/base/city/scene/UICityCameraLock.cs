namespace Vantor;

/// <summary>Lets touches pass through a part of the city's interface while the camera does one thing.</summary>
public class UICityCameraLock : Component
{
    public CanvasGroup canvasToLockUI = null!;

    /// <summary>Touches count in <see cref="unlockInCameraState"/> alone, not in all but <see cref="lockInCameraState"/>.</summary>
    public bool useUnlock;
    public CameraState lockInCameraState = CameraState.NULL, unlockInCameraState = CameraState.NULL;

    /// <summary>Somebody else decides.</summary>
    public bool manualLock { get; private set; }

    protected override void OnStep()
    {
        if (manualLock)
            return;
        var state = Containers.Get<RuntimeCameraStateScriptable>().Data.GetCameraState();
        SetBlocksRaycasts(useUnlock ? state == unlockInCameraState : state != lockInCameraState);
    }

    public void SetManualLock(bool enable) => manualLock = enable;

    public void SetBlocksRaycasts(bool blocksRaycasts) => canvasToLockUI.BlocksRays = blocksRaycasts;
}
