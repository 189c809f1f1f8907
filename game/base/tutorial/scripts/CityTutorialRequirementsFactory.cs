using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>Creates the start requirements of tutorial stages in the city.</summary>
public static class CityTutorialRequirementsFactory
{
    /// <summary>
    /// Creates requirements that are met when these stages are completed and the city's main page is shown without popups. Features can add requirements of
    /// their own, with <see cref="ICityTutorialRequirement"/>.
    /// </summary>
    public static WaitRequirements CreateRequirements(params List<TutorialStageType> requiredCompletedStages) => new()
    {
        waitRequirements =
        [
            new WaitRequerimentTutorial { checkTutoriaList = requiredCompletedStages },
            new WaitRequirementPage { currentPageState = CityPages.Main, checkHasPopupOpen = true },
            .. ImplementationFinder.CreateAll<ICityTutorialRequirement>().Cast<WaitRequirementsBase>(),
        ],
    };
}

/// <summary>Marks a <see cref="WaitRequirementsBase"/> that all tutorial stages in the city need. Implementations are found automatically.</summary>
public interface ICityTutorialRequirement;
