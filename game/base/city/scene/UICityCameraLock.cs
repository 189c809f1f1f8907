namespace Vantor;

/// <summary>Lets touches pass through a part of the interface while the camera is in a certain state, such as moving.</summary>
public class UICityCameraLock : Component
{
    public CanvasGroup canvasToLockUI = null!;

    /// <summary>
    /// Whether touches count only in <see cref="unlockInCameraState"/>. If not, they count in all states except <see cref="lockInCameraState"/>.
    /// </summary>
    public bool useUnlock;
    public CameraState lockInCameraState = CameraState.NULL, unlockInCameraState = CameraState.NULL;

    /// <summary>Whether other code decides about touches, not the camera's state.</summary>
    public bool manualLock { get; private set; }

    protected override void OnStep()
    {
        if (manualLock)
            return;
        var state = DataContainers.Get<RuntimeCameraStateScriptable>().Data.GetCameraState();
        SetBlocksRaycasts(useUnlock ? state == unlockInCameraState : state != lockInCameraState);
    }

    public void SetManualLock(bool enable) => manualLock = enable;

    public void SetBlocksRaycasts(bool blocksRaycasts) => canvasToLockUI.CatchesTouches = blocksRaycasts;
}
