namespace Vantor.RuntimeData;

/// <summary>Holds the input locks.</summary>
public class RuntimeInputStateScriptable : BaseScriptableObject, IRuntimeScriptable
{
    public InputStateData Data = new();

    public void ResetScriptable() => Data = new();
}
