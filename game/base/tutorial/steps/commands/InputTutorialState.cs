namespace Vantor.Tutorial;

/// <summary>A tutorial step that locks or unlocks all inputs, or only those of the camera. Locked inputs are unlocked when the stage ends.</summary>
public class InputTutorialState : ImmediatelyEndingTutorialState
{
    public bool setLockAllInputs, lockAllInputs;

    /// <summary>True to do nothing if the inputs are already locked or unlocked as wanted.</summary>
    public bool setIfNecessary;
    public bool setLockCameraInputs, lockCameraInputs;

    static InputStateData Input => DataContainers.Get<RuntimeInputStateScriptable>().Data;

    protected override void RunCommand()
    {
        if (setLockCameraInputs)
        {
            var previousValue = Input.lockCameraInputs;
            tutorialStage.AddUndoAction(nameof(lockCameraInputs), () => Input.lockCameraInputs = previousValue);
            Input.lockCameraInputs = lockCameraInputs;
        }

        if (!setLockAllInputs || setIfNecessary && Input.lockInputs == lockAllInputs)
            return;

        Input.SetLockInputs(lockAllInputs);
        tutorialStage.CountInputLock(lockAllInputs);
    }
}
