namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the player can visit other cities.</summary>
public class WatiRequirementUnlockedCityVisit : WaitRequirementsBase
{
    protected override bool CheckRequirementIsComplete() => GameData.Player.cityVisit.IsFeatureUnlocked();
}
