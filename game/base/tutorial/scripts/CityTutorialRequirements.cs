using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>Creates the start requirements of tutorial stages in the city.</summary>
public static class CityTutorialRequirements
{
    /// <summary>Requires the main city page without popups, no running celebration, and the given stages to be completed.</summary>
    public static WaitRequirements AfterStages(params List<TutorialStageType> stages) => new()
    {
        waitRequirements =
        [
            new WaitRequerimentTutorial { checkTutoriaList = stages },
            new WaitRequirementPage { currentPageState = CityPages.Main, checkHasPopupOpen = true },
            .. Kinds.CreateAll<ICityTutorialRequirement>().Cast<WaitRequirementsBase>(),
        ],
    };
}

/// <summary>Marks a requirement for all tutorial stages in the city. Implementations are found by reflection.</summary>
public interface ICityTutorialRequirement;
