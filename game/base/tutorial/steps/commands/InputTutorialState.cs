namespace Vantor.Tutorial;

/// <summary>Keeps touches from the world or from its camera, or lets them through again. What a stage leaves locked, its end unlocks.</summary>
public class InputTutorialState : CommandTutorialState
{
    public bool setLockAllInputs, lockAllInputs;

    /// <summary>Only when it isn't so already.</summary>
    public bool setIfNecessary;
    public bool setLockCameraInputs, lockCameraInputs;

    static InputStateData Input => Containers.Get<RuntimeInputStateScriptable>().Data;

    protected override void Command()
    {
        if (setLockCameraInputs)
        {
            var before = Input.lockCameraInputs;
            tutorialStage.Borrow(nameof(lockCameraInputs), () => Input.lockCameraInputs = before);
            Input.lockCameraInputs = lockCameraInputs;
        }
        if (!setLockAllInputs || setIfNecessary && Input.lockInputs == lockAllInputs)
            return;
        Input.SetLockInputs(lockAllInputs);
        tutorialStage.CountLock(lockAllInputs);
    }
}
