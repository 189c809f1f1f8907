namespace Vantor.Tutorial;

/// <summary>A tutorial step that marks its own stage as completed on the server, or a list of other stages.</summary>
public class CompleteTutorialState : ImmediatelyEndingTutorialState
{
    public bool overrideTutorialCompleted;
    public List<TutorialStageType> tutorialStageTypeList = [];

    protected override void RunCommand() => ReportCompleted(overrideTutorialCompleted ? tutorialStageTypeList : [tutorialStage.tutorialId.tutorialStageType]);
}
