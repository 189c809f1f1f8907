namespace Vantor.Tutorial.Requirements;

/// <summary>
/// A requirement that is met from the moment when the player opens the page of a tutorial until the tutorial starts. It is met again when the page is next
/// opened.
/// </summary>
public class WaitRequirementPageOpened : WaitRequirementsBase
{
    bool hasTutorialStarted;

    public Func<bool> isPlayerOnTutorialPage = static () => false;

    public void RequireAnotherVisit() => hasTutorialStarted = true;

    protected override bool CheckRequirementIsComplete()
    {
        if (isPlayerOnTutorialPage())
            return !hasTutorialStarted;
        return hasTutorialStarted = false;
    }
}
