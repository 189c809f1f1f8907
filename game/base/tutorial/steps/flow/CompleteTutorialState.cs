namespace Vantor.Tutorial;

/// <summary>Tells the server that stages are learnt: its own, or those that it names.</summary>
public class CompleteTutorialState : CommandTutorialState
{
    public bool overrideTutorialCompleted;
    public List<TutorialStageType> tutorialStageTypeList = [];

    protected override void Command() => ReportCompleted(overrideTutorialCompleted ? tutorialStageTypeList : [tutorialStage.tutorialId.tutorialStageType]);
}
