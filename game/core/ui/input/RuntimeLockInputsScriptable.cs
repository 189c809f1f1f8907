namespace Vantor.RuntimeData;

/// <summary>Holds the locks that are counted by their reason.</summary>
public class RuntimeLockInputsScriptable : BaseScriptableObject, IRuntimeScriptable
{
    public RuntimeLockInputsScriptableData Data = new();

    public void ResetScriptable() => Data = new();
}
