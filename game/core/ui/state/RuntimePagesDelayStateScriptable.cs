namespace Vantor.RuntimeData;

/// <summary>Holds whether the screen has just changed.</summary>
public class RuntimePagesDelayStateScriptable : BaseScriptableObject, IRuntimeScriptable
{
    public PagesDelayStateData Data = new();

    public void ResetScriptable() => Data = new();
}
