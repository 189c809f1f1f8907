namespace Vantor.RuntimeData;

/// <summary>What keeps touches from the world and its camera.</summary>
public class InputStateData
{
    /// <summary>A finger drags the camera: its touch is no tap any more.</summary>
    public bool moveCameraLockInputs;

    /// <summary>The camera stays where it is.</summary>
    public bool lockCameraInputs;

    /// <summary>Touches don't reach the world: more locks than unlocks were asked for.</summary>
    public bool lockInputs => lockInputsCount > 0;

    /// <summary>Below zero when unlocks outnumber locks.</summary>
    public int lockInputsCount { get; private set; }

    public void SetLockInputs(bool lockAllInputs) => lockInputsCount += lockAllInputs ? 1 : -1;

    /// <summary>Forgets all that was asked for before.</summary>
    public void ForceSetLockInputs(bool lockAllInputs) => lockInputsCount = lockAllInputs ? 1 : 0;

    public void LockAllInputs()
    {
        moveCameraLockInputs = true;
        SetLockInputs(true);
    }

    public void UnlockAllInputs()
    {
        moveCameraLockInputs = false;
        SetLockInputs(false);
    }
}
