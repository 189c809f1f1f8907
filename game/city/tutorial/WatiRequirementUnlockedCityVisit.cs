namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the player can visit other cities.</summary>
public class WatiRequirementUnlockedCityVisit : WaitRequirementsBase
{
    protected override bool CheckRequirementIsComplete() => Player.cityVisit.IsFeatureUnlocked();
}
