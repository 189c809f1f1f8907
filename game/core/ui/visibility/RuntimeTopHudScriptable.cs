namespace Vantor.RuntimeData;

/// <summary>Holds where the currencies are shown.</summary>
public class RuntimeTopHudScriptable : BaseScriptableObject, IRuntimeScriptable
{
    public TopHudData Data = new();

    public void ResetScriptable() => Data = new();
}
