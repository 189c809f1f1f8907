namespace Vantor.RuntimeData;

/// <summary>Counts input locks by reason.</summary>
public class RuntimeLockInputsScriptableData
{
    public readonly Dictionary<LockInputType, int> locksInputs = [];

    public void AddLock(LockInputSource lockInputSource, LockInputType lockInput) =>
        locksInputs[lockInput] = locksInputs.GetValueOrDefault(lockInput) + 1;

    public void RemoveLock(LockInputSource lockSource, LockInputType lockType) =>
        locksInputs[lockType] = Math.Max(locksInputs.GetValueOrDefault(lockType) - 1, 0);

    /// <summary>Finds the number of locks for a reason. Returns false if there has been no such lock yet.</summary>
    public bool TryGetValueType(LockInputType key, out int value) => locksInputs.TryGetValue(key, out value);
}

/// <summary>The reason for an input lock.</summary>
[SerializedByName]
public enum LockInputType
{
    LOADING_CITY = 0,
    SELECTED_SOMETHING = 1,
    WAITING_FEEDBACK = 2,
}

/// <summary>The system that locks the input.</summary>
[SerializedByName]
public enum LockInputSource
{
    LOADING_CITY = 0,
    SELECTED_SOMETHING = 1,
    WAITING_FEEDBACK = 2,
}
