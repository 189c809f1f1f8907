namespace Vantor.Tutorial;

/// <summary>A tutorial step that locks or unlocks all inputs, or only those of the camera. Locked inputs are unlocked when the stage ends.</summary>
public class InputTutorialState : ImmediatelyEndingTutorialState
{
    /// <summary>True to lock or unlock all inputs, as <see cref="lockAllInputs"/> says.</summary>
    public bool setLockAllInputs;

    /// <summary>True to lock the inputs, false to unlock them.</summary>
    public bool lockAllInputs;

    /// <summary>True to change nothing if all inputs are already locked or unlocked, as <see cref="lockAllInputs"/> says.</summary>
    public bool setIfNecessary;

    /// <summary>True to lock or unlock the inputs that move the camera, as <see cref="lockCameraInputs"/> says.</summary>
    public bool setLockCameraInputs;

    /// <summary>True to lock the camera's inputs, false to unlock them.</summary>
    public bool lockCameraInputs;

    protected override void RunCommand()
    {
        if (setLockCameraInputs)
            SetCameraInputLock();
        if (setLockAllInputs)
            AddOrRemoveInputLock();
    }

    /// <summary>Adds a lock of all inputs, or removes one. The player can use the inputs when no lock is left.</summary>
    void AddOrRemoveInputLock()
    {
        var isNecessary = GameData.InputState.lockInputs != lockAllInputs;
        if (setIfNecessary && !isNecessary)
            return;

        GameData.InputState.SetLockInputs(lockAllInputs);

        // removes the added lock, or adds the removed one again, when the stage ends
        tutorialStage.AddInputLockUndoAction(isLock: lockAllInputs);
    }

    void SetCameraInputLock()
    {
        var previousValue = GameData.InputState.lockCameraInputs;
        tutorialStage.EnsureUndoAction(nameof(lockCameraInputs), () => GameData.InputState.lockCameraInputs = previousValue);
        GameData.InputState.lockCameraInputs = lockCameraInputs;
    }
}
