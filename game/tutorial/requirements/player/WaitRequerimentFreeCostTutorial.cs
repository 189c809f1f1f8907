namespace Vantor.Tutorial.Requirements;

/// <summary>The free first use of something is still to come.</summary>
public class WaitRequerimentFreeCostTutorial : WaitRequirementsBase
{
    public List<TutorialFreeChargeType> checkFreeCostTutoriaList = [];

    protected override bool CheckRequirementIsComplete()
    {
        foreach (var kind in checkFreeCostTutoriaList)
            if (Tutorials.CheckFreeCostTutorialHasUsed(kind))
                return false;
        return true;
    }
}
