namespace Vantor.Tutorial.Requirements;

/// <summary>The player has come somewhere, and nobody has spoken to him there since.</summary>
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
