namespace Vantor.RuntimeData;

/// <summary>The player's tutorial progress, and the active tutorial controller.</summary>
public class RuntimePlayerTutorialScriptable()
    : PlayerDataPartScriptable<PlayerTutorialData>(static player => player.playerTutorials, static (player, part) => player.playerTutorials = part)
{
    public TutorialController? currentTutorialController { get; set; }
}
