namespace Vantor.Tutorial;

/// <summary>A tutorial step that marks its own stage as completed on the server, or a list of other stages.</summary>
public class CompleteTutorialState : ImmediatelyEndingTutorialState
{
    /// <summary>True to mark the stages in <see cref="tutorialStageTypeList"/> as completed, false to mark the stage that contains this step.</summary>
    public bool overrideTutorialCompleted;
    public List<TutorialStageType> tutorialStageTypeList = [];

    protected override void RunCommand()
    {
        var ownStage = tutorialStage.tutorialId.tutorialStageType;
        ReportCompleted(overrideTutorialCompleted ? tutorialStageTypeList : [ownStage]);
    }
}
