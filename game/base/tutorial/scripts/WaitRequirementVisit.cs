namespace Vantor.Tutorial.Requirements;

/// <summary>Met when the player has come to a place and the tutorial hasn't started since he came.</summary>
public class WaitRequirementVisit : WaitRequirementsBase
{
    bool hasSpoken;

    public Func<bool> isHere = static () => false;

    public void Begin() => hasSpoken = true;

    protected override bool CheckRequirementIsComplete()
    {
        if (isHere())
            return !hasSpoken;
        return hasSpoken = false;
    }
}
