namespace Vantor.Tutorial.Requirements;

/// <summary>Other lessons are learnt.</summary>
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
