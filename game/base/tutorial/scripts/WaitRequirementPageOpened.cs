namespace Vantor.Tutorial.Requirements;

/// <summary>A requirement that lets a tutorial start only once in each visit to its page.</summary>
public class WaitRequirementPageOpened : WaitRequirementsBase
{
    /// <summary>True if the tutorial has already started since the player opened the page.</summary>
    bool hasStartedInThisVisit;

    public Func<bool> isPlayerOnTutorialPage = static () => false;

    /// <summary>Must be called when the tutorial starts. The requirement is then only met again after the player has left the page.</summary>
    public void RequireAnotherVisit() => hasStartedInThisVisit = true;

    protected override bool CheckRequirementIsComplete()
    {
        var isOnPage = isPlayerOnTutorialPage();
        if (!isOnPage)
            hasStartedInThisVisit = false;
        return isOnPage && !hasStartedInThisVisit;
    }
}
