namespace Vantor.RuntimeData;

/// <summary>Holds the whole player record.</summary>
public class RuntimePlayerDataScriptable : BaseScriptableObject, IRuntimeScriptable
{
    public PlayerData Data = new();

    public void ResetScriptable() => Data = new();
}
