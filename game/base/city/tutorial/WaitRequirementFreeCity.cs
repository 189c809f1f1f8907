namespace Vantor.Tutorial.Requirements;

/// <summary>The city stands, hears taps, and no loading screen lies over it.</summary>
public class WaitRequirementFreeCity : WaitRequirementScreen, IBeforeStage
{
    protected override bool CheckRequirementIsComplete() =>
        Containers.Get<RuntimeCityReferencesScriptable>().Data.isCityLoaded && !Player.isVisitingCity && CitySelectSystem.AcceptsTaps && base.CheckRequirementIsComplete();
}
