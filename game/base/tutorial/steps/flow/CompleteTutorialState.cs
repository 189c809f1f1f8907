namespace Vantor.Tutorial;

/// <summary>Marks tutorial stages as completed on the server: the step's own stage, or the listed ones.</summary>
public class CompleteTutorialState : CommandTutorialState
{
    public bool overrideTutorialCompleted;
    public List<TutorialStageType> tutorialStageTypeList = [];

    protected override void Command() => ReportCompleted(overrideTutorialCompleted ? tutorialStageTypeList : [tutorialStage.tutorialId.tutorialStageType]);
}
