namespace Vantor.RuntimeData;

/// <summary>Holds what is on the screen.</summary>
public class RuntimePagesScriptable : BaseScriptableObject, IRuntimeScriptable
{
    public PagesData Data = new();

    public void ResetScriptable() => Data = new();
}
