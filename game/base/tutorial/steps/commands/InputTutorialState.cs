namespace Vantor.Tutorial;

/// <summary>A tutorial step that locks or unlocks all inputs, or only those of the camera. Locked inputs are unlocked when the stage ends.</summary>
public class InputTutorialState : ImmediatelyEndingTutorialState
{
    public bool setLockAllInputs, lockAllInputs;

    /// <summary>True to do nothing if the inputs are already locked or unlocked as wanted.</summary>
    public bool setIfNecessary;
    public bool setLockCameraInputs, lockCameraInputs;

    protected override void RunCommand()
    {
        if (setLockCameraInputs)
        {
            var previousValue = GameData.InputState.lockCameraInputs;
            tutorialStage.AddUndoAction(nameof(lockCameraInputs), () => GameData.InputState.lockCameraInputs = previousValue);
            GameData.InputState.lockCameraInputs = lockCameraInputs;
        }

        if (!setLockAllInputs || setIfNecessary && GameData.InputState.lockInputs == lockAllInputs)
            return;

        GameData.InputState.SetLockInputs(lockAllInputs);
        tutorialStage.CountInputLock(lockAllInputs);
    }
}
