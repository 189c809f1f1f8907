namespace Vantor.Tutorial.Requirements;

/// <summary>Waits until the city is loaded and can be tapped, and no loading screen covers it.</summary>
public class WaitRequirementFreeCity : WaitRequirementScreen, IBeforeStage
{
    protected override bool CheckRequirementIsComplete() =>
        Containers.Get<RuntimeCityReferencesScriptable>().Data.isCityLoaded && !Player.isVisitingCity && CitySelectSystem.AcceptsTaps && base.CheckRequirementIsComplete();
}
