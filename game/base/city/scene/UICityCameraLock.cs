namespace Vantor;

/// <summary>Makes a part of the interface ignore touches in certain states of the camera, for example while it moves.</summary>
public class UICityCameraLock : Component
{
    public CanvasGroup canvasToLockUI = null!;

    /// <summary>
    /// If true, the interface only reacts to touches while the camera is in <see cref="unlockInCameraState"/>. If false, it reacts unless the camera is in
    /// <see cref="lockInCameraState"/>.
    /// </summary>
    public bool useUnlock;
    public CameraState lockInCameraState = CameraState.NULL, unlockInCameraState = CameraState.NULL;

    /// <summary>Whether other code decides when the interface reacts to touches, regardless of the camera's state.</summary>
    public bool manualLock { get; private set; }

    /// <summary>Makes the interface ignore touches while the camera is in a state that locks it. Does nothing if other code controls the lock.</summary>
    protected override void OnStep()
    {
        if (manualLock)
            return;

        // either a single state unlocks the interface, or a single state locks it
        var cameraState = GameData.Get<RuntimeCameraStateScriptable>().Data.GetCameraState();
        var isLocked = useUnlock ? cameraState != unlockInCameraState : cameraState == lockInCameraState;
        canvasToLockUI.CatchesTouches = !isLocked;
    }

    /// <summary>Sets whether the caller decides with <see cref="SetBlocksRaycasts"/> when the interface reacts to touches.</summary>
    public void SetManualLock(bool enable) => manualLock = enable;

    /// <summary>Sets whether the interface reacts to touches. False lets them pass through to the city.</summary>
    public void SetBlocksRaycasts(bool blocksRaycasts) => canvasToLockUI.CatchesTouches = blocksRaycasts;
}
