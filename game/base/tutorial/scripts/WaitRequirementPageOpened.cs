namespace Vantor.Tutorial.Requirements;

/// <summary>
/// A requirement that is met from the moment when the player opens the page of a tutorial until the tutorial starts. It is met again when the page is next
/// opened.
/// </summary>
public class WaitRequirementPageOpened : WaitRequirementsBase
{
    /// <summary>True if the tutorial has already started since the player opened the page.</summary>
    bool hasTutorialStarted;

    public Func<bool> isPlayerOnTutorialPage = static () => false;

    /// <summary>Must be called when the tutorial starts. The requirement is then only met again after the player has left the page.</summary>
    public void RequireAnotherVisit() => hasTutorialStarted = true;

    protected override bool CheckRequirementIsComplete()
    {
        if (!isPlayerOnTutorialPage())
        {
            hasTutorialStarted = false;
            return false;
        }

        return !hasTutorialStarted;
    }
}
