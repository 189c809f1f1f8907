namespace Vantor.RuntimeData;

/// <summary>Holds how far one part of the start is; each part has its own.</summary>
public class RuntimeSystemInitializedScriptable(string id) : BaseScriptableObject(id), IRuntimeScriptable
{
    public InitializedSystemData Data = new();

    public void ResetScriptable() => Data = new();
}
