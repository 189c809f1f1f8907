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

    protected override void OnStep()
    {
        if (manualLock)
            return;
        var state = GameData.Get<RuntimeCameraStateScriptable>().Data.GetCameraState();
        SetBlocksRaycasts(useUnlock ? state == unlockInCameraState : state != lockInCameraState);
    }

    public void SetManualLock(bool enable) => manualLock = enable;

    public void SetBlocksRaycasts(bool blocksRaycasts) => canvasToLockUI.CatchesTouches = blocksRaycasts;
}
