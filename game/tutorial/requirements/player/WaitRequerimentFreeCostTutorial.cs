namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the player still has the free first use of a certain feature.</summary>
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
