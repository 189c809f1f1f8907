namespace Vantor.Tutorial;

/// <summary>Locks or unlocks all inputs, or only those of the camera. Locks that are left over are released when the stage ends.</summary>
public class InputTutorialState : CommandTutorialState
{
    public bool setLockAllInputs, lockAllInputs;

    /// <summary>True to change the lock only if it differs.</summary>
    public bool setIfNecessary;
    public bool setLockCameraInputs, lockCameraInputs;

    static InputStateData Input => DataContainers.Get<RuntimeInputStateScriptable>().Data;

    protected override void Command()
    {
        if (setLockCameraInputs)
        {
            var before = Input.lockCameraInputs;
            tutorialStage.AddUndoAction(nameof(lockCameraInputs), () => Input.lockCameraInputs = before);
            Input.lockCameraInputs = lockCameraInputs;
        }
        if (!setLockAllInputs || setIfNecessary && Input.lockInputs == lockAllInputs)
            return;
        Input.SetLockInputs(lockAllInputs);
        tutorialStage.CountInputLock(lockAllInputs);
    }
}
