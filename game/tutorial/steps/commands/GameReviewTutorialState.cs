namespace Vantor.Tutorial;

public class GameReviewTutorialState : InstantTutorialState
{
    protected override void RunCommand() => EventManager.Instance.QueueEventUntilThereIsListener(new TriggerGameReview(ignoreValidation: true));
}
