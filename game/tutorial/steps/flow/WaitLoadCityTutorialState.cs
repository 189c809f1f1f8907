using static Vantor.UI.UILoadingScreen;

namespace Vantor.Tutorial;

/// <summary>A tutorial step that shows a loading screen until the city is loaded.</summary>
public class WaitLoadCityTutorialState : TutorialStateBase
{
    public LoadingScreenType loadingScreenType = LoadingScreenType.MINIMAL;

    /// <summary>True to show the loading progress, if the settings enable this feature.</summary>
    public bool enableLoadingInfoView;

    static RuntimeCityReferencesScriptable City => GameData.Get<RuntimeCityReferencesScriptable>();

    public override void Enter()
    {
        base.Enter();
        StartRoutine(WaitForCity());
    }

    /// <summary>Shows the loading screen until the player is in the city and the city is loaded.</summary>
    IEnumerator WaitForCity()
    {
        HelperCore.StartLoading(loadingScreenType);
        try
        {
            yield return new WaitUntil(HelperCity.IsOnCityBuilding);

            // waits until the city is loaded, with or without a view that shows the progress
            var progressView = FindProgressView();
            if (progressView is not null)
                yield return progressView.ShowProgress([new CityBuildingLoadingInfo(City)]);
            else
                yield return new WaitUntil(City.Data.CheckCityIsLoaded);
        }
        finally
        {
            // this also runs if the tutorial is stopped during the wait
            HelperCore.FinishLoading(loadingScreenType);
        }

        End(TriggerNextStateType.Automatic);
    }

    /// <summary>Returns the view that shows the loading progress, or null if no progress is to be shown.</summary>
    SceneLoadingInfoView? FindProgressView()
    {
        var showsProgress = enableLoadingInfoView && HelperCore.IsFeatureEnabled(FeatureToggle.SCENE_LOADING_INFO);
        return showsProgress ? tutorialController.World.Scenes.Find<SceneLoadingInfoView>(withInactive: true) : null;
    }
}
