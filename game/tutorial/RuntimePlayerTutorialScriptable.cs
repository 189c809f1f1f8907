namespace Vantor.RuntimeData;

/// <summary>Holds how far the player is in the first-time experience.</summary>
public class RuntimePlayerTutorialScriptable : BaseScriptableObject, IRuntimeScriptable
{
    public PlayerTutorialData Data = new();

    public void ResetScriptable() => Data = new();
}
