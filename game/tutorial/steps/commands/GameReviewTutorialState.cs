namespace Vantor.Tutorial;

public class GameReviewTutorialState : CommandTutorialState
{
    protected override void Command() => EventManager.Instance.QueueEventUntilThereIsListener(new TriggerGameReview(ignoreValidation: true));
}
