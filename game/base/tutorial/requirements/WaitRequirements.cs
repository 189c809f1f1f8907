namespace Vantor.Tutorial.Requirements;

/// <summary>Tests of the player and the game that must all hold.</summary>
public class WaitRequirements
{
    public List<WaitRequirementsBase> waitRequirements = [];

    public PlayerTutorialData playerTutorial => Containers.Get<RuntimePlayerDataScriptable>().Data.playerTutorials;

    public void Initialize() => waitRequirements.ForEach(one => one.Initialize(this));

    /// <summary>What comes behind the first that doesn't hold isn't asked.</summary>
    public bool CheckAllRequrementsIsComplete()
    {
        foreach (var one in waitRequirements)
            if (!one.CheckRequirement())
                return false;
        return true;
    }
}
