namespace Vantor.Tutorial;

/// <summary>A tutorial step that asks the player to rate the game.</summary>
public class GameReviewTutorialState : ImmediatelyEndingTutorialState
{
    protected override void RunCommand() => EventManager.Instance.QueueEventUntilThereIsListener(new TriggerGameReview(ignoreValidation: true));
}
