namespace Vantor.Tutorial.Requirements;

/// <summary>One test of the player's record or of the running game.</summary>
public abstract class WaitRequirementsBase
{
    /// <summary>It holds when its test fails.</summary>
    public bool invertRequirement;

    /// <summary>What the last look has found.</summary>
    public bool checkRequirementValue { get; private set; }

    protected static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;
    protected static PlayerTutorialData Tutorials => Player.playerTutorials;

    /// <summary>The city in view, also a neighbour's.</summary>
    protected static PlayerCityData City => Player.currentCity;
    protected static TutorialsConfigData Settings => Containers.Get<SettingsTutorialsConfigScriptable>().Data;

    public virtual void Initialize(WaitRequirements requirements) { }

    protected abstract bool CheckRequirementIsComplete();

    public bool CheckRequirement() => checkRequirementValue = CheckRequirementIsComplete() != invertRequirement;
}
