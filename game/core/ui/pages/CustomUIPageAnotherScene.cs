using static Vantor.UI.UILoadingScreen;

namespace Oskel.UI;

/// <summary>A page that lies in another scene. Opening it loads that scene and then opens the page there.</summary>
public class CustomUIPageAnotherScene : UIBasePage
{
    /// <summary>The first part of the delay, see <see cref="hasDelay"/>.</summary>
    const float CameraFlightSeconds = 0.4f;

    public TypeOpenPage typeOpenPage = TypeOpenPage.None;
    public string targetPage = "";
    public string sceneName = "";

    /// <summary>Names of the scenes that are unloaded when the scene of this page is loaded.</summary>
    public List<string> unloadSceneNames = [];

    /// <summary>True if the page's scene is loaded only after the loading overlay has covered the screen.</summary>
    public bool hasDelay;

    public LoadingScreenType loadingScreenType;

    public override void DoPageOpen()
    {
        if (isPageEnabled)
            return;
        isPageEnabled = true;
        ChangeScene().Forget();
    }

    /// <summary>Does nothing, because this page closes itself once it has loaded its scene.</summary>
    public override void DoPageClose() { }

    async Task ChangeScene()
    {
        if (hasDelay)
            await WaitForCameraFlight();
        HelperCore.StartLoading(loadingScreenType);
        try
        {
            if (hasDelay)
                await Wait.Seconds(PageLoadingOverlays.DELAY_FADE_TRANSITION - CameraFlightSeconds);
            await LoadPageData();
            await ReplaceScenes();
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            ReturnFromFailedPage();
            throw;
        }
        finally
        {
            // this page never stays open, because it only leads to the one in the other scene
            isPageEnabled = false;
            HelperCore.FinishLoading(loadingScreenType);
        }
    }

    /// <summary>Lets the player see how the camera approaches the building, before the loading overlay covers it.</summary>
    static async Task WaitForCameraFlight()
    {
        // the invisible loading screen only blocks touches
        HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
        try
        {
            await Wait.Seconds(CameraFlightSeconds);
        }
        finally
        {
            HelperCore.FinishLoading(LoadingScreenType.INVISIBLE);
        }
    }

    /// <summary>Loads this page's scene, and unloads the scenes in <see cref="unloadSceneNames"/> meanwhile.</summary>
    async Task ReplaceScenes()
    {
        var previousScenes = unloadSceneNames.FindAll(name => World.Scenes.Find(name) is not null);
        var sceneLoad = CreateSceneLoad(sceneName);
        OpenTargetPageAfter(sceneLoad);
        Send(sceneLoad);

        await UnloadScenes();
        var isSceneLoaded = await sceneLoad.Task;
        if (isSceneLoaded)
            Send(new OnPageLoad(this));
        else
            await LoadScenesAgain(previousScenes);
    }

    /// <summary>Opens the target page as soon as its scene is loaded, even if other scenes are still being unloaded.</summary>
    void OpenTargetPageAfter(TriggerLoadScene sceneLoad) => sceneLoad.OnCompleteOperation += () =>
    {
        var isSceneLoaded = sceneLoad.Task.Result;
        if (isSceneLoaded)
            OpenTargetPage();
    };

    /// <summary>Restores the previous scenes, because the new one can't be loaded.</summary>
    async Task LoadScenesAgain(List<string> sceneNames)
    {
        foreach (var name in sceneNames)
        {
            var sceneLoad = CreateSceneLoad(name);
            Send(sceneLoad);
            await sceneLoad.Task;
        }
    }

    TriggerLoadScene CreateSceneLoad(string name) =>
        new(name, LoadSceneMode.Additive, isFirstLoad: false, loadingScreenType, changeScenes: false);

    async Task LoadPageData()
    {
        var loader = Object.Get<ILoadPage>();
        if (loader is null)
            return;

        SetMinimalLoading(true);
        try
        {
            await loader.Load();
        }
        finally
        {
            SetMinimalLoading(false);
        }
    }

    void OpenTargetPage()
    {
        if (typeOpenPage == TypeOpenPage.Page)
            Send(new TriggerChangePage(targetPage));
        else if (typeOpenPage == TypeOpenPage.Popup)
            Send(new TriggerOpenPopup(targetPage));
    }

    /// <summary>Unloads all scenes in <see cref="unloadSceneNames"/> in parallel, and waits until the last one is unloaded.</summary>
    public async Task UnloadScenes()
    {
        var unloads = unloadSceneNames.ConvertAll(name => new TriggerUnloadScene(name, loadingScreenType, changeScenes: false));
        foreach (var unload in unloads)
            Send(unload);
        foreach (var unload in unloads)
            await unload.Task;
    }

    public void SetMinimalLoading(bool isShow) => PageLoadingOverlays.ShowOrHideOverlay(isShow, LoadingScreenType.GATE_TRANSITION, sortOrder: 1);

    /// <summary>The kind of page that is opened after a new scene has been loaded.</summary>
    public enum TypeOpenPage
    {
        None = -1,
        Popup = 0,
        Page = 1,
    }
}
