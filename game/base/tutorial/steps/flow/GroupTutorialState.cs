namespace Vantor.Tutorial;

/// <summary>A tutorial step that plays a nested stage.</summary>
public class GroupTutorialState : TutorialStateBase
{
    public TutorialStage tutorialStageTarget = new(TutorialStageType.None);

    public override int tutorialStateCount => tutorialStageTarget.tutorialStates.Count;
    public override bool sendAnalytics => false;

    public override void Enter()
    {
        base.Enter();

        // the nested stage counts as a part of the stage that contains this step, also in analytics events
        tutorialStageTarget.tutorialId = tutorialStage.tutorialId;
        tutorialStageTarget.ParentStage = tutorialStage;
        tutorialStageTarget.Fill(tutorialController, startPosition: tutorialStage.GetStatePosition(this));

        tutorialStageTarget.OnStageComplete += OnComplete;
        tutorialStageTarget.StartStage();
    }

    void OnComplete(TutorialStage stage) => End(TriggerNextStateType.Automatic);

    public override void Exit()
    {
        tutorialStageTarget.OnStageComplete -= OnComplete;
        base.Exit();
        tutorialStageTarget.StopStage();
    }
}
