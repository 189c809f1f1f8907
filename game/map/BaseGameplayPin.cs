namespace Vantor;

/// <summary>One pin on the world map.</summary>
public class BaseGameplayPin : Component
{
    public GameplayPinData gameplayPinData = new();

    /// <summary>What this device remembers of it.</summary>
    public GameplayLocalPinSaveData gameplayPinSaveData = new();

    /// <summary>What the last look at the player's progress has found.</summary>
    public bool isShow { get; set; }
    public bool isPlayable { get; set; }
}
