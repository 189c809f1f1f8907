namespace Vantor.RuntimeData;

/// <summary>The player's tutorial record, and the guide of the scene in which he is.</summary>
public class RuntimePlayerTutorialScriptable()
    : PlayerPartScriptable<PlayerTutorialData>(static player => player.playerTutorials, static (player, part) => player.playerTutorials = part)
{
    public TutorialController? currentTutorialController { get; set; }
}
