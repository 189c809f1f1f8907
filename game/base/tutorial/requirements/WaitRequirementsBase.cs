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

    public virtual void Initialize(WaitRequirements requirements) { }

    protected abstract bool CheckRequirementIsComplete();

    public bool CheckRequirement() => checkRequirementValue = CheckRequirementIsComplete() != invertRequirement;
}
