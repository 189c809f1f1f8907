namespace Vantor.Tutorial;

/// <summary>A tutorial step that plays a nested stage.</summary>
public class GroupTutorialState : TutorialStateBase
{
    /// <summary>The nested stage.</summary>
    public TutorialStage tutorialStageTarget = new(TutorialStageType.None);

    public override int tutorialStateCount => tutorialStageTarget.tutorialStates.Count;
    public override bool sendAnalytics => false;

    public override void Enter()
    {
        base.Enter();
        var nestedStage = tutorialStageTarget;
        var outerStage = tutorialStage;

        // the nested stage counts as a part of the outer one, also in analytics events
        nestedStage.tutorialId = outerStage.tutorialId;
        nestedStage.OuterStage = outerStage;
        var stepsBeforeNestedStage = outerStage.GetStatePosition(this);
        nestedStage.Prepare(tutorialController, startPosition: stepsBeforeNestedStage);

        // Exit removes this event handler
        nestedStage.OnStageComplete += EndWithNestedStage;
        nestedStage.StartStage();
    }

    void EndWithNestedStage(TutorialStage nestedStage) => End(TriggerNextStateType.Automatic);

    public override void Exit()
    {
        tutorialStageTarget.OnStageComplete -= EndWithNestedStage;
        base.Exit();
        tutorialStageTarget.StopStage();
    }
}
