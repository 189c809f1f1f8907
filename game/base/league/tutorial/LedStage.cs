using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>When a stage in town may begin.</summary>
public static class LedStage
{
    /// <summary>The player is at home, nothing is being celebrated, and other stages are behind him.</summary>
    public static WaitRequirements After(params List<TutorialStageType> stages) => new()
    {
        waitRequirements =
        [
            new WaitRequerimentTutorial { checkTutoriaList = stages },
            new WaitRequirementPage { currentPageState = CityPages.Main, checkHasPopupOpen = true },
            new WaitLevelUp(),
            new WaitNetworthUp(),
            new WatiRequirementUnlockedCollection(),
            new WaitRequirementFreeCity(),
        ],
    };
}
