namespace Vantor.Tutorial.Requirements;

/// <summary>
/// A requirement that is met from the moment when the player opens the page of a tutorial until the tutorial starts. It is met again when the page is next
/// opened.
/// </summary>
public class WaitRequirementNewPageVisit : WaitRequirementsBase
{
    bool hasStarted;

    public Func<bool> isPlayerOnPage = static () => false;

    public void MarkTutorialAsStarted() => hasStarted = true;

    protected override bool CheckRequirementIsComplete()
    {
        if (isPlayerOnPage())
            return !hasStarted;
        return hasStarted = false;
    }
}
