namespace Vantor.RuntimeData;

/// <summary>The player's tutorial progress, and the active tutorial controller.</summary>
public class RuntimePlayerTutorialScriptable()
    : PlayerDataPartScriptable<PlayerTutorialData>(static player => player.playerTutorials, static (player, part) => player.playerTutorials = part)
{
    public TutorialController? currentTutorialController { get; set; }

    /// <summary>True once the tutorial stages are created, which happens when the first scene is loaded.</summary>
    public bool AreStagesCreated => currentTutorialController is { tutorialGroupList.Count: > 0 };
}
