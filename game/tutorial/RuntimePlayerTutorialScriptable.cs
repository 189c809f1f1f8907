namespace Vantor.RuntimeData;

/// <summary>Hands out how far the player is in the first-time experience.</summary>
public class RuntimePlayerTutorialScriptable()
    : PlayerPartScriptable<PlayerTutorialData>(static player => player.playerTutorials, static (player, part) => player.playerTutorials = part)
{
    /// <summary>None while no lesson can be played.</summary>
    public ITutorialController? currentTutorialController { get; set; }
}
