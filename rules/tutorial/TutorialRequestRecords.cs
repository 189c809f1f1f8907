namespace Vantor;

/// <summary>Says which stages the player has behind him.</summary>
public class CheckFtueStepsRequest
{
    public List<TutorialStageType> tutorialStagesType = [];
}

public class PlayerTutorialResponse : GameResponseBase
{
    /// <summary>The whole record as the server holds it.</summary>
    public PlayerTutorialData? playerTutorials;
}
