namespace Vantor.Tutorial.Requirements;

/// <summary>The bus takes the player along.</summary>
public class WatiRequirementUnlockedCityVisit : WaitRequirementsBase
{
    protected override bool CheckRequirementIsComplete() => Player.cityVisit.IsFeatureUnlocked();
}
