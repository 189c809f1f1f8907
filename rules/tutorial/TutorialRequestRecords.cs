namespace Vantor;

/// <summary>Tells the server which tutorial stages the player has completed.</summary>
public class CompletedTutorialStagesRequest
{
    public List<TutorialStageType> tutorialStagesType = [];
}

public class PlayerTutorialResponse : GameResponseBase
{
    /// <summary>The player's complete progress in the tutorial, as stored on the server.</summary>
    public PlayerTutorialData? playerTutorials;
}
