namespace Vantor.RuntimeData;

/// <summary>Counts the locks that keep touches away from the 3D world and its camera.</summary>
public class InputStateData
{
    /// <summary>True while a finger drags the camera, so that its touch doesn't count as a tap.</summary>
    public bool moveCameraLockInputs;

    /// <summary>True while the player can't move the camera.</summary>
    public bool lockCameraInputs;

    /// <summary>True while touches don't reach the 3D world.</summary>
    public bool lockInputs => lockInputsCount > 0;

    /// <summary>Number of locks minus number of unlocks. May be negative.</summary>
    public int lockInputsCount { get; private set; }

    public void SetLockInputs(bool lockAllInputs) => lockInputsCount += lockAllInputs ? 1 : -1;

    /// <summary>Locks or unlocks touches on the 3D world, regardless of all earlier locks.</summary>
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
