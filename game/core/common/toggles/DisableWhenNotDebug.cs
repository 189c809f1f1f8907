namespace Vantor;

/// <summary>Helps those who make the game, and is never seen by players.</summary>
public class DisableWhenNotDebug : Component
{
    protected override void OnStarted() => Object.SetActive(false);
}
