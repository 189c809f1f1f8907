namespace Vantor.Tutorial.Requirements;

/// <summary>A list of requirements that must all be met.</summary>
public class WaitRequirements
{
    public List<WaitRequirementsBase> waitRequirements = [];

    public PlayerTutorialData playerTutorial => GameData.Player.playerTutorials;

    /// <summary>Must be called before the requirements are first checked.</summary>
    public void Initialize() => waitRequirements.ForEach(requirement => requirement.Initialize(this));

    /// <summary>Returns whether all requirements are met.</summary>
    public bool AreAllMet() => CheckAllRequrementsIsComplete();

    /// <summary>Does the same as <see cref="AreAllMet"/>. Stops checking at the first requirement that isn't met.</summary>
    public bool CheckAllRequrementsIsComplete()
    {
        foreach (var requirement in waitRequirements)
            if (!requirement.CheckRequirement())
                return false;
        return true;
    }
}
