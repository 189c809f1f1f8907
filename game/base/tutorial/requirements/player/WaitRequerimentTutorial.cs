namespace Vantor.Tutorial.Requirements;

/// <summary>A requirement that is met when other tutorial stages are completed.</summary>
public class WaitRequerimentTutorial : WaitRequirementsBase
{
    public List<TutorialStageType> checkTutoriaList = [];

    protected override bool CheckRequirementIsComplete()
    {
        foreach (var stage in checkTutoriaList)
            if (!Tutorials.CheckTutorialHasCompleted(stage))
                return false;
        return true;
    }
}
