namespace Vantor.Tutorial;

public class GameReviewTutorialState : ImmediatelyEndingTutorialState
{
    protected override void RunCommand() => EventManager.Instance.QueueEventUntilThereIsListener(new TriggerGameReview(ignoreValidation: true));
}
