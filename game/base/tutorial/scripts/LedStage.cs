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
            .. Kinds.Make<IBeforeStage>().Cast<WaitRequirementsBase>(),
        ],
    };
}

/// <summary>Marks a requirement without which no stage in town begins. Each feature's are found by themselves.</summary>
public interface IBeforeStage;
