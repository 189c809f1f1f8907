namespace Vantor.Tutorial.Requirements;

/// <summary>Lets a tutorial wait until the player sees the city and can tap there.</summary>
public class WaitRequirementFreeCity : WaitRequirementNoLoadingScreen, ICityTutorialRequirement
{
    protected override bool CheckRequirementIsComplete() =>
        GameData.City.isCityLoaded && !GameData.Player.isVisitingCity
        && CitySelectSystem.AcceptsTaps && base.CheckRequirementIsComplete();
}
