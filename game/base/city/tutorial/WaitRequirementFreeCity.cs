namespace Vantor.Tutorial.Requirements;

/// <summary>Waits until the city is loaded and can be tapped, and no loading screen covers it.</summary>
public class WaitRequirementFreeCity : WaitRequirementNoLoadingScreen, ICityTutorialRequirement
{
    protected override bool CheckRequirementIsComplete() =>
        DataContainers.Get<RuntimeCityReferencesScriptable>().Data.isCityLoaded
        && !Player.isVisitingCity && CitySelectSystem.AcceptsTaps && base.CheckRequirementIsComplete();
}
