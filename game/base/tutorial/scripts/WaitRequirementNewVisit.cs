namespace Vantor.Tutorial.Requirements;

/// <summary>Met when the player has come to a place and the tutorial hasn't started since he came.</summary>
public class WaitRequirementNewVisit : WaitRequirementsBase
{
    bool hasStarted;

    public Func<bool> isHere = static () => false;

    public void Begin() => hasStarted = true;

    protected override bool CheckRequirementIsComplete()
    {
        if (isHere())
            return !hasStarted;
        return hasStarted = false;
    }
}
