namespace Vantor.Tutorial;

public class GameReviewTutorialState : CommandTutorialState
{
    protected override void RunCommand() => EventManager.Instance.QueueEventUntilThereIsListener(new TriggerGameReview(ignoreValidation: true));
}
