namespace Vantor.Tutorial.Requirements;

/// <summary>A requirement that is met while the player can still use certain features once free of charge.</summary>
public class WaitRequerimentFreeCostTutorial : WaitRequirementsBase
{
    public List<TutorialFreeChargeType> checkFreeCostTutoriaList = [];

    protected override bool CheckRequirementIsComplete()
    {
        foreach (var freeOperation in checkFreeCostTutoriaList)
            if (Tutorials.CheckFreeCostTutorialHasUsed(freeOperation))
                return false;
        return true;
    }
}
