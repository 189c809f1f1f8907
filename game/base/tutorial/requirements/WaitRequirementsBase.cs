namespace Vantor.Tutorial.Requirements;

/// <summary>Base class for conditions that must be met before a tutorial starts or continues.</summary>
public abstract class WaitRequirementsBase
{
    /// <summary>True if the requirement is met when its condition is false.</summary>
    public bool invertRequirement;

    /// <summary>True if the requirement was met when it was last checked.</summary>
    public bool checkRequirementValue { get; private set; }

    protected static PlayerTutorialData Tutorials => GameData.Player.playerTutorials;

    /// <summary>The city that is shown now. It can belong to another player.</summary>
    protected static PlayerCityData City => GameData.PlayerCity;

    /// <summary>Called when the waiting begins, before the first check.
    /// Overrides prepare what they need for the checks, such as a listener for an event.</summary>
    /// <param name="requirements">The list that contains this requirement.</param>
    public virtual void Initialize(WaitRequirements requirements) { }

    /// <summary>Returns whether the condition is met now.
    /// Called in every frame while a tutorial waits for it, so overrides shouldn't allocate memory.</summary>
    protected abstract bool CheckRequirementIsComplete();

    /// <summary>Returns whether the requirement is met now. Takes <see cref="invertRequirement"/> into account.</summary>
    public bool CheckRequirement() => checkRequirementValue = CheckRequirementIsComplete() != invertRequirement;
}
