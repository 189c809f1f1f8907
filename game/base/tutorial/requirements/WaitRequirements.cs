namespace Vantor.Tutorial.Requirements;

/// <summary>A list of requirements that must all be met.</summary>
public class WaitRequirements
{
    public List<WaitRequirementsBase> waitRequirements = [];

    public PlayerTutorialData playerTutorial => DataContainers.Get<RuntimePlayerDataScriptable>().Data.playerTutorials;

    public void Initialize() => waitRequirements.ForEach(one => one.Initialize(this));

    /// <summary>Checks the requirements in order, and stops at the first that isn't met.</summary>
    public bool CheckAllRequrementsIsComplete()
    {
        foreach (var one in waitRequirements)
            if (!one.CheckRequirement())
                return false;
        return true;
    }
}
