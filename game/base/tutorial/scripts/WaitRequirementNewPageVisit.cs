namespace Vantor.Tutorial.Requirements;

/// <summary>
/// A requirement that is met from the moment when the player opens the page of a tutorial until the tutorial starts. It is met again when the page is next
/// opened.
/// </summary>
public class WaitRequirementNewPageVisit : WaitRequirementsBase
{
    bool hasTutorialStarted;

    public Func<bool> isPlayerOnPage = static () => false;

    public void RequireAnotherVisit() => hasTutorialStarted = true;

    protected override bool CheckRequirementIsComplete()
    {
        if (isPlayerOnPage())
            return !hasTutorialStarted;
        return hasTutorialStarted = false;
    }
}
